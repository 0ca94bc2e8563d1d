/*
 * Checks the lords of single longitudes, then a full chart, then refusals. The longitudes sit on
 * or beside the edges where rounding could pick the wrong part. The chart test reads the same
 * result from both sides, by planet and by house.
 */
import { workedChart } from "./fake-worked-chart";
import { kpSignificators, stellarLords } from "./kp-significators";

// -0.5 turns into 359.5. 7 / 9 - 5e-12 lies just short of the end of ketu's sub, near enough to
// count as venus's. 13.333333333333332 is still in the first nakshatra, so the last part, mercury,
// has to take it.
test.each([
  [0, 1, "ketu", "ketu", "ketu"],
  [360, 1, "ketu", "ketu", "ketu"],
  [-1e-20, 1, "ketu", "ketu", "ketu"],
  [10, 1, "ketu", "saturn", "ketu"],
  [-0.5, 27, "mercury", "saturn", "rahu"],
  [7 / 9 - 5e-12, 1, "ketu", "venus", "venus"],
  [13.333333333333332, 1, "ketu", "mercury", "saturn"],
  [42.35, 4, "moon", "rahu", "jupiter"],
  [285, 22, "moon", "jupiter", "venus"],
])("the lords of %d", (longitude, nakshatra, starLord, subLord, subSubLord) => {
  expect(stellarLords(longitude)).toMatchObject({ nakshatra, starLord, subLord, subSubLord });
});

test("the significators of a chart worked out by hand", () => {
  const result = kpSignificators(workedChart());
  if (result.status !== "available") throw new Error(result.reason);
  expect(result.planets.map(({ graha, levels: { l1, l2, l3, l4 } }) => [graha, l1, l2, l3, l4])).toEqual([
    ["sun", [4], [10], [12], [1]],
    ["moon", [6], [4], [6, 7], [12]],
    ["mars", [6], [8], [6, 7], [4, 9]],
    ["mercury", [10], [9], [1], [2, 11]],
    ["jupiter", [6], [11], [6, 7], [5, 8]],
    ["venus", [2], [10], [], [3, 10]],
    ["saturn", [8], [6], [4, 9], [6, 7]],
    ["rahu", [4], [2], [12], []],
    ["ketu", [6], [8], [6, 7], []],
  ]);
  // House 6 stands in the l1 of these four planets above, and in the l3 of the same four.
  const l1 = ["moon", "mars", "jupiter", "ketu"];
  expect(result.houses[5]).toEqual({
    house: 6,
    cusp: 285,
    signLord: "saturn",
    starLord: "moon",
    subLord: "jupiter",
    subSubLord: "venus",
    levels: { l1, l2: ["saturn"], l3: l1, l4: ["saturn"] },
  });
});

// Each change breaks one condition; the first breaks two, and the time is reported because it is
// checked first.
test("what is missing is named", () => {
  const chart = workedChart();
  const reason = (change: Partial<typeof chart>) => kpSignificators({ ...chart, ...change });
  const cusps = chart.houseCusps ?? [];
  expect(reason({ timeAccuracy: "unknown", grahas: [] })).toMatchObject({ reason: "time-unknown" });
  expect(reason({ calculation: undefined })).toMatchObject({ reason: "select-placidus" });
  // Run backwards, the cusps leave gaps of more than half the circle.
  expect(reason({ houseCusps: [...cusps].reverse() })).toMatchObject({ reason: "houses-unavailable" });
  expect(reason({ houseCusps: null })).toMatchObject({ reason: "houses-unavailable" });
  expect(reason({ grahas: chart.grahas.slice(1) })).toMatchObject({ reason: "invalid-positions" });
});
