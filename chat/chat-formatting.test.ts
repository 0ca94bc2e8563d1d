/*
 * Checks the Russian texts of the chat list and the message feed: stamps, day dividers, previews,
 * unread counts and spoken labels. Dates are built in the local time zone and `now` is passed in,
 * so the results depend neither on the zone nor on the day of the run.
 */
import {
  conversationA11yLabel,
  formatChatDivider,
  formatChatStamp,
  isNewDay,
  previewOf,
  readonlyNotice,
  unreadLabel,
} from "./chat-formatting";
import type { ChatConversation, ChatMessage } from "./records";

/**
 * 11 March 2024, a Monday: `Date` counts months from 0, while `on` below takes them from 1.
 */
const now = new Date(2024, 2, 11, 9, 30);
/** A moment of the phone's own time zone, as the server writes it. */
const on = (year: number, month: number, day: number, hours = 12, minutes = 0) =>
  new Date(year, month - 1, day, hours, minutes).toISOString();

// Six days back still gives a weekday, and seven gives a date. A time past midnight tomorrow
// counts as -1 days ago and is shown as today.
test.each([
  ["today", on(2024, 3, 11, 9, 5), "09:05", "Сегодня"],
  ["by a phone whose clock is behind", on(2024, 3, 12, 0, 10), "00:10", "Сегодня"],
  ["yesterday, minutes before midnight", on(2024, 3, 10, 23, 59), "вчера", "Вчера"],
  ["six days ago", on(2024, 3, 5), "вт", "5 марта"],
  ["seven days ago", on(2024, 3, 4), "4 мар.", "4 марта"],
  ["another year", on(2023, 5, 3), "3 мая", "3 мая 2023"],
])("%s", (_case, time, stamp, divider) => {
  expect([formatChatStamp(time, now), formatChatDivider(time, now)]).toEqual([stamp, divider]);
});

test("no time, no stamp; a new day begins at the phone's midnight", () => {
  expect([undefined, null, "", "завтра"].map((time) => formatChatStamp(time, now))).toEqual(["", "", "", ""]);
  const late = { createdAt: on(2024, 3, 10, 23, 59) };
  const early = { createdAt: on(2024, 3, 11, 0, 1) };
  // Two minutes apart, yet on different days: it is the date that counts, not the time passed.
  expect([isNewDay(null, late), isNewDay(late, early), isNewDay(early, early)]).toEqual([true, true, false]);
});

const group = { kind: "group", title: "Севаки", unreadCount: 0 } as ChatConversation;
const direct = { ...group, kind: "direct" } as const;
/**
 * The body is a blank, so the preview has to fall back to the name of the attachment.
 */
const photo = { author: { name: "Анна" }, body: " ", attachments: [{ kind: "image" }] } as ChatMessage;

// The deleted message still has its photo and author, but neither may show in the preview.
test.each([
  [group, null, "Пока ни одного сообщения"],
  [group, photo, "Анна: Фото"],
  [direct, photo, "Фото"],
  [direct, { ...photo, body: " Да " }, "Да"],
  [group, { ...photo, deletedAt: on(2024, 3, 1) }, "Сообщение удалено"],
])("preview %#", (conversation, lastMessage, preview) => {
  expect(previewOf({ ...conversation, lastMessage })).toBe(preview);
});

test("what is said of a conversation", () => {
  expect([99, 100].map(unreadLabel)).toEqual(["99", "99+"]);
  const news = { ...group, kind: "channel", official: true, muted: true, unreadCount: 120 } as const;
  // Muting goes unsaid for an official channel, though `muted` is true here; the group below does
  // say it.
  expect(conversationA11yLabel({ ...news, lastMessageAt: on(2024, 3, 10) }, false, now)).toBe(
    "Севаки, официальный канал, непрочитанных 99+, вчера",
  );
  expect(conversationA11yLabel({ ...group, muted: true }, true, now)).toBe(
    "Севаки, группа, в сети, без звука",
  );
  // The conversation is an official channel too, but an open request goes first.
  expect(readonlyNotice({ ...news, state: "request" })).toMatch(/^Запрос на переписку/);
});
