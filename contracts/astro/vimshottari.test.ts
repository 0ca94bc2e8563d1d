/*
 * Divides one saturn period of 120 days and checks the sub-periods, then what a late start, a very
 * short span and unusable input do to them. The lookup by instant is tested on the same
 * sub-periods. With days equal to years, each boundary can be checked by adding up the lords'
 * years.
 */
import { vimshottariChildren, vimshottariPeriodAt } from "./vimshottari";

// A period of 120 days gives each lord a day for each of its years.
const saturn = {
  lord: "saturn",
  startsAt: "2000-01-01T00:00:00.000Z",
  endsAt: "2000-04-30T00:00:00.000Z",
} as const;

const day = (text: string) => `2000-${text}T00:00:00.000Z`;

// Each end is the next one's start, and the last end is the parent's own.
test("a period is divided among the nine lords, its own first", () => {
  expect(vimshottariChildren(saturn)).toEqual([
    { lord: "saturn", startsAt: day("01-01"), endsAt: day("01-20") },
    { lord: "mercury", startsAt: day("01-20"), endsAt: day("02-06") },
    { lord: "ketu", startsAt: day("02-06"), endsAt: day("02-13") },
    { lord: "venus", startsAt: day("02-13"), endsAt: day("03-04") },
    { lord: "sun", startsAt: day("03-04"), endsAt: day("03-10") },
    { lord: "moon", startsAt: day("03-10"), endsAt: day("03-20") },
    { lord: "mars", startsAt: day("03-20"), endsAt: day("03-27") },
    { lord: "rahu", startsAt: day("03-27"), endsAt: day("04-14") },
    { lord: "jupiter", startsAt: day("04-14"), endsAt: day("04-30") },
  ]);
});

test("a period cut off by birth keeps what comes after it", () => {
  // Moves the start but keeps the original one, so the boundaries stay where the whole period had
  // them.
  const cut = (startsAt: string) =>
    vimshottariChildren({ ...saturn, originalStartsAt: saturn.startsAt, startsAt });
  // Rahu was already running, so it starts with the cut and remembers its real beginning. Jupiter
  // lies wholly after the cut and carries no original start.
  expect(cut(day("04-10"))).toEqual([
    { lord: "rahu", startsAt: day("04-10"), endsAt: day("04-14"), originalStartsAt: day("03-27") },
    { lord: "jupiter", startsAt: day("04-14"), endsAt: day("04-30") },
  ]);
  // Rahu ends at this very instant, so nothing of it is left.
  expect(cut(day("04-14"))).toEqual([{ lord: "jupiter", startsAt: day("04-14"), endsAt: day("04-30") }]);
});

// The other lords begin and end on the same millisecond. Jupiter, the last, would begin at the
// second one, where the period is already over.
test("sub-periods without length are left out", () => {
  const short = vimshottariChildren({ ...saturn, endsAt: "2000-01-01T00:00:00.002Z" });
  // 36 of 120 years round to the first millisecond, 104 to the second.
  expect(short.map(({ lord }) => lord)).toEqual(["mercury", "rahu"]);
});

// Covers an unreadable time, a period without length, an original start later than the start, and
// a lord outside the sequence; they share one message.
test.each([
  { startsAt: "soon" },
  { endsAt: saturn.startsAt },
  { originalStartsAt: "2000-01-02T00:00:00.000Z" },
  { originalStartsAt: "" },
  { lord: "pluto" as "sun" },
])("an unusable period is refused: %j", (change) => {
  expect(() => vimshottariChildren({ ...saturn, ...change })).toThrow(
    new RangeError("Invalid Vimshottari parent period"),
  );
});

// The start is included and the end is not, so the end of the last period belongs to none. A Date
// and a text are both accepted, and an unreadable text finds nothing.
test("an instant belongs to the period that begins with it", () => {
  const periods = vimshottariChildren(saturn);
  expect(vimshottariPeriodAt(periods, day("01-20"))?.lord).toBe("mercury");
  expect(vimshottariPeriodAt(periods, new Date(day("01-19")))?.lord).toBe("saturn");
  expect(vimshottariPeriodAt(periods, day("04-30"))).toBeUndefined();
  expect(vimshottariPeriodAt(periods, "soon")).toBeUndefined();
});
