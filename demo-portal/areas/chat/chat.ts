/*
 * Puts the chat together: a store that is filled at each seeding, the actions that work on it, and
 * the routes that call those actions. Posted messages go on to the companion, who may answer them.
 */
import type { Portal } from "../../portal";
import type { Notifications } from "../notifications";
import { type Chat, createChat } from "./chat-actions";
import { answerAlone } from "./companion";
import { ConversationStore } from "./conversation-store";
import { groupRoutes, memberRoutes } from "./group-routes";
import { listRoutes, requestRoutes } from "./list-routes";
import { messageRoutes } from "./message-routes";
import { seedConversations } from "./seed";

export function chatArea(portal: Portal, notifications: Notifications): Chat {
  const store = new ConversationStore(portal);
  portal.onSeed((seed) => store.reset(seedConversations(portal, seed)));

  // The callback uses chat before it has a value, which works because it runs when a message is
  // posted, after createChat has returned.
  const chat: Chat = createChat(portal, store, notifications, (conversation, message) =>
    answerAlone(portal, chat, conversation, message),
  );
  listRoutes(portal, chat);
  messageRoutes(portal, chat);
  requestRoutes(portal, chat);
  groupRoutes(portal, chat);
  memberRoutes(portal, chat, notifications);
  return chat;
}
