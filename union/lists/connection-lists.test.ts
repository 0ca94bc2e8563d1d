import type { ConnectionRequest } from "../records";
import { connectionLists, pendingLikes, placeLine, shortDate, withAnswer } from "./connection-lists";

/** Sent so many days ago, by or to the member "of-<id>". */
function request(id: string, daysAgo: number, fields: Partial<ConnectionRequest> = {}): ConnectionRequest {
  return {
    id,
    status: "pending",
    direction: "incoming",
    isSuperlike: false,
    message: null,
    user: { id: `of-${id}`, name: id, age: null, photos: [], isVerifiedDevotee: false },
    createdAt: day(daysAgo),
    respondedAt: null,
    ...fields,
  };
}

const day = (daysAgo: number) => new Date(Date.UTC(2024, 2, 31 - daysAgo)).toISOString();
const ids = (requests: readonly ConnectionRequest[]) => requests.map(({ id }) => id);

test("likes: the starred first, then superlikes, then the newest, else as the server has them", () => {
  const incoming = [
    request("undated", 0, { createdAt: "" }),
    request("old", 9),
    request("new", 1),
    request("new too", 1),
    request("super", 5, { isSuperlike: true }),
    request("starred", 7),
    request("starred super", 8, { isSuperlike: true }),
    request("answered", 0, { status: "accepted" }),
  ];
  const starred = new Set(["of-starred", "of-starred super"]);
  expect(ids(pendingLikes({ incoming, outgoing: [request("mine", 0)] }, starred))).toEqual([
    "starred super",
    "starred",
    "super",
    "new",
    "new too",
    "old",
    "undated",
  ]);
});

test("each tab of the connections has its own order", () => {
  const lists = connectionLists({
    incoming: [
      request("declined", 2, { status: "declined", respondedAt: day(0) }),
      request("accepted", 1, { status: "accepted", respondedAt: day(1) }),
      request("waits", 300),
      request("both", 20, { status: "accepted", respondedAt: day(12) }),
    ],
    outgoing: [
      request("first", 8),
      request("both", 20, { status: "accepted", respondedAt: day(12), message: "newer" }),
      request("answered today", 30, { status: "accepted", respondedAt: day(0) }),
      request("no answer time", 6, { status: "accepted" }),
    ],
  });
  expect(ids(lists.incoming)).toEqual(["waits", "accepted", "declined", "both"]);
  expect(ids(lists.outgoing)).toEqual(["no answer time", "first", "both", "answered today"]);
  expect(ids(lists.accepted)).toEqual(["answered today", "accepted", "no answer time", "both"]);
  expect(lists.accepted.at(-1)?.message).toBe("newer");
});

test("an answer changes its own request", () => {
  const lists = { incoming: [request("a", 1), request("b", 2)], outgoing: [] };
  const answered = withAnswer(lists, "a", "decline", new Date(day(0)));
  expect(answered.incoming).toEqual([
    { ...lists.incoming[0], status: "declined", respondedAt: day(0) },
    lists.incoming[1],
  ]);
});

test.each([
  [{ city: "Сочи", country: "Россия" }, "Сочи, Россия"],
  [{ city: null, country: "Россия" }, "Россия"],
  [{ city: "" }, "Город не указан"],
])("%j lives in: %s", (member, line) => expect(placeLine(member)).toBe(line));

test("a date is written in the phone's own time zone", () => {
  expect(shortDate(new Date(2024, 2, 5, 0, 30).toISOString())).toBe("05.03.2024");
  expect(shortDate("вчера")).toBe("");
});
