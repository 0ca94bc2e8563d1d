/*
 * Reads, builds and writes chart files under one set of rules. Reading parses the text, refuses
 * harmful content, then checks format, version and finally the members, and returns the parsed
 * object itself with its unknown members. Building and writing first turn their document into
 * compact JSON and send it through that same reader, so a rule added to the checks below binds all
 * three. The checks only answer yes or no; the messages are chosen in the reader.
 */
import { isOneOf } from "../option-list";
import { MIB } from "../sizes";
import {
  ASTRO_AYANAMSHAS,
  ASTRO_DASHA_YEAR_DAYS,
  ASTRO_HOUSES,
  ASTRO_NODES,
  GRAHA_IDS,
  type AstroCalculationOptions,
} from "./astro";
import {
  ASTRO_TIME_ACCURACIES,
  type AstroChart,
  type ChartCalculation,
  type ChartContext,
  type DashaPeriod,
  type DashaTimeline,
  type GrahaPosition,
  type LagnaPosition,
} from "./astro-chart";
import { exactUtcTime } from "./exact-utc-time";
import {
  compactJson,
  fileJson,
  isFilledTextUpTo,
  isJsonObject,
  isNumberWithin,
  isTextUpTo,
  parseJsonFile,
  type JsonFileRules,
} from "./json-file";

export const ASTRO_CHART_EXPORT_FORMAT = "talinkora-astro-chart";
/**
 * Holds for the indented text too, so a document that reads well in compact form may still be too
 * large to write.
 */
export const ASTRO_CHART_EXPORT_MAX_BYTES = 2 * MIB;

/** A saved chart. Members unknown here are kept: another program may have put them there. */
export interface AstroChartExport {
  format: typeof ASTRO_CHART_EXPORT_FORMAT;
  schemaVersion: 1;
  /**
   * Needs a full UTC time ending in Z; a bare day, which the archive file takes, is refused here.
   */
  exportedAt: string;
  metadata: AstroChartMetadata;
  chart: AstroChart;
}

export interface AstroChartMetadata {
  /**
   * May be empty, but not missing or longer than 200.
   */
  title: string;
  notes: string;
}

export const INVALID_CHART_FILE = "Некорректный файл карты Talinkora";

const CHART_FILE: JsonFileRules = {
  maxBytes: ASTRO_CHART_EXPORT_MAX_BYTES,
  tooLarge: "Файл карты превышает 2 МБ",
  notJson: "Не удалось прочитать JSON-файл карты",
  invalid: INVALID_CHART_FILE,
};

export function parseAstroChartExport(text: string): AstroChartExport {
  const document = parseJsonFile(text, CHART_FILE);
  // The harm check goes first, so nothing looks at the members of a document that is too deep, too
  // wide or oddly named. Format comes before version: a foreign file is called invalid, not
  // outdated.
  if (!isHarmless(document) || !isJsonObject(document) || document.format !== ASTRO_CHART_EXPORT_FORMAT) {
    throw new Error(INVALID_CHART_FILE);
  }
  // Strict, so "1" as a text is also another version. It precedes the member checks because
  // another version may have other members.
  if (document.schemaVersion !== 1) throw new Error("Версия файла карты не поддерживается");
  if (!isChartExport(document)) throw new Error(INVALID_CHART_FILE);
  return document;
}

export function createAstroChartExport(
  chart: AstroChart,
  metadata?: { title?: string | null; notes?: string | null } | null,
  exportedAt?: string,
): AstroChartExport {
  // The result is a copy read back from text, not the chart passed in: later changes to that chart
  // do not reach it, and members set to undefined are gone. Only a null or missing title gets the
  // default; an empty one stays empty.
  return acceptedChartExport({
    format: ASTRO_CHART_EXPORT_FORMAT,
    schemaVersion: 1,
    exportedAt: exportedAt ?? new Date().toISOString(),
    metadata: { title: metadata?.title ?? "Астрологическая карта", notes: metadata?.notes ?? "" },
    chart,
  });
}

export function serializeAstroChartExport(document: AstroChartExport): string {
  return fileJson(acceptedChartExport(document), CHART_FILE);
}

/** The document as it will be read from its file: nothing is written, shown or copied that would be refused there. */
export function acceptedChartExport(document: AstroChartExport): AstroChartExport {
  return parseAstroChartExport(compactJson(document, CHART_FILE));
}

// What no chart file may hold, whatever its members are

