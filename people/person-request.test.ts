import type { ContactRequest, PeopleRequests } from "./people-api";
import { createPersonRequest } from "./person-request";

const asked = (userId: string, status: ContactRequest["status"]): ContactRequest => ({
  id: `to-${userId}`,
  direction: "outgoing",
  status,
  user: { userId, name: userId, avatarUrl: null, headline: null, city: null },
  message: null,
  createdAt: "2026-01-01T00:00:00.000Z",
  respondedAt: null,
  contacts: null,
});
const answer = (remainingToday: number, ...outgoing: ContactRequest[]): PeopleRequests => {
  return { remainingToday, incoming: [], outgoing };
};

type Asked = { what: string; succeed: (requests: PeopleRequests) => void; fail: () => void };

function openPerson() {
  const calls: Asked[] = [];
  const call = (what: string) =>
    new Promise<PeopleRequests>((resolve, reject) =>
      calls.push({ what, succeed: resolve, fail: () => reject(new TypeError("Network request failed")) }),
    );
  const request = createPersonRequest(
    { requests: () => call("load"), createRequest: ({ message }) => call(`send ${message}`) },
    "ivan",
  );
  request.load();
  return { request, calls };
}

const settle = () => new Promise((resolve) => setTimeout(resolve, 0));

test("a load that began before the request was sent brings nothing old back", async () => {
  const { request, calls } = openPerson();
  const sending = request.send("  ");
  calls[1]?.succeed(answer(4, asked("ivan", "pending"), asked("maria", "declined")));
  await sending;
  calls[0]?.succeed(answer(5));
  await settle();
  expect(calls.map(({ what }) => what)).toEqual(["load", "send null"]);
  expect(request.get()).toMatchObject({
    checking: false,
    remainingToday: 4,
    request: { status: "pending", user: { userId: "ivan" } },
  });
});

test("a request whose answer was lost is found again", async () => {
  const { request, calls } = openPerson();
  calls[0]?.fail();
  await settle();
  expect(request.get()).toEqual({ checking: false, request: null, remainingToday: null, doubtful: true });

  const sending = request.send(" Здравствуйте ");
  calls[1]?.fail();
  await settle();
  calls[2]?.succeed(answer(9, asked("ivan", "pending")));
  await sending;
  expect(calls.map(({ what }) => what)).toEqual(["load", "send Здравствуйте", "load"]);
  expect(request.get()).toMatchObject({ doubtful: false, request: { status: "pending" } });
});

test("a request that never arrived fails, whatever was asked before", async () => {
  const { request, calls } = openPerson();
  const sending = request.send("");
  calls[1]?.fail();
  await settle();
  calls[2]?.succeed(answer(9, asked("ivan", "declined")));
  await expect(sending).rejects.toThrow("Network request failed");
});
