import { attachmentLabel } from "../chat-formatting";
import type { ChatAttachment, ChatMessage, ChatReplyQuote } from "../records";
import { isPendingMessage } from "./room-messages";

import { formatTime } from "@/shell/text/calendar";

/** When it was written, by the phone's clock. */
export const messageTime = ({ createdAt }: ChatMessage) => formatTime(new Date(createdAt));

/** When it was written and what became of it, as it stands in the bubble. */
export function messageMeta(message: ChatMessage, mine: boolean, time: string): string {
  return [isEdited(message) && "изменено", time, mine && deliveryOf(message)].filter(Boolean).join(" · ");
}

/** The whole message for a screen reader: whose it is, what it says, when, and what became of it. */
export function messageA11yLabel(message: ChatMessage, mine: boolean, time: string): string {
  const { author, forwardedFrom, replyTo, deletedAt, attachments, body } = message;
  const content = deletedAt
    ? ["Сообщение удалено"]
    : [replyTo && `В ответ на: ${replyTo.authorName}, ${quotedText(replyTo)}`, ...spoken(attachments), body];
  const fate = [time, isEdited(message) && "изменено", mine && (deliveryOf(message) || "отправлено")];
  return [
    mine ? "Вы" : author.name,
    forwardedFrom && `Переслано: ${forwardedFrom}`,
    ...content,
    fate.filter(Boolean).join(", "),
  ]
    .filter(Boolean)
    .join(". ")
    .replace(/([.!?…])\. /g, "$1 ");
}

/** What a quote shows: the text, or else the kind of what was sent. */
export function quotedText({
  body,
  attachmentKind,
}: Pick<ChatReplyQuote, "body" | "attachmentKind">): string {
  return body || (attachmentKind ? attachmentLabel(attachmentKind) : "");
}

const EXCERPT_LENGTH = 120;

/** Enough of a message to know which one is meant. */
export function messageExcerpt(message: ChatMessage): string {
  const { body, attachments } = message;
  const letters = [...body.trim()];
  if (letters.length > EXCERPT_LENGTH) return `«${letters.slice(0, EXCERPT_LENGTH).join("")}…»`;
  if (letters.length > 0) return `«${letters.join("")}»`;
  return `${attachmentLabel(attachments[0]?.kind ?? "")}, ${messageTime(message)}`;
}

const isEdited = ({ editedAt, deletedAt }: ChatMessage) => Boolean(editedAt && !deletedAt);

function deliveryOf(message: ChatMessage): string {
  if (isPendingMessage(message)) return "отправляется";
  return message.readByOthers ? "прочитано" : "";
}

function spoken(attachments: readonly ChatAttachment[]): string[] {
  const pictures = attachments.filter(({ kind }) => kind === "image").length;
  const others = attachments.filter(({ kind }) => kind !== "image");
  return [
    ...(pictures > 0 ? [pictures === 1 ? "Фото" : `${pictures} фото`] : []),
    ...others.map(({ kind, title }) =>
      title ? `${attachmentLabel(kind)}: ${title}` : attachmentLabel(kind),
    ),
  ];
}
