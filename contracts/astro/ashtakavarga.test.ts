import {
  ASHTAKAVARGA_TOTALS,
  computeAshtakavarga,
  ekadhipatyaShodhana,
  trikonaShodhana,
} from "./ashtakavarga";
import { workedChart } from "./fake-worked-chart";

test("a chart worked out from the tables", () => {
  const result = computeAshtakavarga(workedChart());
  if (result.status !== "available") throw new Error(result.reason);
  expect(result.bav.sun).toEqual([2, 5, 4, 1, 4, 4, 3, 6, 6, 5, 3, 5]);
  expect(result.bav.moon).toEqual([6, 4, 3, 6, 5, 2, 5, 3, 4, 5, 4, 2]);
  expect(result.bav.mars).toEqual([4, 4, 4, 1, 3, 5, 4, 2, 3, 4, 3, 2]);
  expect(result.bav.mercury).toEqual([5, 3, 6, 1, 5, 7, 4, 3, 5, 5, 5, 5]);
  expect(result.bav.jupiter).toEqual([6, 5, 4, 6, 4, 5, 3, 3, 5, 6, 5, 4]);
  expect(result.bav.venus).toEqual([5, 3, 6, 2, 4, 5, 4, 5, 5, 3, 5, 5]);
  expect(result.bav.saturn).toEqual([3, 5, 4, 2, 3, 2, 1, 5, 5, 4, 3, 2]);
  expect(result.sav).toEqual([31, 29, 31, 19, 28, 30, 24, 27, 33, 32, 28, 25]);
  expect(result.shodhana.mercury).toEqual({
    trikona: [0, 0, 2, 0, 0, 4, 0, 2, 0, 2, 1, 4],
    ekadhipatya: [0, 0, 2, 0, 0, 2, 0, 2, 0, 1, 1, 4],
    rashiPinda: 108,
    grahaPinda: 61,
    shodhyaPinda: 169,
  });
  const totals = Object.values(result.bav).map((row) => row.reduce((sum, value) => sum + value));
  expect(totals).toEqual(Object.values(ASHTAKAVARGA_TOTALS));
});

test("pairs of one lord are reduced by what stands in them", () => {
  const pair = (first: number, eighth: number, occupied: number[]) => {
    const row = ekadhipatyaShodhana([first, 0, 0, 0, 0, 0, 0, eighth, 0, 0, 0, 0], new Set(occupied));
    return [row[0], row[7]];
  };
  expect(pair(3, 5, [])).toEqual([3, 3]);
  expect(pair(4, 4, [])).toEqual([0, 0]);
  expect(pair(2, 5, [1])).toEqual([2, 2]);
  expect(pair(5, 3, [1])).toEqual([5, 0]);
  expect(pair(4, 4, [1])).toEqual([4, 0]);
  expect(pair(5, 3, [1, 8])).toEqual([5, 3]);
});

test("charts and rows that can't be used", () => {
  const chart = workedChart();
  const twoMoons = [...chart.grahas, ...chart.grahas.filter(({ graha }) => graha === "moon")];
  expect(computeAshtakavarga({ ...chart, timeAccuracy: "unknown" })).toMatchObject({
    reason: "time-unknown",
  });
  expect(computeAshtakavarga({ ...chart, grahas: twoMoons })).toMatchObject({ reason: "invalid-chart" });
  const row = [0, 5, 5, 5, 3, 5, 5, 5, 4, 5, 5];
  expect(trikonaShodhana([...row, 5])).toEqual([0, 0, 0, 0, 3, 0, 0, 0, 4, 0, 0, 0]);
  for (const bad of [row, [...row, 9], [...row, -1], [...row, 2.5]]) {
    expect(() => trikonaShodhana(bad)).toThrow(RangeError);
  }
  expect(() => ekadhipatyaShodhana([...row, 5], new Set([13]))).toThrow(RangeError);
});
