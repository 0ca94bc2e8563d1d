/*
 * Registers the endpoints for reading a conversation and for posting, uploading, editing, deleting
 * and reacting to messages. Reading, marking as read and muting need access to the conversation,
 * while posting, uploading and typing also pass enterToWrite, and editing and deleting pass
 * ownMessage. Messages are changed in place on the stored objects, after which the store sends an
 * event to the members. A file is uploaded first and then named in the attachments of a message.
 */
import { CHAT_MESSAGE_MAX_LENGTH } from "@/contracts/catalogue";

import type { StoredMember } from "../../members";
import type { Portal } from "../../portal";
import { findFile } from "../../server/form";
import { readFlag, readOptionalText, readText } from "../../server/input";
import { PortalError } from "../../server/portal-error";
import type { Chat } from "./chat-actions";
import { canWrite, type StoredConversation, viewReactions } from "./conversation-store";
import { Uploads } from "./uploads";

const PAGE = 50;

export function messageRoutes({ routes, files }: Portal, { store, post, markRead }: Chat): void {
  // One instance serves both routes that need it: the upload route hands files in through keep,
  // and posting calls attach.
  const uploads = new Uploads(files);

  // Entry plus the right to write. The sender of a request gets a text about waiting for an
  // answer, anyone else a general refusal.
  const enterToWrite = (id: string, userId: string): StoredConversation => {
    const { conversation } = store.enter(id, userId);
    if (canWrite(conversation, userId)) return conversation;
    const waits = conversation.request?.fromId === userId;
    throw new PortalError(403, waits ? "Дождитесь ответа на ваш запрос" : "Писать в эту беседу нельзя");
  };
  // Finds the message with the caller's access first and compares the author second, so being an
  // admin of the room gives no right over other people's messages.
  const ownMessage = (id: string, { id: userId }: StoredMember) => {
    const found = store.findMessage(id, userId);
    if (found.message.authorId !== userId) throw new PortalError(403, "Это сообщение написали не вы");
    return found;
  };

  routes.member("GET /chat/conversations/{id}", (exchange, { id: userId }) => {
    const { conversation } = store.enter(exchange.param("id"), userId);
    const before = exchange.query.get("before");
    // Pages go backwards by time. With 120 messages the first call returns 71 to 120 and hasMore
    // is true. Passing the createdAt of message 71 as before leaves 70 older ones and returns 21
    // to 70. The comparison is strict, so message 71 isn't repeated, and it relies on messages
    // being stored from oldest to newest.
    const older = before
      ? conversation.messages.filter(({ createdAt }) => createdAt < before)
      : conversation.messages;
    return {
      ...store.view(conversation, userId),
      members: store.viewMembers(conversation),
      messages: older.slice(-PAGE).map((message) => store.viewMessage(conversation, message, userId)),
      hasMore: older.length > PAGE,
    };
  });

  routes.member("POST /chat/conversations/{id}/messages", (exchange, { id: userId }) => {
    const conversation = enterToWrite(exchange.param("id"), userId);
    const input = exchange.json();
    const attachments = uploads.attach(input.attachments);
    const body = readOptionalText(input.body, "Сообщение", CHAT_MESSAGE_MAX_LENGTH) ?? "";
    // Text may be missing if there is an attachment and the other way round, but not both.
    if (body === "" && attachments.length === 0) throw new PortalError(400, "Напишите что-нибудь");
    const replyToId = input.replyToId === undefined ? null : String(input.replyToId);
    // The answered message has to be in this same conversation; an id from another room is refused
    // like an unknown one.
    if (replyToId !== null && !conversation.messages.some(({ id }) => id === replyToId)) {
      throw new PortalError(400, "Сообщения, на которое вы отвечаете, здесь нет");
    }
    return store.viewMessage(
      conversation,
      post(conversation, userId, { body, replyToId, attachments }),
      userId,
    );
  });

  routes.member("POST /chat/conversations/{id}/uploads", (exchange, { id: userId }) => {
    // Called for its check alone: someone who may not write here can't leave files either.
    enterToWrite(exchange.param("id"), userId);
    const file = findFile(exchange.form(), "file");
    if (!file) throw new PortalError(400, "Файл не пришёл");
    return uploads.keep(file);
  });

  routes.member("POST /chat/conversations/{id}/read", (exchange, { id: userId }) => {
    markRead(store.enter(exchange.param("id"), userId).conversation, userId);
  });

  routes.member("POST /chat/conversations/{id}/typing", (exchange, member) => {
    store.sendTyping(enterToWrite(exchange.param("id"), member.id), member.id);
  });

  routes.member("POST /chat/conversations/{id}/mute", (exchange, { id: userId }) => {
    const { me } = store.enter(exchange.param("id"), userId);
    // Stored on the caller's own membership, so others are unaffected and no event goes out.
    me.muted = readFlag(exchange.json().muted, "Уведомления");
    return { muted: me.muted };
  });

  routes.member("POST /chat/messages/{id}/edit", (exchange, member) => {
    const { conversation, message } = ownMessage(exchange.param("id"), member);
    if (message.deletedAt) throw new PortalError(409, "Сообщение уже удалено");
    // The new text is read before anything is assigned, so a rejected body leaves both the old
    // text and editedAt as they were.
    message.body = readText(exchange.json().body, "Сообщение", CHAT_MESSAGE_MAX_LENGTH);
    message.editedAt = new Date().toISOString();
    store.sendMessage("message.updated", conversation, message);
    return store.viewMessage(conversation, message, member.id);
  });

  routes.member("DELETE /chat/messages/{id}", (exchange, member) => {
    const { conversation, message } = ownMessage(exchange.param("id"), member);
    if (message.deletedAt) return;
    // The message stays in the list as an emptied record, so replies to it still find their target
    // and page positions don't shift. A second delete returns above without moving deletedAt or
    // sending another event.
    Object.assign(message, { body: "", attachments: [], deletedAt: new Date().toISOString() });
    message.reactions.clear();
    store.send(conversation, conversation.members.keys(), () => ({
      type: "message.deleted",
      conversationId: conversation.id,
      messageId: message.id,
    }));
  });

  routes.member("POST /chat/messages/{id}/reaction", (exchange, { id: userId }) => {
    const { conversation, message } = store.findMessage(exchange.param("id"), userId);
    const emoji = readText(exchange.json().emoji, "Реакция", 20);
    if (message.deletedAt) throw new PortalError(409, "Сообщение уже удалено");
    // Has to be worked out before the old reaction is deleted. Each member has at most one: 👍
    // after 😍 replaces it, and 👍 after 👍 takes it back.
    const withdrawn = message.reactions.get(userId) === emoji;
    message.reactions.delete(userId);
    if (!withdrawn) message.reactions.set(userId, emoji);
    // The event is built anew for each receiver, because viewReactions depends on who is looking.
    store.send(conversation, conversation.members.keys(), (receiverId) => ({
      type: "reaction.set",
      conversationId: conversation.id,
      messageId: message.id,
      reactions: viewReactions(message, receiverId),
    }));
    return { reactions: viewReactions(message, userId) };
  });
}
