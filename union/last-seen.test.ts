import { lastSeenLabel } from "./last-seen";

/** A Saturday. */
const NOON = new Date(2026, 5, 13, 12, 0);
const HALF_PAST_MIDNIGHT = new Date(2026, 5, 13, 0, 30);

function at(month: number, day: number, hours: number, minutes: number, seconds = 0): string {
  return new Date(2026, month - 1, day, hours, minutes, seconds).toISOString();
}

it.each([
  [at(6, 13, 12, 0), "Был(а) 1 минуту назад"],
  [at(6, 13, 11, 38), "Был(а) 22 минуты назад"],
  [at(6, 13, 11, 0, 1), "Был(а) 59 минут назад"],
  [at(6, 13, 11, 0), "Был(а) 1 час назад"],
  [at(6, 13, 0, 0), "Был(а) 12 часов назад"],
  [at(6, 12, 23, 59), "Был(а) вчера в 23:59"],
  [at(6, 12, 7, 5), "Был(а) вчера в 07:05"],
  [at(6, 11, 23, 40), "Был(а) в четверг в 23:40"],
  [at(6, 9, 23, 40), "Был(а) во вторник в 23:40"],
  [at(3, 11, 9, 5), "Был(а) в среду в 09:05"],
  [at(6, 13, 12, 1), "В сети"],
])("who was here at %s", (lastSeenAt, label) => {
  expect(lastSeenLabel("week", lastSeenAt, NOON)).toBe(label);
});

it("counts minutes across midnight", () => {
  expect(lastSeenLabel("today", at(6, 12, 23, 50), HALF_PAST_MIDNIGHT)).toBe("Был(а) 40 минут назад");
  expect(lastSeenLabel("today", at(6, 12, 23, 0), HALF_PAST_MIDNIGHT)).toBe("Был(а) вчера в 23:00");
});

it.each([
  ["online", at(3, 11, 9, 5), "В сети"],
  ["today", null, "Был(а) сегодня"],
  ["week", null, "Был(а) на этой неделе"],
  ["long_ago", at(6, 13, 11, 0), null],
  [null, at(6, 13, 11, 0), null],
] as const)("of %s at %s it says %s", (activity, lastSeenAt, label) => {
  expect(lastSeenLabel(activity, lastSeenAt, NOON)).toBe(label);
});
