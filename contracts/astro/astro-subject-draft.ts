/*
 * Turns an exported chart into the data for a new archive record. The presence of a zone, the name
 * and the notes are checked first, and then the UTC instant is read off a clock in the zone of the
 * chart. A failed check throws an error with a Russian message, so there is no partial draft.
 */
import { ASTRO_SUBJECT_NAME_MAX, ASTRO_SUBJECT_NOTES_MAX } from "./astro";
import type { AstroArchiveRecord } from "./astro-archive-file";
import { acceptedChartExport, type AstroChartExport } from "./astro-chart-file";

export interface AstroSubjectDraft {
  /**
   * The gender is left out because nothing here supplies one.
   */
  request: Omit<AstroArchiveRecord, "gender">;
  sourceTimeZone: string;
  /** The saved birth time was more exact than the minutes kept here. */
  minutePrecision: boolean;
}

/** A record for the member's archive, in the local time of the birthplace. */
export function astroSubjectDraftFromExport(
  document: AstroChartExport,
  name: string,
  notes: string,
): AstroSubjectDraft {
  const { bornAtUtc, timeAccuracy, context } = acceptedChartExport(document).chart;
  if (!context?.timeZone) throw new Error("В снимке нет места и часового пояса для создания записи");
  const subjectName = name.trim();
  // Measured after trimming, so spaces around the name don't count towards the limit.
  if (subjectName === "" || subjectName.length > ASTRO_SUBJECT_NAME_MAX) {
    throw new Error("Укажите название записи до 120 символов");
  }
  const subjectNotes = notes.trim();
  if (subjectNotes.length > ASTRO_SUBJECT_NOTES_MAX) {
    throw new Error("Сократите заметки до 4000 символов перед сохранением в архив");
  }
  const bornAt = new Date(bornAtUtc);
  const local = localTime(bornAt, context.timeZone);
  const birthDate = `${local.year}-${local.month}-${local.day}`;
  // The year comes without leading zeros, so the year 900 gives "900-01-01" and is refused here. A
  // missing part would fail the pattern too.
  if (!/^\d{4}-\d\d-\d\d$/.test(birthDate)) throw new Error("Не удалось восстановить местную дату рождения");
  const { latitude, longitude } = context;
  // With an unknown time the date is still filled in, but the time is null and no precision counts
  // as lost. Milliseconds are not among the formatted parts and are read from the instant.
  const isTimeKnown = timeAccuracy !== "unknown";
  return {
    request: {
      name: subjectName,
      birthDate,
      birthTime: isTimeKnown ? `${local.hour}:${local.minute}` : null,
      timeAccuracy,
      place: { label: context.city?.trim() || `Координаты ${latitude}, ${longitude}`, latitude, longitude },
      notes: subjectNotes || null,
    },
    sourceTimeZone: context.timeZone,
    minutePrecision: isTimeKnown && (local.second !== "00" || bornAt.getUTCMilliseconds() !== 0),
  };
}

function localTime(instant: Date, timeZone: string): Partial<Record<string, string>> {
  const parts = clockOf(timeZone).formatToParts(instant);
  // The separators all end up under the key "literal", which nobody reads.
  return Object.fromEntries(parts.map(({ type, value }) => [type, value]));
}

function clockOf(timeZone: string): Intl.DateTimeFormat {
  try {
    // Calendar, digits and hour cycle are fixed because the parts are joined into a date by hand.
    // With h23, midnight is "00" and not "24". The constructor throws for a zone it doesn't know.
    return new Intl.DateTimeFormat("en-US", {
      timeZone,
      calendar: "gregory",
      numberingSystem: "latn",
      hourCycle: "h23",
      year: "numeric",
      month: "2-digit",
      day: "2-digit",
      hour: "2-digit",
      minute: "2-digit",
      second: "2-digit",
    });
  } catch {
    throw new Error("В снимке указан неподдерживаемый часовой пояс");
  }
}
