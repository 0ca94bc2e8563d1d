/*
 * Checks the arudha rule and the baladi states alone, then a whole chart against results worked
 * out by hand, and last the ties, the way round the circle and missing data. Lists are joined into
 * one string, so their order is checked along with their content.
 */
import { arudhaRashi, baladiAvastha, classicalTools } from "./classical-tools";
import { workedChart } from "./fake-worked-chart";

// In the first row the count ends on the source itself and in the second on its seventh sign, so
// both move on to the tenth from there. The last row crosses the end of the circle.
test.each([
  [1, 1, 10, "same-sign"],
  [1, 4, 4, "seventh-sign"],
  [1, 7, 10, "same-sign"],
  [1, 10, 4, "seventh-sign"],
  [1, 2, 3, null],
  [5, 3, 1, null],
  [12, 1, 2, null],
])("the arudha of sign %d with its lord in %d", (source, lord, rashi, exception) => {
  expect(arudhaRashi(source, lord)).toEqual({ rashi, exception });
});

test("baladi states run backward in even signs, and agree with the sign at its very edge", () => {
  // 5.9 and 6 lie on either side of a border between states. -1 is the 29th degree of the twelfth
  // sign, an even one. The last two are within rounding error of a sign's edge.
  const states = [0, 5.9, 6, 24, 29.9, 30, 59.9, -1, 30 - 1e-14, -4e-15].map(baladiAvastha);
  expect(states.join(" ")).toBe("bala bala kumara mrita mrita mrita bala bala mrita bala");
});

test("a chart worked out by hand", () => {
  const tools = classicalTools(workedChart());
  // For the first house the lagna is in sign 5 and its lord, the sun, in sign 2. The count gives
  // 11, the seventh from 5, so the arudha moves on to 8, which is the fourth house from the lagna.
  expect(tools?.arudhas?.map(({ rashi }) => rashi)).toEqual([8, 8, 11, 4, 11, 12, 8, 8, 11, 4, 11, 12]);
  expect(tools?.arudhas?.map(({ bhava }) => bhava)).toEqual([4, 4, 7, 12, 7, 8, 4, 4, 7, 12, 7, 8]);
  expect(tools?.arudhas?.[0]).toMatchObject({ label: "A1 · AL", lord: "sun", exception: "seventh-sign" });
  expect(tools?.avasthas.map(({ state }) => state).join(" ")).toBe(
    "yuva vriddha vriddha mrita mrita kumara bala",
  );
  expect(tools?.karakas.map(({ graha, karaka }) => `${graha} ${karaka}`).join(", ")).toBe(
    "mercury AK, sun AmK, moon BK, venus MK, mars PK, jupiter GK, saturn DK",
  );
  expect(tools?.bhriguBindu.longitude).toBeCloseTo(193.25, 9);
  // Rahu stands at 14.7 degrees of its sign and counts as 30 - 14.7 = 15.3, which puts it between
  // mercury and the sun.
  const eight = classicalTools(workedChart(), "eight")?.karakas;
  expect(eight?.map(({ graha, karaka }) => `${graha} ${karaka}`).join(", ")).toBe(
    "mercury AK, rahu AmK, sun BK, moon MK, venus PiK, mars PK, jupiter GK, saturn DK",
  );
});

test("equal karakas share the first label", () => {
  // Both stand 28 degrees into their signs, ahead of mercury with 27.6. The label AmK is then
  // given to nobody.
  const tools = classicalTools(workedChart({ sun: 28, moon: 58 }));
  expect(tools?.karakas.slice(0, 3)).toEqual([
    { graha: "sun", advancement: 28, karaka: "AK", tied: true },
    { graha: "moon", advancement: 28, karaka: "AK", tied: true },
    expect.objectContaining({ graha: "mercury", karaka: "BK", tied: false }),
  ]);
});

test("the Bhrigu bindu goes forward from rahu", () => {
  const bindu = (rahu: number, moon: number, method?: "arithmetic") =>
    classicalTools(workedChart({ rahu, moon }), "seven", method)?.bhriguBindu;
  // From 350 forward to 10 is 20 degrees, so the middle is 0; the plain mean lies opposite, at
  // 180.
  expect(bindu(350, 10)).toMatchObject({ longitude: 0, rashi: 1 });
  expect(bindu(350, 10, "arithmetic")).toMatchObject({ longitude: 180, rashi: 7 });
  expect(bindu(100, 40)).toMatchObject({ longitude: 250, rashi: 9, degreeInRashi: 10 });
});

test("without a time of birth there are no arudhas, without a planet nothing", () => {
  const chart = workedChart();
  expect(classicalTools({ ...chart, timeAccuracy: "unknown" })).toMatchObject({ arudhas: null });
  // The first graha of the example chart is the sun, which the tools can't do without.
  expect(classicalTools({ ...chart, grahas: chart.grahas.slice(1) })).toBeNull();
});
