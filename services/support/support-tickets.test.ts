/*
 * Checks how tickets, their times and the authors of messages are worded, and how a route's
 * parameter is matched to an origin. The tests pass a fixed NOW, so the results don't depend on
 * the day they run. Several cases use names such as "constructor" and "toString", which plain
 * objects inherit and which must still count as unknown.
 */
import type { SupportTicket } from "./support-api";
import { parseSupportOrigin } from "./support-origins";
import {
  acceptsReplies,
  describeTicket,
  describeTicketRow,
  formatTicketTime,
  messageAuthor,
} from "./support-tickets";

/**
 * Months count from zero, so this is 1 June 2026. It and the ticket's times are built in local
 * time, which keeps the expected hours right in any time zone.
 */
const NOW = new Date(2026, 5, 1);
const TICKET: SupportTicket = {
  id: "t1",
  number: 104,
  subject: "Не могу войти",
  status: "waiting_user",
  category: "account",
  createdAt: new Date(2025, 2, 5, 9, 7).toISOString(),
  lastMessageAt: new Date(2026, 2, 5, 9, 7).toISOString(),
  firstResponseAt: new Date(2026, 2, 5, 9, 7).toISOString(),
};

test("a time names its year only when that isn't the current one", () => {
  expect(formatTicketTime(TICKET.lastMessageAt, NOW)).toBe("05.03, 09:07");
  expect(formatTicketTime(TICKET.createdAt, NOW)).toBe("05.03.2025, 09:07");
  expect(formatTicketTime("вчера", NOW)).toBe("");
});

// The spoken label repeats the title without its signs and adds a sentence for the awaited answer,
// which the visible row carries as a flag.
test("a row that waits for the member says so", () => {
  expect(describeTicketRow(TICKET, NOW)).toEqual({
    title: "№104 · Не могу войти",
    status: "Ждём ответа",
    details: "Аккаунт и вход · 05.03, 09:07 · поддержка ответила",
    awaitsUser: true,
    accessibilityLabel:
      "Обращение 104: Не могу войти. Ждём ответа. Поддержка ждёт вашего ответа. Аккаунт и вход · 05.03, 09:07 · поддержка ответила",
  });
});

// An unknown status is shown raw in the list and an unknown category as "Другое"; the thread's
// line leaves both out. The empty time leaves a gap between two dots.
test("what the app doesn't know has a fallback in the list and no place in the thread", () => {
  const strange = { ...TICKET, status: "constructor", category: "garden", lastMessageAt: "" };
  expect(describeTicketRow({ ...strange, firstResponseAt: null }, NOW)).toMatchObject({
    status: "constructor",
    details: "Другое ·  · ждёт первого ответа",
    awaitsUser: false,
  });
  expect(describeTicket(strange, NOW)).toBe("создано 05.03.2025, 09:07");
  expect(describeTicket(TICKET, NOW)).toBe("Ждём ответа · Аккаунт и вход · создано 05.03.2025, 09:07");
  // An unknown status still takes replies; "closed" is the one that refuses them.
  expect(["resolved", "constructor", "closed"].map(acceptsReplies)).toEqual([true, true, false]);
});

// A member's own messages say "Вы" even when the name is known. Support without a name gets a
// general one.
test.each([
  ["admin", "Светлана", "Светлана"],
  ["admin", null, "Поддержка Talinkora"],
  ["user", "Анна", "Вы"],
])("%p named %p is %p", (authorType, authorName, shown) => {
  expect(messageAuthor({ authorType, authorName })).toBe(shown);
});

// For a repeated parameter the first value counts.
test.each([
  ["chat", "chat"],
  [["wellness", "chat"], "wellness"],
  [["garden"], null],
  ["toString", null],
  ["", null],
  [undefined, null],
])("the parameter %p names the origin %p", (value, origin) => {
  expect(parseSupportOrigin(value)).toBe(origin);
});
