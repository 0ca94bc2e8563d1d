/*
 * Checks how an exported chart becomes a draft for the archive: the local date and time, the flag
 * for precision that was lost, and the refusals. Each case changes a few members of the example
 * chart and sends it through a real export.
 */
import type { AstroChart } from "./astro-chart";
import { createAstroChartExport } from "./astro-chart-file";
import { astroSubjectDraftFromExport } from "./astro-subject-draft";
import { exampleChart } from "./fake-astro-chart";

/**
 * The default name has spaces around it and the default notes are a single space, so the tests
 * also cover the trimming.
 */
function draft(members: Partial<AstroChart>, name = " Иван ", notes = " ") {
  return astroSubjectDraftFromExport(createAstroChartExport({ ...exampleChart(), ...members }), name, notes);
}

const context = { latitude: 55.7, longitude: 37.6, city: " ", timeZone: "Europe/Moscow" };

test("the birth is written down in the time of its place", () => {
  // Moscow is three hours ahead here, so the birth moves to the next day. The blank city makes the
  // label fall back to the coordinates.
  expect(draft({ bornAtUtc: "2024-03-10T21:30:45Z", context })).toEqual({
    request: {
      name: "Иван",
      birthDate: "2024-03-11",
      birthTime: "00:30",
      timeAccuracy: "exact",
      place: { label: "Координаты 55.7, 37.6", latitude: 55.7, longitude: 37.6 },
      notes: null,
    },
    sourceTimeZone: "Europe/Moscow",
    minutePrecision: true,
  });
  expect(draft({ bornAtUtc: "2024-03-10T21:30:00.000Z" }).minutePrecision).toBe(false);
  expect(draft({ bornAtUtc: "2024-03-10T21:30:00.001Z" }).minutePrecision).toBe(true);
});

test("an unknown time stays unknown", () => {
  // The example chart has 45 seconds in its birth time, yet the flag stays false because no time
  // is kept.
  const { request, minutePrecision } = draft({ timeAccuracy: "unknown", lagna: null, dasha: null });
  expect([request.birthDate, request.birthTime, minutePrecision]).toEqual(["1994-05-06", null, false]);
});

// The rows that combine a bad zone with a bad name or bad notes fix the order of the checks: the
// zone is tried last.
test.each([
  [{ context: { ...context, timeZone: null } }, "", "", "В снимке нет места и часового пояса"],
  [{ context: { ...context, timeZone: "Mars/Base" } }, "x".repeat(121), "", "Укажите название записи"],
  [{ context: { ...context, timeZone: "Mars/Base" } }, "x", "x".repeat(4001), "Сократите заметки"],
  [{ context: { ...context, timeZone: "Mars/Base" } }, "x", "", "неподдерживаемый часовой пояс"],
  [{ bornAtUtc: "0900-01-01T00:00:00Z" }, "x", "", "Не удалось восстановить местную дату"],
])("refusal %#", (members, name, notes, message) => {
  expect(() => draft(members, name, notes)).toThrow(message);
});
