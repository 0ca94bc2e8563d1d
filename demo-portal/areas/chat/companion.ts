/*
 * Answers in direct conversations for a member whom nobody is signed in as. A posted message sets
 * three timers, for reading, typing and writing back. Each asks again whether that message is
 * still the last and the member still alone, so a newer message or a sign-in stops the rest.
 */
import type { Portal } from "../../portal";
import type { Chat } from "./chat-actions";
import { companionOf, type StoredConversation, type StoredMessage } from "./conversation-store";

/**
 * All three count from the posted message: typing shows 500 ms after the reading, and the answer
 * follows 1600 ms later.
 */
const READ_MS = 700;
const TYPE_MS = 1200;
const ANSWER_MS = 2800;

const ANSWERS = [
  "Как хорошо, что вы написали! У меня всё спокойно, сижу с чаем.",
  "Понимаю. Давайте обсудим вечером, когда будет тише?",
  "Спасибо, обязательно посмотрю 🌸",
  "Вот это новость! Расскажете подробнее?",
  "Согласна с вами. Я бы поступила так же.",
  "Хорошо, договорились 🙏",
];

/** A member who answers by herself reads, types and writes back, and takes on strangers' requests. */
export function answerAlone(
  portal: Portal,
  chat: Chat,
  conversation: StoredConversation,
  message: StoredMessage,
): void {
  if (conversation.kind !== "direct") return;
  const companionId = companionOf(conversation, message.authorId);
  // With several messages in a row, this holds for the last alone, so they get one answer
  // together.
  const isStillToAnswer = () => conversation.messages.at(-1) === message && chat.store.isAlone(companionId);
  if (!isStillToAnswer()) return;

  portal.later(READ_MS, () => {
    if (!isStillToAnswer()) return;
    // Accepting comes first, since markRead tells nobody but the reader while a request is open.
    if (conversation.request) chat.acceptRequest(conversation);
    chat.markRead(conversation, companionId);
  });
  portal.later(TYPE_MS, () => {
    if (isStillToAnswer()) chat.store.sendTyping(conversation, companionId);
  });
  portal.later(ANSWER_MS, () => {
    if (isStillToAnswer()) chat.post(conversation, companionId, { body: answerTo(message, conversation) });
  });
}

function answerTo({ body, attachments }: StoredMessage, { messages }: StoredConversation): string {
  // Attachments go before words, so a picture with a question gets the picture's answer. The test
  // for any attachment has to stay below those for single kinds.
  if (attachments.some(({ kind }) => kind === "image")) return "Какая красота! Сохраню себе.";
  if (attachments.some(({ kind }) => kind === "voice")) return "Послушала, приятно слышать ваш голос.";
  if (attachments.some(({ kind }) => kind === "call")) return "Не успела ответить. Позвоните ещё раз!";
  if (attachments.length > 0) return "Файл дошёл, спасибо!";
  if (body.endsWith("?")) return "Хороший вопрос! Думаю, да. А вы как считаете?";
  // With 8 messages, the one being answered included, 8 % 6 is 2 and the third answer is taken.
  return ANSWERS[messages.length % ANSWERS.length] ?? "Спасибо!";
}
