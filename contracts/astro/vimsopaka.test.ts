/*
 * Checks the scores of a full chart under the four schemes, the weights behind them, and the
 * points for single placements. The last test shows which gaps in a chart matter.
 */
import { workedChart } from "./fake-worked-chart";
import { VIMSOPAKA_WEIGHTS, vargaVishwa, vimsopakaBala } from "./vimsopaka";

test("a chart worked out from the tables in exact fractions", () => {
  const result = vimsopakaBala(workedChart());
  if (result.status !== "available") throw new Error(result.reason);
  // One row for each planet, one column for each scheme; rounding to nine places removes the noise
  // of the sums.
  const scores = result.planets.map((planet) =>
    Object.values(planet.scores).map((score) => Number(score.toFixed(9))),
  );
  expect(scores).toEqual([
    [13.9, 13.675, 13.95, 14.4],
    [8.45, 9.25, 9.775, 9.85],
    [10, 10.25, 13.5, 13.5],
    [14.15, 14.45, 15.075, 15.55],
    [12, 10.85, 9.625, 10.525],
    [15.65, 16.25, 14.275, 14.1],
    [16, 16.75, 15.1, 14.7],
  ]);
});

test("each scheme's weights make 20", () => {
  for (const weights of Object.values(VIMSOPAKA_WEIGHTS)) {
    // Exact equality works because the weights are whole or half numbers, which add up without
    // rounding.
    expect(Object.values(weights).reduce((sum, weight) => sum + weight)).toBe(20);
  }
});

test("points come from both friendships", () => {
  const signs = { sun: 1, moon: 1, mars: 1, mercury: 1, jupiter: 1, venus: 1, saturn: 1 };
  expect(vargaVishwa("sun", 5, signs)).toBe(20);
  // Mars is neutral to the moon by nature and, in the third house from it, a friend for the time:
  // 15. In the same sign, as on the next line, it is an enemy for the time: 7.
  expect(vargaVishwa("moon", 1, { ...signs, mars: 3 })).toBe(15);
  expect(vargaVishwa("moon", 1, signs)).toBe(7);
  expect(vargaVishwa("sun", 10, { ...signs, saturn: 7 })).toBe(5);
  expect(vargaVishwa("sun", 9, { ...signs, jupiter: 11 })).toBe(18);
  expect(() => vargaVishwa("sun", 13, signs)).toThrow("Invalid varga sign");
});

test("a node that stands twice spoils the chart, a missing lagna does not", () => {
  const chart = workedChart();
  const nodes = chart.grahas.filter(({ graha }) => graha === "rahu");
  // Rahu gets no score, yet the whole list of positions has to be unambiguous.
  expect(vimsopakaBala({ ...chart, grahas: [...chart.grahas, ...nodes] })).toMatchObject({
    reason: "invalid-positions",
  });
  expect(vimsopakaBala({ ...chart, timeAccuracy: "approximate", lagna: null }).status).toBe("available");
});
