import { ringArcs } from "./ring-arcs";

const unseenFlags = (total: number, unseen: number) =>
  ringArcs(total, unseen, 61, 2.5).map((arc) => arc.unseen);

test("the seen segments come first, clockwise from the top", () => {
  const arcs = ringArcs(3, 1, 61, 2.5);
  expect(arcs.map((arc) => arc.unseen)).toEqual([false, false, true]);
  expect(arcs[0]?.path).toBe("M 32.54 1.321 A 29.25 29.25 0 0 1 56.79 43.322");
});

test("one status is a closed circle", () => {
  expect(ringArcs(1, 4, 61, 2.5)).toEqual([
    { path: "M 30.5 1.25 A 29.25 29.25 0 1 1 30.5 59.75 A 29.25 29.25 0 1 1 30.5 1.25", unseen: true },
  ]);
  expect(unseenFlags(1, 0)).toEqual([false]);
});

test.each([
  [0, 3, []],
  [-1, 0, []],
  [2, 5, [true, true]],
  [2, -5, [false, false]],
])("%i statuses, %i unseen", (total, unseen, expected) => {
  expect(unseenFlags(total, unseen)).toEqual(expected);
});

test("a ring too full for a segment each still shows both kinds", () => {
  for (const [total, unseen] of [
    [45, 1],
    [1000, 1],
    [1000, 999],
  ] as const) {
    const flags = unseenFlags(total, unseen);
    expect(flags).toHaveLength(44);
    expect(new Set(flags).size).toBe(2);
  }
  expect(new Set(unseenFlags(100, 100))).toEqual(new Set([true]));
  expect(new Set(unseenFlags(100, 0))).toEqual(new Set([false]));
});
