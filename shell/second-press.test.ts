import { DOUBLE_PRESS_MS } from "./double-press";
import { countsPress, type Control } from "./second-press";

const tile: Control = { id: "tile", since: 0, isInFront: true };
const like: Control = { id: "like", since: 0, isInFront: true };
const place = { pageX: 100, pageY: 200 };

let start = 0;
beforeEach(() => {
  start += 100_000;
  jest.spyOn(performance, "now").mockReturnValue(start);
  expect(countsPress(tile, place)).toBe(true);
});
afterEach(() => jest.restoreAllMocks());

test.each([
  { what: "the same control", control: tile, counts: true },
  { what: "the same control, whose screen has gone", control: { ...tile, isInFront: false }, counts: false },
  { what: "what lies there now", control: like, counts: false },
  { what: "another one beside it", control: like, at: { pageX: 144, pageY: 200 }, counts: true },
  { what: "another one, by a screen reader or a key", control: like, at: {}, counts: true },
  { what: "what lies there, some time later", control: like, after: DOUBLE_PRESS_MS, counts: true },
  { what: "what came late, and just now", control: like, after: 2000, since: 1800, counts: false },
])("a second press on $what: $counts", ({ control, counts, at = place, after = 200, since = 0 }) => {
  jest.spyOn(performance, "now").mockReturnValue(start + after);
  expect(countsPress({ ...control, since: start + since }, at)).toBe(counts);
});

test("who presses on and on gets through after a moment", () => {
  const presses = [150, 300, 450].map((after) => {
    jest.spyOn(performance, "now").mockReturnValue(start + after);
    return countsPress(like, place);
  });
  expect(presses).toEqual([false, false, true]);
});
