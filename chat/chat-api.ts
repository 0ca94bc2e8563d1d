/*
 * Maps each chat operation to one HTTP request through the shared API client. Ids are escaped into
 * paths by two small helpers, optional filters go through `withQuery`, and replies that callers
 * use are read with valibot schemas. The object keeps no state of its own, so the operations can
 * be called in any order.
 */
import * as v from "valibot";

import {
  channelCommunitySchema,
  chatRequestSchema,
  conversationDetailSchema,
  conversationMembersSchema,
  conversationsReplySchema,
  discoverItemSchema,
  messageSchema,
  reactionsSchema,
  uploadResultSchema,
  userRefSchema,
  type ChannelCommunity,
  type ChatConversationDetail,
  type ChatConversationsReply,
  type ConversationMembers,
  type ConversationUpdate,
  type ChatCreateRequest,
  type ChatMessage,
  type ChatPerson,
  type ChatReaction,
  type ChatRequest,
  type ChatRole,
  type ChatSendRequest,
  type ChatUploadResult,
  type DiscoverItem,
} from "./records";

import type { ApiClient } from "@/shell/api/api-client";
import { id as idSchema, shownRows } from "@/shell/api/schema";
import { pathSegment } from "@/shell/path-segment";
import { withQuery } from "@/shell/url";

/**
 * Operations typed `Promise<unknown>` pass no reply schema, so nothing about their result has been
 * checked and callers shouldn't read it. Give an operation a schema before giving it a result
 * type.
 */
export type ChatApi = {
  list(): Promise<ChatConversationsReply>;
  /** The newest page of messages, or the one before the given `createdAt`. */
  detail(id: string, before?: string): Promise<ChatConversationDetail>;
  /** The conversation with those who are in it. */
  members(id: string): Promise<ConversationMembers>;
  /**
   * The result is the message as the server holds it, read with the same schema as an edited one.
   */
  send(id: string, body: ChatSendRequest): Promise<ChatMessage>;
  markRead(id: string): Promise<unknown>;
  setMuted(id: string, muted: boolean): Promise<{ muted: boolean }>;
  typing(id: string): Promise<unknown>;
  requests(): Promise<{ requests: ChatRequest[] }>;
  accept(id: string): Promise<unknown>;
  decline(id: string): Promise<unknown>;
  /** The file is the part "file". */
  upload(id: string, form: FormData, signal?: AbortSignal): Promise<ChatUploadResult>;
  edit(messageId: string, body: { body: string }): Promise<ChatMessage>;
  remove(messageId: string): Promise<unknown>;
  /** The same emoji again withdraws it. */
  setReaction(messageId: string, emoji: string): Promise<{ reactions: ChatReaction[] }>;
  /** The one conversation with that member, made when there is none yet. */
  createDirect(userId: string): Promise<{ id: string }>;
  create(body: ChatCreateRequest): Promise<{ id: string }>;
  people(): Promise<{ people: ChatPerson[] }>;
  channelCommunities(): Promise<{ communities: ChannelCommunity[] }>;
  addMembers(id: string, userIds: string[]): Promise<unknown>;
  removeMember(id: string, userId: string): Promise<unknown>;
  /**
   * "owner" is shut out by the type, so ownership can't be handed over through this operation.
   */
  setMemberRole(id: string, userId: string, role: Exclude<ChatRole, "owner">): Promise<unknown>;
  updateConversation(id: string, body: ConversationUpdate): Promise<unknown>;
  leave(id: string): Promise<unknown>;
  removeConversation(id: string): Promise<unknown>;
  discover(filter?: { communityId?: string; q?: string }): Promise<{ items: DiscoverItem[] }>;
  subscribe(id: string): Promise<unknown>;
};

/**
 * Escapes the id, so "a/b" becomes "a%2Fb" and can't reach another path. Ids such as ".." or ""
 * throw, so call this inside an async function, where the throw becomes a rejection.
 */
const conversation = (id: string) => `/chat/conversations/${pathSegment(id)}`;
/**
 * Both ways of making a conversation read back the id alone; whatever else the reply holds is
 * dropped, and the rest has to be fetched with `detail`.
 */
const newConversation = v.object({ id: idSchema });
/**
 * Messages are addressed by their own id, without that of the conversation. It throws on the same
 * ids as `conversation` does.
 */
const message = (id: string) => `/chat/messages/${pathSegment(id)}`;