const DEEPEST = 30;
/**
 * Counts the direct entries of one object or list, not those of the whole document.
 */
const MOST_ENTRIES = 2000;
/**
 * JSON.parse makes "__proto__" an ordinary own member, so Object.keys does list it. Copying such a
 * member by plain assignment later would change the prototype of the target.
 */
const FORBIDDEN_NAMES = ["__proto__", "prototype", "constructor"];

function isHarmless(value: unknown, depth = 0): boolean {
  // Tested before anything is opened, so even 500,000 nested lists cost only 31 calls.
  if (depth > DEEPEST) return false;
  // JSON.parse turns 1e400 into Infinity, which stringify would write back as null.
  if (typeof value === "number") return Number.isFinite(value);
  if (typeof value !== "object" || value === null) return true;
  const names = Array.isArray(value) ? [] : Object.keys(value);
  const entries: unknown[] = Array.isArray(value) ? value : Object.values(value);
  return (
    entries.length <= MOST_ENTRIES &&
    !names.some((name) => FORBIDDEN_NAMES.includes(name)) &&
    entries.every((entry) => isHarmless(entry, depth + 1))
  );
}

// The members

function isChartExport(value: unknown): value is AstroChartExport {
  return (
    isJsonObject(value) &&
    exactUtcTime(value.exportedAt) !== null &&
    isJsonObject(value.metadata) &&
    isTextUpTo(200, value.metadata.title) &&
    isTextUpTo(20_000, value.metadata.notes) &&
    isChart(value.chart)
  );
}

function isChart(value: unknown): value is AstroChart {
  return (
    isJsonObject(value) &&
    exactUtcTime(value.bornAtUtc) !== null &&
    isOneOf(ASTRO_TIME_ACCURACIES, value.timeAccuracy) &&
    isNumberWithin(-360, 360, value.ayanamsa) &&
    isPlace(27, value.moonNakshatra) &&
    isTextUpTo(512, value.fingerprint) &&
    isTextUpTo(256, value.engineVersion) &&
    areGrahas(value.grahas) &&
    (value.lagna === null || isLagna(value.lagna)) &&
    (value.dasha === null || isDashaTimeline(value.dasha)) &&
    (value.timeAccuracy !== "unknown" || (value.lagna === null && value.dasha === null)) &&
    (value.houseCusps === undefined || value.houseCusps === null || areHouseCusps(value.houseCusps)) &&
    (value.context === undefined || isContext(value.context)) &&
    (value.calculation === undefined || isCalculation(value.calculation, value.houseCusps))
  );
}

/**
 * The length, the known names and the count of distinct names together mean that each graha is
 * there exactly once; a second "moon" would leave the set one short.
 */
function areGrahas(value: unknown): value is GrahaPosition[] {
  return (
    Array.isArray(value) &&
    value.length === GRAHA_IDS.length &&
    value.every(isGrahaPosition) &&
    new Set(value.map(({ graha }) => graha)).size === GRAHA_IDS.length
  );
}

/**
 * Each member is judged by itself, and those not named here pass unseen. A bhava may be null but
 * not left out.
 */
function isGrahaPosition(value: unknown): value is GrahaPosition {
  return (
    isJsonObject(value) &&
    isOneOf(GRAHA_IDS, value.graha) &&
    isDegreeBelow(360, value.longitude) &&
    isDegreeBelow(30, value.degreeInRashi) &&
    isPlace(12, value.rashi) &&
    isPlace(27, value.nakshatra) &&
    isPlace(4, value.pada) &&
    isPlace(12, value.navamsaRashi) &&
    (value.bhava === null || isPlace(12, value.bhava)) &&
    typeof value.retrograde === "boolean" &&
    typeof value.combust === "boolean"
  );
}

function isLagna(value: unknown): value is LagnaPosition {
  return (
    isJsonObject(value) &&
    isDegreeBelow(360, value.longitude) &&
    isPlace(12, value.rashi) &&
    isPlace(27, value.nakshatra) &&
    isPlace(4, value.pada)
  );
}

function isDashaTimeline(value: unknown): value is DashaTimeline {
  return (
    isJsonObject(value) &&
    areDashaPeriods(value.mahadashas) &&
    areDashaPeriods(value.antardashas) &&
    isDashaPeriod(value.currentMahadasha) &&
    isDashaPeriod(value.currentAntardasha)
  );
}

/**
 * An empty list is accepted, and the order of the periods is not looked at.
 */
