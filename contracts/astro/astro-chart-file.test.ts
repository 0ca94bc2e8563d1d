/*
 * Pins which chart files the reader accepts, which message it gives for the others, and that the
 * writer holds to the same rules. Cases about single members take the valid example, change one
 * place by its path and read the result; cases about the file as a whole pass raw text to
 * answerToText. Both yield "accepted" or the error's message, so a table can state the outcome as
 * plain data.
 */
import {
  createAstroChartExport,
  parseAstroChartExport,
  serializeAstroChartExport,
  type AstroChartExport,
} from "./astro-chart-file";
import { exampleChart } from "./fake-astro-chart";

const TOO_LARGE = "Файл карты превышает 2 МБ";
const NOT_JSON = "Не удалось прочитать JSON-файл карты";
const OTHER_VERSION = "Версия файла карты не поддерживается";
const INVALID = "Некорректный файл карты Talinkora";

/**
 * A function, so that each test gets its own document and may change it. The fixed time keeps the
 * result the same on every run.
 */
const example = () => createAstroChartExport(exampleChart(), null, "2026-01-02T03:04:05.678Z");

/** What the reader says to the example with one member set to another value, or left out for undefined. */
function answerTo(path: string, value: unknown): string {
  // The detour through JSON gives a plain copy typed as unknown, into which wrong values can be
  // put.
  const document: unknown = JSON.parse(JSON.stringify(example()));
  const names = path.split(".");
  const last = names.pop() ?? "";
  // Walks to the owner of the last name; "chart.grahas.0.bhava" ends at the first graha, since an
  // index works as a property name. Object() keeps the lookup from throwing on null or undefined.
  const owner = names.reduce<unknown>((node, name) => Object(node)[name], document);
  Object.assign(Object(owner), { [last]: value });
  // Stringify drops a member whose value is undefined, which is how a case tests a missing one.
  return answerToText(JSON.stringify(document));
}

function answerToText(text: string): string {
  try {
    parseAstroChartExport(text);
    return "accepted";
  } catch (error) {
    return error instanceof Error ? error.message : "";
  }
}

/**
 * The document has depth 0 and the outermost bracket under "a" depth 1, so 30 brackets end at
 * depth 30, the last one allowed. A core inside them stands at depth 31.
 */
const nested = (depth: number, core = "") => "[".repeat(depth) + core + "]".repeat(depth);

test("a written file is the same, byte for byte, when it is read and written again", () => {
  // Holds what a rewrite could easily change: an exponent, empty containers, names out of
  // alphabetical order, and characters that are escaped or left as they are.
  const document = { ...example(), stranger: { b: [1.5e-7, {}, []], a: "\u0007 \u2028 «я» 😀" } };
  Object.assign(document.chart.grahas[0] ?? {}, { speed: 0.98 });
  const file = serializeAstroChartExport(document);
  expect(serializeAstroChartExport(parseAstroChartExport(file))).toBe(file);
  expect(file).toContain('"retrograde": false,\n        "speed": 0.98\n      },');
  expect(file).toMatch(
    /\n {2}"stranger": \{\n {4}"b": \[\n {6}1\.5e-7,\n {6}\{\},\n {6}\[\]\n {4}\],\n {4}"a": "\\u0007 \u2028 «я» 😀"\n {2}\}\n\}$/,
  );
});

test("a new file has a title, empty notes and the members in their order", () => {
  const document = createAstroChartExport(exampleChart());
  expect(Object.keys(document)).toEqual(["format", "schemaVersion", "exportedAt", "metadata", "chart"]);
  expect(document.metadata).toEqual({ title: "Астрологическая карта", notes: "" });
});

// The Cyrillic text has about a million characters but two bytes for each, and its quotes push it
// past the limit. Where OTHER_VERSION is expected, the text has passed the checks on content and
// format; INVALID for the hostile name shows that those come before the version.
test.each([
  ["as large as allowed, but no JSON", "x".repeat(2 * 1024 * 1024), NOT_JSON],
  ["one byte larger", "x".repeat(2 * 1024 * 1024 + 1), TOO_LARGE],
  ["larger only in bytes", `"${"я".repeat(1024 * 1024)}"`, TOO_LARGE],
  ["cut off", '{"format":', NOT_JSON],
  ["another format of another version", '{"format":"x","schemaVersion":2}', INVALID],
  ["another version", '{"format":"talinkora-astro-chart","schemaVersion":2}', OTHER_VERSION],
  ["a version in words", '{"format":"talinkora-astro-chart","schemaVersion":"1"}', OTHER_VERSION],
  ["endless nesting", nested(500_000), INVALID],
  ["hostile name, other version", '{"format":"talinkora-astro-chart","a":[{"__proto__":{}}]}', INVALID],
  ["deepest allowed", `{"format":"talinkora-astro-chart","a":${nested(30)}}`, OTHER_VERSION],
  ["one deeper", `{"format":"talinkora-astro-chart","a":${nested(30, "1")}}`, INVALID],
  ["a number without end", '{"format":"talinkora-astro-chart","a":1e400}', INVALID],
  ["too long a list", `{"format":"talinkora-astro-chart","a":[${"0,".repeat(2000)}0]}`, INVALID],
])("a file that is %s", (_, text, answer) => {
  expect(answerToText(text)).toBe(answer);
});

