import { authorOf, CLIP, PHOTO, statusOf } from "./fake-statuses";
import {
  authorWithStatuses,
  capturesDismissPan,
  directCompanionKey,
  firstUnseen,
  isDismissSwipe,
  progressFills,
  ringOf,
  shouldMarkViewed,
  statusA11yLabel,
  statusDurationMs,
  stepStatus,
  type StatusPosition,
} from "./status-rules";

import { conversationOf } from "@/chat/fake-records";

test.each([
  [{ text: "а".repeat(80) }, 5000],
  [{ text: "а".repeat(81) }, 5040],
  [{ text: "а".repeat(254) }, 11_960],
  [{ text: "а".repeat(700) }, 12_000],
  [{ text: null, media: PHOTO }, 5000],
  [{ media: { ...CLIP, durationSec: null } }, 15_000],
  [{ media: { ...CLIP, durationSec: 0 } }, 1000],
  [{ media: { ...CLIP, durationSec: 90 } }, 60_000],
])("%j is shown for %i ms", (fields, expected) => {
  expect(statusDurationMs(statusOf("a", fields))).toBe(expected);
});

const [a, b, c] = [statusOf("a"), statusOf("b"), statusOf("c")];
const AUTHORS = [authorOf("анна", a, b), authorOf("иван", c), authorOf("пусто"), authorOf("вера", a)];
const at = (author: number, status: number): StatusPosition => ({ author, status });

test.each<[string, StatusPosition, 1 | -1, StatusPosition | null]>([
  ["on to the next status", at(0, 0), 1, at(0, 1)],
  ["on to the next author's first", at(0, 1), 1, at(1, 0)],
  ["back to the author's last before", at(1, 0), -1, at(0, 1)],
  ["nowhere before the first", at(0, 0), -1, null],
  ["nowhere past an author without any", at(1, 0), 1, null],
  ["nowhere after the last", at(3, 0), 1, null],
  ["nowhere from outside", at(9, 0), -1, null],
])("a step leads %s", (_case, from, direction, expected) => {
  expect(stepStatus(AUTHORS, from, direction)).toEqual(expected);
});

test("an author's statuses begin with the first that wasn't seen", () => {
  const seen = statusOf("s", { viewed: true });
  expect(firstUnseen(authorOf("анна", seen, a, seen))).toBe(1);
  expect(firstUnseen(authorOf("анна", seen, seen))).toBe(0);
});

test("whoever has no statuses has no ring, one's own is always in colour", () => {
  const author = { ...authorOf("анна", a, b, c), unseen: -3 };
  expect(ringOf(author)).toEqual({ total: 3, unseen: 0 });
  expect(ringOf(author, true)).toEqual({ total: 3, unseen: 3 });
  expect(ringOf(authorOf("пусто"))).toBeNull();
  expect(authorWithStatuses(authorOf("пусто"))).toBeNull();
  expect(ringOf(null, true)).toBeNull();
});

test.each([
  [3, 1, 0.5, [1, 0.5, 0]],
  [3, 1, 1.7, [1, 1, 0]],
  [3, 1, NaN, [1, 0, 0]],
  [-1, 0, 0, []],
])("%i bars at %i and %f", (count, current, fraction, expected) => {
  expect(progressFills(count, current, fraction)).toEqual(expected);
});

test("a view is reported once, of others' new statuses", () => {
  expect(shouldMarkViewed(a, false, new Set())).toBe(true);
  expect(shouldMarkViewed(a, true, new Set())).toBe(false);
  expect(shouldMarkViewed(a, false, new Set(["a"]))).toBe(false);
  expect(shouldMarkViewed({ ...a, viewed: true }, false, new Set())).toBe(false);
});

test("only a drag that leads down takes the touch, and closes when it is far or fast", () => {
  expect([capturesDismissPan(10, 14), capturesDismissPan(8, 14), capturesDismissPan(0, -50)]).toEqual([
    false,
    true,
    false,
  ]);
  expect([
    isDismissSwipe(100, 0.5),
    isDismissSwipe(41, 0.81),
    isDismissSwipe(40, 5),
    isDismissSwipe(121, 0),
  ]).toEqual([false, true, false, true]);
});

test("the key of the companions is the same in whatever order they are", () => {
  const direct = (id: string) => conversationOf({ companion: { id, name: id, lastSeenAt: null } });
  const group = conversationOf({ kind: "group", companion: { id: "z", name: "z", lastSeenAt: null } });
  expect(directCompanionKey([direct("9"), direct("10"), group, direct("9"), conversationOf()])).toBe("10,9");
  expect(directCompanionKey([group])).toBe("");
});

test("a screen reader hears how many are new", () => {
  expect(statusA11yLabel("Анна", 2)).toBe("Статусы: Анна, новых 2");
  expect(statusA11yLabel("Анна", 0)).toBe("Статусы: Анна");
});
