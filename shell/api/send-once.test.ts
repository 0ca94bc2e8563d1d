import { ApiError, FormerMemberError } from "./api-client";
import { createOnceSender, ensureDone } from "./send-once";

const lost = new TypeError("Network request failed");
const refused = new ApiError(400, "Так нельзя", null);

/** A server that takes orders, though the sender may never hear of it. */
function open(...answers: ("arrives" | "is lost" | "never arrives" | "is refused" | "comes late")[]) {
  const taken: string[] = [];
  let late: string | null = null;
  const send = createOnceSender<string, string>({
    async send(order) {
      const answer = answers.shift() ?? "arrives";
      if (answer === "is refused") throw refused;
      if (answer === "comes late") late = order;
      else if (answer !== "never arrives") taken.push(order);
      if (answer !== "arrives") throw lost;
      return `${order}, sent`;
    },
    look: async (order) => (taken.includes(order) ? `${order}, found` : null),
  });
  return { send, taken, arriveLate: () => late !== null && taken.push(late) };
}

test("what had arrived is no failure, though its answer was lost", async () => {
  const { send, taken } = open("is lost");
  await expect(send("bread")).resolves.toBe("bread, found");
  expect(taken).toEqual(["bread"]);
});

test("what arrives late is found before it goes out again", async () => {
  const { send, taken, arriveLate } = open("comes late");
  await expect(send("bread")).rejects.toBe(lost);
  arriveLate();
  await expect(send("bread")).resolves.toBe("bread, found");
  // The next of its kind is wanted as such.
  await expect(send("bread")).resolves.toBe("bread, sent");
  expect(taken).toEqual(["bread", "bread"]);
});

test.each([
  ["never arrived", "never arrives", lost],
  ["was refused", "is refused", refused],
] as const)("what %s fails, and can be sent again", async (_case, answer, failure) => {
  const { send, taken } = open(answer, answer);
  await expect(send("bread")).rejects.toBe(failure);
  await expect(send("bread")).rejects.toBe(failure);
  await expect(send("bread")).resolves.toBe("bread, sent");
  expect(taken).toEqual(["bread"]);
});

test("whoever signs in while it is looked for hears of no failure", async () => {
  const done = ensureDone(Promise.reject(lost), () => Promise.reject(new FormerMemberError()));
  await expect(done).rejects.toBeInstanceOf(FormerMemberError);
});