test("nesting that the engine itself gives up on is no fault of the JSON", () => {
  const parse = jest.spyOn(JSON, "parse").mockImplementation(() => {
    throw new RangeError("Maximum nesting level in JSON parser exceeded");
  });
  const answer = answerToText("[]");
  // Restored before the assertion, so that a failing expect does not leave JSON.parse broken for
  // later tests.
  parse.mockRestore();
  expect(answer).toBe(INVALID);
});

/**
 * In DESCENDING each step counts forward as 330°, too wide for a house. HALF_CIRCLE does close at
 * 360° (180 + 10 × 10 + 80), so only its first house, exactly half the circle, gets it refused.
 */
const DESCENDING = [330, 300, 270, 240, 210, 180, 150, 120, 90, 60, 30, 0];
const HALF_CIRCLE = [0, 180, 190, 200, 210, 220, 230, 240, 250, 260, 270, 280];

// Some values are refused for what stands beside them: a second "moon" repeats a graha, "unknown"
// clashes with the lagna and dasha present, and null cusps contradict houses marked as available.
// 101 emoji are too long a title because each counts as two.
test.each([
  ["exportedAt", ["2024-02-29T23:59:59Z", "2024-02-29T23:59:59.123Z"], ["2023-02-29T00:00:00Z"]],
  ["chart.bornAtUtc", [], ["2024-01-01T24:00:00Z", "2024-01-01T00:00:60Z", "2024-01-01T00:00:00.5Z"]],
  ["chart.bornAtUtc", [], ["2024-01-01T00:00:00+00:00", "2024-01-01t00:00:00z", "2024-13-01T00:00:00Z"]],
  ["metadata.title", ["", "x".repeat(200), "<b>"], ["x".repeat(201), "😀".repeat(101), null]],
  ["chart.grahas.0.longitude", [0, 359.9], [360, -1, "5"]],
  ["chart.grahas.0.degreeInRashi", [0], [30]],
  ["chart.grahas.0.bhava", [null, 12], [undefined, 0, 1.5]],
  ["chart.grahas.0.graha", ["sun"], ["moon", "pluto"]],
  ["chart.lagna", [null], [undefined]],
  ["chart.dasha", [null], [undefined]],
  ["chart.timeAccuracy", ["approximate"], ["unknown", "late"]],
  ["chart.dasha.currentMahadasha.endsAt", ["1994-05-05T00:00:00.001Z"], ["1994-05-05T00:00:00.000Z"]],
  ["chart.dasha.currentMahadasha.originalStartsAt", ["1994-05-05T00:00:00Z"], [null, "1994-05-06T00:00:00Z"]],
  ["chart.houseCusps", [undefined], [null, DESCENDING, HALF_CIRCLE]],
  ["chart.context", [undefined], [null]],
  ["chart.context.city", [null], [undefined]],
  ["chart.calculation", [undefined], [null]],
  ["chart.calculation.binaryParityVerified", [], [true]],
  ["chart.calculation.options.dashaYearDays", [360], [365]],
  ["chart.calculation.houseCalculation", [undefined], [null, { status: "unavailable", reason: "late" }]],
])("%s may be %j, not %j", (path, accepted, refused) => {
  // Whole lists are compared, so a failure shows which of the values was answered differently.
  expect(accepted.map((value) => answerTo(path, value))).toEqual(accepted.map(() => "accepted"));
  expect(refused.map((value) => answerTo(path, value))).toEqual(refused.map(() => INVALID));
});

test("what the reader would refuse is not written", () => {
  const circular: AstroChartExport = example();
  Object.assign(circular, { itself: circular });
  expect(() => serializeAstroChartExport(circular)).toThrow(INVALID);
  // Small enough as it is, too large with its line breaks.
  const wide = {
    ...example(),
    many: Array.from({ length: 2000 }, () => Array.from({ length: 250 }, () => 1)),
  };
  // Compact, the 500,000 ones take about a million bytes. Indented, each gets its own line with
  // six spaces and a comma, about 4.5 million in all.
  expect(answerToText(JSON.stringify(wide))).toBe("accepted");
  expect(() => serializeAstroChartExport(wide)).toThrow(TOO_LARGE);
});
