import { isOneOf } from "../option-list";
import { MIB } from "../sizes";
import { ASTRO_SUBJECT_NAME_MAX, ASTRO_SUBJECT_NOTES_MAX } from "./astro";
import { ASTRO_TIME_ACCURACIES, type AstroTimeAccuracy } from "./astro-chart";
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

export const ASTRO_ARCHIVE_TRANSFER_FORMAT = "talinkora-astro-archive";
export const ASTRO_ARCHIVE_TRANSFER_MAX_ITEMS = 200;
export const ASTRO_ARCHIVE_TRANSFER_MAX_BYTES = 2 * MIB;

const GENDERS = ["male", "female"] as const;

/** Somebody whose chart a member casts. */
export interface AstroArchiveRecord {
  name: string;
  /** A day like "2024-02-29". */
  birthDate: string;
  /** A time like "09:30"; null when it is unknown. */
  birthTime: string | null;
  timeAccuracy: AstroTimeAccuracy;
  gender: (typeof GENDERS)[number] | null;
  place: { label: string; latitude: number; longitude: number };
  notes: string | null;
}

/** A record as it may be handed in: what it lacks is filled in. */
export type AstroArchiveEntry = Pick<AstroArchiveRecord, "name" | "birthDate" | "place"> &
  Partial<AstroArchiveRecord>;

export interface AstroArchiveTransfer {
  format: typeof ASTRO_ARCHIVE_TRANSFER_FORMAT;
  schemaVersion: 1;
  exportedAt: string;
  records: AstroArchiveRecord[];
}

const INVALID = "Некорректный файл архива карт";
const TOO_MANY = "В одном файле поддерживается до 200 записей";

const ARCHIVE_FILE: JsonFileRules = {
  maxBytes: ASTRO_ARCHIVE_TRANSFER_MAX_BYTES,
  tooLarge: "Файл архива превышает 2 МБ",
  notJson: "Не удалось прочитать JSON-файл архива",
  invalid: INVALID,
};

/** Unlike the chart file, an archive is built anew from the members known here; all others are dropped. */
export function parseAstroArchiveTransfer(text: string): AstroArchiveTransfer {
  const document = parseJsonFile(text, ARCHIVE_FILE);
  if (!isJsonObject(document) || document.format !== ASTRO_ARCHIVE_TRANSFER_FORMAT) throw new Error(INVALID);
  if (document.schemaVersion !== 1) throw new Error("Версия файла архива не поддерживается");
  const { exportedAt, records } = document;
  if (!isDateText(exportedAt) || !Array.isArray(records)) throw new Error(INVALID);
  if (records.length > ASTRO_ARCHIVE_TRANSFER_MAX_ITEMS) throw new Error(TOO_MANY);
  return {
    format: ASTRO_ARCHIVE_TRANSFER_FORMAT,
    schemaVersion: 1,
    exportedAt,
    records: records.map(normalRecord),
  };
}

export function createAstroArchiveTransfer(
  records: readonly AstroArchiveEntry[],
  exportedAt?: string,
): AstroArchiveTransfer {
  if (records.length > ASTRO_ARCHIVE_TRANSFER_MAX_ITEMS) throw new Error(TOO_MANY);
  return acceptedTransfer({
    format: ASTRO_ARCHIVE_TRANSFER_FORMAT,
    schemaVersion: 1,
    exportedAt: exportedAt ?? new Date().toISOString(),
    records: records.map(({ name, birthDate, birthTime, timeAccuracy, gender, place, notes }) => ({
      name,
      birthDate,
      birthTime,
      timeAccuracy,
      gender,
      place,
      notes,
    })),
  });
}

export function serializeAstroArchiveTransfer(document: AstroArchiveTransfer): string {
  return fileJson(acceptedTransfer(document), ARCHIVE_FILE);
}

/** The document as it will be read from its file. */
function acceptedTransfer(document: unknown): AstroArchiveTransfer {
  return parseAstroArchiveTransfer(compactJson(document, ARCHIVE_FILE));
}

/** A year, a month or a day; a day also with its time, and that with its distance from UTC. */
const DATE_TEXT =
  /^\d{4}(-(0[1-9]|1[0-2])(-\d\d(T([01]\d|2[0-3]):[0-5]\d(:[0-5]\d(\.\d+)?)?(Z|[+-]([01]\d|2[0-3]):?[0-5]\d)?)?)?)?$/;

/** Date.parse would take other texts on each engine, on the phone's even a 13th month. */
function isDateText(value: unknown): value is string {
  return isTextUpTo(40, value) && DATE_TEXT.test(value) && (value.length < 10 || isDay(value.slice(0, 10)));
}

function isDay(text: string): boolean {
  return exactUtcTime(`${text}T00:00:00Z`) !== null;
}

// Records

function normalRecord(record: unknown): AstroArchiveRecord {
  if (!isJsonObject(record)) throw new Error(INVALID);
  const { name, birthDate, place } = record;
  const birthTime = record.birthTime ?? null;
  const timeAccuracy = record.timeAccuracy ?? "exact";
  const gender = record.gender ?? null;
  const notes = record.notes ?? "";
  if (
    !isFilledTextUpTo(ASTRO_SUBJECT_NAME_MAX, name) ||
    typeof birthDate !== "string" ||
    !isDay(birthDate) ||
    !isOneOf(ASTRO_TIME_ACCURACIES, timeAccuracy) ||
    !(birthTime === null || isTimeOfDay(birthTime)) ||
    (birthTime === null) !== (timeAccuracy === "unknown") ||
    !(gender === null || isOneOf(GENDERS, gender)) ||
    !isPlace(place) ||
    !isTextUpTo(ASTRO_SUBJECT_NOTES_MAX, notes)
  ) {
    throw new Error(INVALID);
  }
  return {
    name: name.trim(),
    birthDate,
    birthTime,
    timeAccuracy,
    gender,
    place: { label: place.label.trim(), latitude: place.latitude, longitude: place.longitude },
    notes: notes.trim() || null,
  };
}

function isTimeOfDay(value: unknown): value is string {
  return typeof value === "string" && /^([01]\d|2[0-3]):[0-5]\d$/.test(value);
}

function isPlace(value: unknown): value is AstroArchiveRecord["place"] {
  return (
    isJsonObject(value) &&
    isFilledTextUpTo(300, value.label) &&
    isNumberWithin(-90, 90, value.latitude) &&
    isNumberWithin(-180, 180, value.longitude)
  );
}

// Duplicates

/** Equal for two records of the same person, however their name and notes were typed. */
export function astroArchiveRecordSignature(record: AstroArchiveEntry): string {
  const { name, birthDate, birthTime, timeAccuracy, gender, place, notes } = normalRecord(record);
  const nameKey = name.normalize("NFKC").replace(/\s+/g, " ").toLocaleLowerCase("ru-RU");
  const notesKey = (notes ?? "").normalize("NFC").replace(/\r\n?/g, "\n").trim();
  return JSON.stringify([
    nameKey,
    birthDate,
    birthTime,
    timeAccuracy,
    gender,
    place.latitude,
    place.longitude,
    notesKey,
  ]);
}

/** For each incoming record, whether the archive or an earlier incoming record holds it already. */
export function markAstroArchiveDuplicates(
  incoming: readonly AstroArchiveEntry[],
  existing: readonly AstroArchiveEntry[],
): boolean[] {
  const known = new Set(existing.map(astroArchiveRecordSignature));
  return incoming.map((record) => {
    const signature = astroArchiveRecordSignature(record);
    const isKnown = known.has(signature);
    known.add(signature);
    return isKnown;
  });
}
