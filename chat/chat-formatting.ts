/*
 * Turns conversations and messages into the Russian texts that the chat shows or has read aloud.
 * Times go through the calendar helpers, which count days by the phone's own midnight.
 * `conversationA11yLabel` joins the smaller pieces, stamp, unread count and kind, into one spoken
 * line. The functions keep no state, and those that depend on the present take `now` as a
 * parameter.
 */
import type { ChatConversation, ChatMessage } from "./records";

import { daysAgo, formatDayAndYear, formatTime, localMidnight } from "@/shell/text/calendar";

/**
 * Indexed by `getDay()`, so Sunday has to come first.
 */
const WEEKDAYS = ["вс", "пн", "вт", "ср", "чт", "пт", "сб"];
/**
 * Indexed by `getMonth()`, from 0 for January. The words follow a day's number, hence "мая".
 */
const SHORT_MONTHS = [
  "янв.",
  "февр.",
  "мар.",
  "апр.",
  "мая",
  "июн.",
  "июл.",
  "авг.",
  "сент.",
  "окт.",
  "нояб.",
  "дек.",
];

const ATTACHMENT_LABELS: ReadonlyMap<string, string> = new Map([
  ["image", "Фото"],
  ["file", "Файл"],
  ["voice", "Голосовое сообщение"],
  ["story", "История"],
  ["notice", "Объявление"],
  ["listing", "Товар"],
  ["contact", "Контакт"],
  ["assistant", "Ответ ассистента"],
  ["work", "Задача"],
  ["vacancy", "Вакансия"],
  ["stay", "Жильё"],
  ["call", "Звонок"],
  ["moment", "Момент"],
]);

/** When something last happened in a conversation: 09:05, вчера, пн, 3 мар. */
export function formatChatStamp(time: string | null | undefined, now = new Date()): string {
  // Null has to become "" first: `new Date(null)` is a valid date in 1970, while `new Date("")` is
  // invalid and ends as an empty stamp.
  const date = new Date(time ?? "");
  const days = daysAgo(date, now);
  if (Number.isNaN(days)) return "";
  // Below 0 the time lies ahead of the phone's clock, which may be slow; it is shown as today's.
  if (days <= 0) return formatTime(date);
  if (days === 1) return "вчера";
  // Stops at six days, since seven days back the weekday would be the same as today's.
  if (days < 7) return WEEKDAYS[date.getDay()] ?? "";
  return `${date.getDate()} ${SHORT_MONTHS[date.getMonth()]}`;
}

/** The day above its first message. */
export function formatChatDivider(time: string, now = new Date()): string {
  const date = new Date(time);
  const days = daysAgo(date, now);
  if (Number.isNaN(days)) return "";
  if (days <= 0) return "Сегодня";
  // The year is added only when it isn't the current one: "4 марта", but "3 мая 2023".
  return days === 1 ? "Вчера" : formatDayAndYear(date, now);
}

type Dated = Pick<ChatMessage, "createdAt">;

/**
 * The first message has no previous one and always gets a divider.
 */
export function isNewDay(previous: Dated | null | undefined, message: Dated): boolean {
  if (!previous) return true;
  // Both times are cut down to midnight, so 23:59 and 00:01 differ though they are two minutes
  // apart.
  const dayOf = ({ createdAt }: Dated) => localMidnight(new Date(createdAt)).getTime();
  return dayOf(previous) !== dayOf(message);
}

/**
 * A kind missing from the map gets a general word, so a new one from the server still has a label.
 */
export function attachmentLabel(kind: string): string {
  return ATTACHMENT_LABELS.get(kind) ?? "Вложение";
}

/**
 * Deletion is checked before the content, so nothing of a deleted message shows through.
 */
export function previewOf({ kind, lastMessage }: ChatConversation): string {
  if (!lastMessage) return "Пока ни одного сообщения";
  if (lastMessage.deletedAt) return "Сообщение удалено";
  const [attachment] = lastMessage.attachments;
  // Text wins over attachments; without it the first attachment alone is named, however many there
  // are.
  const content = lastMessage.body.trim() || (attachment ? attachmentLabel(attachment.kind) : "");
  return kind === "direct" ? content : `${lastMessage.author.name}: ${content}`;
}

export function unreadLabel(count: number): string {
  return count > 99 ? "99+" : String(count);
}

/** What stands in the place of the composer when the member can't write. */
export function readonlyNotice({ state, official, kind }: ChatConversation): string {
  // The order matters: a request can also be an official channel, and the member has to hear about
  // the request first.
  if (state === "request") {
    return "Запрос на переписку. Ответить можно в разделе «Запросы на переписку» на вкладке «Чаты».";
  }
  if (official) return "Новости Talinkora и его сервисов. Пишет администрация портала.";
  return kind === "channel" ? "В канал пишет администрация общины." : "Писать в эту беседу нельзя.";
}

export function conversationA11yLabel(
  conversation: ChatConversation,
  online: boolean,
  now = new Date(),
): string {
  const { title, unreadCount, muted, official, lastMessageAt } = conversation;
  // Parts that don't apply are false or "", and the filter drops them, so no stray commas are
  // left. A direct conversation thus says nothing of its kind.
  return [
    title,
    kindLabel(conversation),
    online && "в сети",
    unreadCount > 0 && `непрочитанных ${unreadLabel(unreadCount)}`,
    muted && !official && "без звука",
    formatChatStamp(lastMessageAt, now),
  ]
    .filter(Boolean)
    .join(", ");
}

function kindLabel({ official, kind }: ChatConversation): string {
  if (official) return "официальный канал";
  // Each kind needs an entry here, even an empty one; otherwise the word "undefined" could not be
  // ruled out by the types.
  return { direct: "", group: "группа", channel: "канал" }[kind];
}

/**
 * Names what a press will do, not the present state.
 */
export function officialNotifyLabel(muted: boolean): string {
  return muted ? "Включить уведомления" : "Выключить уведомления";
}