/** Every operation is async, so an id that fits no path fails like a request, not at the call. */
export function createChatApi(api: ApiClient): ChatApi {
  return {
    // No id goes into this path, so there is nothing to escape that could throw before the
    // request.
    list: () => api.request("/chat/conversations", { reply: conversationsReplySchema }),
    // An empty or absent `before` is left out of the query, which gives the newest page. A time is
    // escaped: "10:00" goes out as "10%3A00".
    detail: async (id, before) =>
      api.request(withQuery(conversation(id), { before }), { reply: conversationDetailSchema }),
    // The same GET as `detail` without `before`; only the schema differs, and with it the part of
    // the reply that is kept.
    members: async (id) => api.request(conversation(id), { reply: conversationMembersSchema }),
    send: async (id, body) =>
      api.request(`${conversation(id)}/messages`, { method: "POST", body, reply: messageSchema }),
    markRead: async (id) => api.request(`${conversation(id)}/read`, { method: "POST" }),
    // The schema is built for each call because its fallback is the value just asked for: if the
    // reply's `muted` isn't a boolean, the request is taken to have done what it said.
    setMuted: async (id, muted) =>
      api.request(`${conversation(id)}/mute`, {
        method: "POST",
        body: { muted },
        reply: v.object({ muted: v.fallback(v.boolean(), muted) }),
      }),
    typing: async (id) => api.request(`${conversation(id)}/typing`, { method: "POST" }),
    requests: () =>
      api.request("/chat/requests", { reply: v.object({ requests: shownRows(chatRequestSchema) }) }),
    accept: async (id) => api.request(`${conversation(id)}/accept`, { method: "POST" }),
    decline: async (id) => api.request(`${conversation(id)}/decline`, { method: "POST" }),
    // The form is handed over as it is, not wrapped in an object. The signal lets the caller end a
    // long upload; no other operation here takes one.
    upload: async (id, form, signal) =>
      api.request(`${conversation(id)}/uploads`, {
        method: "POST",
        body: form,
        signal,
        reply: uploadResultSchema,
      }),
    edit: async (messageId, body) =>
      api.request(`${message(messageId)}/edit`, { method: "POST", body, reply: messageSchema }),
    remove: async (messageId) => api.request(message(messageId), { method: "DELETE" }),
    // Setting and withdrawing send the same request, so the caller learns which of them happened
    // from the list in the reply.
    setReaction: async (messageId, emoji) =>
      api.request(`${message(messageId)}/reaction`, {
        method: "POST",
        body: { emoji },
        reply: v.object({ reactions: reactionsSchema }),
      }),
    // Shares its address with `create` and is told apart by `kind`. The user's id travels in the
    // body, so it needs no escaping.
    createDirect: (userId) =>
      api.request("/chat/conversations", {
        method: "POST",
        body: { kind: "direct", userId },
        reply: newConversation,
      }),
    create: (body) => api.request("/chat/conversations", { method: "POST", body, reply: newConversation }),
    people: () => api.request("/chat/people", { reply: v.object({ people: shownRows(userRefSchema) }) }),
    channelCommunities: () =>
      api.request("/chat/channel-communities", {
        reply: v.object({ communities: shownRows(channelCommunitySchema) }),
      }),
    addMembers: async (id, userIds) =>
      api.request(`${conversation(id)}/members`, { method: "POST", body: { userIds } }),
    // The two ids are escaped one by one, so a slash inside either can't shift the other: "u/1"
    // becomes "u%2F1".
    removeMember: async (id, userId) =>
      api.request(`${conversation(id)}/members/${pathSegment(userId)}`, { method: "DELETE" }),
    setMemberRole: async (id, userId, role) =>
      api.request(`${conversation(id)}/members/${pathSegment(userId)}/role`, {
        method: "POST",
        body: { role },
      }),
    // The address is also that of `detail` and `removeConversation`; the method alone decides what
    // happens, so a wrong one here would read or delete.
    updateConversation: async (id, body) => api.request(conversation(id), { method: "POST", body }),
    // "me" takes the place of a user id in the path of `removeMember`, so the caller needn't know
    // its own id.
    leave: async (id) => api.request(`${conversation(id)}/members/me`, { method: "DELETE" }),
    removeConversation: async (id) => api.request(conversation(id), { method: "DELETE" }),
    // Without an argument the filter is an empty object. Empty values are left out of the query,
    // so a `communityId` of "" means all communities, and "a&b" is escaped to "a%26b".
    discover: ({ communityId, q } = {}) =>
      api.request(withQuery("/chat/discover", { communityId, q }), {
        reply: v.object({ items: shownRows(discoverItemSchema) }),
      }),
    subscribe: async (id) => api.request(`${conversation(id)}/subscribe`, { method: "POST" }),
  };
}