function areDashaPeriods(value: unknown): value is DashaPeriod[] {
  return Array.isArray(value) && value.length <= 100 && value.every(isDashaPeriod);
}

function isDashaPeriod(value: unknown): value is DashaPeriod {
  if (!isJsonObject(value) || !isOneOf(GRAHA_IDS, value.lord)) return false;
  const start = exactUtcTime(value.startsAt);
  const end = exactUtcTime(value.endsAt);
  // The null tests must come before the comparison, where null would count as 0. Equal times are
  // refused: a period lasts at least a moment.
  if (start === null || end === null || end <= start) return false;
  // Only a missing member is skipped; null goes on to the time check and is refused. The original
  // start may equal startsAt but not follow it.
  if (value.originalStartsAt === undefined) return true;
  const originalStart = exactUtcTime(value.originalStartsAt);
  return originalStart !== null && originalStart <= start;
}

/** Once round the circle, each house narrower than half of it. */
function areHouseCusps(value: unknown): value is number[] {
  if (!Array.isArray(value) || value.length !== 12) return false;
  const cusps: unknown[] = value;
  if (!cusps.every((cusp) => isDegreeBelow(360, cusp))) return false;
  // The way forward from each cusp to the next, with the twelfth leading back to the first. From
  // 350 to 20 it is (20 − 350 + 360) % 360 = 30; without the added 360 it would be negative.
  const widths = cusps.map((cusp, index) => ((cusps[(index + 1) % 12] ?? 0) - cusp + 360) % 360);
  // Tells one round from several: cusps 60° apart have acceptable widths, but twelve of them go
  // round twice and add up to 720.
  const round = widths.reduce((sum, width) => sum + width, 0);
  // Equal neighbours give a width of 0 and fail. The small tolerance absorbs rounding in sums of
  // fractional degrees.
  return widths.every((width) => width > 0 && width < 180) && Math.abs(round - 360) < 0.000_001;
}

function isContext(value: unknown): value is ChartContext {
  return (
    isJsonObject(value) &&
    isNumberWithin(-90, 90, value.latitude) &&
    isNumberWithin(-180, 180, value.longitude) &&
    (value.city === null || isTextUpTo(300, value.city)) &&
    (value.timeZone === null || isTextUpTo(100, value.timeZone))
  );
}

/**
 * Takes the cusps of the chart as well, because the state of the house calculation has to agree
 * with them.
 */
function isCalculation(value: unknown, houseCusps: unknown): value is ChartCalculation {
  return (
    isJsonObject(value) &&
    value.version === "vedic-professional-v1" &&
    areCalculationOptions(value.options) &&
    isNumberWithin(-360, 360, value.ayanamshaDegrees) &&
    value.sunrise === "geometric-solar-center" &&
    isTextUpTo(256, value.ephemerisVersion) &&
    value.strengthConvention === "j108-published-convention" &&
    value.binaryParityVerified === false &&
    (value.houseCalculation === undefined || isHouseCalculation(value.houseCalculation, houseCusps))
  );
}

function areCalculationOptions(value: unknown): value is AstroCalculationOptions {
  return (
    isJsonObject(value) &&
    isOneOf(ASTRO_AYANAMSHAS, value.ayanamsha) &&
    isNumberWithin(-360, 360, value.customAyanamsha) &&
    isOneOf(ASTRO_NODES, value.nodes) &&
    isOneOf(ASTRO_HOUSES, value.houses) &&
    isOneOf(ASTRO_DASHA_YEAR_DAYS, value.dashaYearDays)
  );
}

/** Houses that could not be computed have no cusps; computed ones may be left out, but not be null. */
function isHouseCalculation(value: unknown, houseCusps: unknown): boolean {
  if (!isJsonObject(value)) return false;
  if (value.status === "available") return houseCusps !== null;
  // The reason is required and may not be blank, and cusps beside it would contradict it.
  return (
    value.status === "unavailable" &&
    isFilledTextUpTo(300, value.reason) &&
    (houseCusps === undefined || houseCusps === null)
  );
}

/** Signs, nakshatras, quarters and houses are counted from 1. */
function isPlace(last: number, value: unknown): value is number {
  return isNumberWithin(1, last, value) && Number.isInteger(value);
}

/**
 * isNumberWithin includes its end, so that is cut off here: 360 is the same direction as 0, and 30
 * is already the next sign.
 */
function isDegreeBelow(end: number, value: unknown): value is number {
  return isNumberWithin(0, end, value) && value < end;
}
