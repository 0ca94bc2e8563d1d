import { createCompanionRings } from "./status-rings";
import type { StatusRings } from "./statuses-api";

import { conversationOf } from "@/chat/fake-records";

type Request = { ids: readonly string[]; answer: (rings: StatusRings | Error) => Promise<void> };

function start() {
  const requests: Request[] = [];
  const rings = createCompanionRings({
    rings: (ids) =>
      new Promise((resolve, reject) => {
        const answer = async (value: StatusRings | Error) => {
          if (value instanceof Error) reject(value);
          else resolve(value);
          await new Promise(process.nextTick);
        };
        requests.push({ ids, answer });
      }),
  });
  const answer = async (index: number, value: StatusRings | Error) => requests[index]?.answer(value);
  return { rings, requests, answer };
}

const people = (...ids: string[]) =>
  ids.map((id) => conversationOf({ id: `with-${id}`, companion: { id, name: id, lastSeenAt: null } }));
const ring = (total: number, unseen = total) => ({ total, unseen });

test("the rings are asked for once for the same people, and again for others", async () => {
  const { rings, requests } = start();
  rings.follow([]);
  rings.follow(people("b", "a"));
  rings.follow(people("a", "b"));
  rings.follow(people("a", "c"));
  expect(requests.map(({ ids }) => ids.join())).toEqual(["a,b", "a,c"]);
});

test("a failure keeps the rings, a late answer changes nothing, and what is alike stays the same", async () => {
  const { rings, answer } = start();
  rings.follow(people("a", "b"));
  await answer(
    0,
    new Map([
      ["a", ring(2)],
      ["b", ring(1)],
    ]),
  );
  const first = rings.get().get("a");
  void rings.load();
  await answer(1, new Error("no line"));
  expect(rings.get().size).toBe(2);
  void rings.load();
  void rings.load();
  await answer(3, new Map([["a", ring(2)]]));
  await answer(2, new Map([["b", ring(9)]]));
  expect([...rings.get()]).toEqual([["a", ring(2)]]);
  expect(rings.get().get("a")).toBe(first);
});

test("a long list is asked for in parts", async () => {
  const { rings, requests, answer } = start();
  rings.follow(people(...Array.from({ length: 200 }, (_, index) => `${1000 + index}`)));
  await answer(0, new Map([["1000", ring(1)]]));
  await answer(1, new Map([["1199", ring(1)]]));
  expect(requests.map(({ ids }) => ids.length)).toEqual([150, 50]);
  expect([...rings.get().keys()]).toEqual(["1000", "1199"]);
});
