/*
 * Checks the wording of a conference's link panel against a fixed clock, so the expected lines
 * follow from an offset in seconds and not from the time of the run. One table walks the time left
 * across its boundaries; the other pairs a state with the manager flag and compares title, hint
 * and offered actions at once.
 */
import { conferenceLeftLine, conferencePanelView } from "./conference-panel-view";

const NOW = Date.parse("2026-03-01T12:00:00.000Z");
const after = (seconds: number) => new Date(NOW + seconds * 1000).toISOString();
const MINUTE = 60;
const HOUR = 60 * MINUTE;

// The rows sit at the edges: one second short of an hour is still 59 minutes, and 61 minutes
// already reads as 1 hour. The numbers 21, 22 and 25 call for the three different Russian plural
// forms.
test.each([
  [-1, "Срок ссылки истёк"],
  [0, "Срок ссылки истёк"],
  [30, "Ссылка работает меньше минуты"],
  [12 * MINUTE, "Ссылка работает ещё 12 минут"],
  [21 * MINUTE, "Ссылка работает ещё 21 минуту"],
  [60 * MINUTE - 1, "Ссылка работает ещё 59 минут"],
  [61 * MINUTE, "Ссылка работает ещё 1 час"],
  [22 * HOUR, "Ссылка работает ещё 22 часа"],
  [25 * HOUR, "Ссылка работает ещё 25 часов"],
])("%i s left: %s", (seconds, line) => {
  expect(conferenceLeftLine(after(seconds), NOW)).toBe(line);
});

const OLD_LINK = "По старой ссылке больше не войдут. Те, кто уже здесь, остались.";

test.each([
  // An open link whose time is over is told by the hint alone.
  ["open", true, -1, "Вход по ссылке открыт", "Срок ссылки истёк", "link revoke rotate"],
  ["open", false, HOUR, "Вход по ссылке открыт", "Ссылка работает ещё 1 час", "link"],
  ["revoked", true, HOUR, "Вход закрыт", OLD_LINK, "rotate"],
  ["revoked", false, HOUR, "Вход закрыт", "Новых по ссылке больше не пускают. Вы остаётесь в комнате.", ""],
  ["expired", true, -1, "Срок ссылки истёк", "Позвать ещё кого-то можно только по новой ссылке.", "rotate"],
  [
    "expired",
    false,
    -1,
    "Срок ссылки истёк",
    "Новых по этой ссылке уже не позвать. Вы остаётесь в комнате.",
    "",
  ],
] as const)("%s, manager: %s, %i s left", (state, canManage, seconds, title, hint, offered) => {
  const view = conferencePanelView({ state, canManage, expiresAt: after(seconds) }, NOW);
  const offers = { link: view.showLink, revoke: view.showRevoke, rotate: view.showRotate };
  // Joins the names of the true flags in the order written above, so an empty string means that
  // nothing is offered.
  const shown = Object.entries(offers).flatMap(([name, isShown]) => (isShown ? [name] : []));
  expect([view.title, view.hint, shown.join(" ")]).toEqual([title, hint, offered]);
});

test("a time that can't be read leaves the hint empty", () => {
  expect(conferenceLeftLine("скоро", NOW)).toBe("");
});
