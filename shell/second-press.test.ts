import { DOUBLE_PRESS_MS } from "./double-press";
import { countsPress, noteTouch, noteUncovered, startAnew, type Control } from "./second-press";

const tile: Control = { id: "1", says: "Анна", since: 0, isInFront: true };
const like: Control = { id: "2", says: "Познакомиться", since: 0, isInFront: true };
const place = { pageX: 100, pageY: 200 };

let start = 0;
beforeEach(() => {
  start += 100_000;
  startAnew();
  expect(countsPress(tile, { ...place, at: start })).toBe(true);
});
afterEach(() => jest.restoreAllMocks());

/** Times count from the first press. What tells of the second one may be late. */
type Second = { control: Control; after?: number; told?: number; since?: number; pageX?: number };

function pressAgain({ control, after = 200, told = after, since = -5000, pageX = 100 }: Second): boolean {
  jest.spyOn(performance, "now").mockReturnValue(start + told);
  noteTouch({ ...place, pageX });
  return countsPress({ ...control, since: start + since }, { ...place, pageX, at: start + after });
}

test.each<Second & { what: string; counts: boolean }>([
  { what: "the same control", control: tile, counts: true },
  {
    what: "the same control, which does the opposite by now",
    control: { ...tile, says: "–" },
    counts: false,
  },
  { what: "the same control, whose screen has gone", control: { ...tile, isInFront: false }, counts: false },
  { what: "what lies there now", control: like, counts: false },
  { what: "its neighbour in a list, which has moved up", control: { ...tile, id: "3" }, counts: false },
  { what: "another one beside it", control: like, pageX: 144, counts: true },
  { what: "what a busy phone showed and told of late", control: like, told: 2000, since: 900, counts: false },
  { what: "what lies there, some time later", control: like, after: DOUBLE_PRESS_MS, counts: true },
  { what: "what came late, and just now", control: like, after: 2000, since: 1800, counts: false },
  { what: "what came late, after a look at it", control: like, after: 2000, since: 1600, counts: true },
  { what: "what has come back", control: { ...tile, id: "3" }, after: 2000, since: 1990, counts: true },
])("a second press on $what: $counts", ({ what: _, counts, ...second }) => {
  expect(pressAgain(second)).toBe(counts);
});

test("who presses on and on gets through after a moment", () => {
  expect([150, 300, 450].map((after) => pressAgain({ control: like, after }))).toEqual([false, false, true]);
});

test("who has typed, or touched something else, means the next press", () => {
  startAnew();
  expect(pressAgain({ control: like })).toBe(true);
  noteTouch({ ...place, pageY: 300 });
  expect(pressAgain({ control: tile })).toBe(true);
});

test("who presses a busy button until its screen closes presses nothing beneath it", () => {
  noteTouch(place);
  jest.spyOn(performance, "now").mockReturnValue(start + 1900);
  noteUncovered();
  expect(pressAgain({ control: like, after: 2000 })).toBe(false);
  expect(pressAgain({ control: like, after: 2400 })).toBe(true);
});
