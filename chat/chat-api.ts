import type {
  ChannelCommunity,
  ChatConversation,
  ChatConversationDetail,
  ChatConversationsReply,
  ConversationUpdate,
  ChatCreateRequest,
  ChatMessage,
  ChatPerson,
  ChatReaction,
  ChatRequest,
  ChatRole,
  ChatSendRequest,
  ChatUploadResult,
  DiscoverItem,
} from "./records";

import type { ApiClient } from "@/shell/api/api-client";
import { pathSegment } from "@/shell/path-segment";
import { withQuery } from "@/shell/url";

export type ChatApi = {
  list(): Promise<ChatConversationsReply>;
  /** The newest page of messages, or the one before the given `createdAt`. */
  detail(id: string, before?: string): Promise<ChatConversationDetail>;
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
  createDirect(userId: string): Promise<ChatConversation>;
  create(body: ChatCreateRequest): Promise<{ id: string }>;
  people(): Promise<{ people: ChatPerson[] }>;
  channelCommunities(): Promise<{ communities: ChannelCommunity[] }>;
  addMembers(id: string, userIds: string[]): Promise<unknown>;
  removeMember(id: string, userId: string): Promise<unknown>;
  setMemberRole(id: string, userId: string, role: Exclude<ChatRole, "owner">): Promise<unknown>;
  updateConversation(id: string, body: ConversationUpdate): Promise<ChatConversation>;
  leave(id: string): Promise<unknown>;
  removeConversation(id: string): Promise<unknown>;
  discover(filter?: { communityId?: string; q?: string }): Promise<{ items: DiscoverItem[] }>;
  subscribe(id: string): Promise<unknown>;
};

const conversation = (id: string) => `/chat/conversations/${pathSegment(id)}`;
const message = (id: string) => `/chat/messages/${pathSegment(id)}`;

/** Every operation is async, so an id that fits no path fails like a request, not at the call. */
export function createChatApi(api: ApiClient): ChatApi {
  return {
    list: () => api.request("/chat/conversations"),
    detail: async (id, before) => api.request(withQuery(conversation(id), { before })),
    send: async (id, body) => api.request(`${conversation(id)}/messages`, { method: "POST", body }),
    markRead: async (id) => api.request(`${conversation(id)}/read`, { method: "POST" }),
    setMuted: async (id, muted) =>
      api.request(`${conversation(id)}/mute`, { method: "POST", body: { muted } }),
    typing: async (id) => api.request(`${conversation(id)}/typing`, { method: "POST" }),
    requests: () => api.request("/chat/requests"),
    accept: async (id) => api.request(`${conversation(id)}/accept`, { method: "POST" }),
    decline: async (id) => api.request(`${conversation(id)}/decline`, { method: "POST" }),
    upload: async (id, form, signal) =>
      api.request(`${conversation(id)}/uploads`, { method: "POST", body: form, signal }),
    edit: async (messageId, body) => api.request(`${message(messageId)}/edit`, { method: "POST", body }),
    remove: async (messageId) => api.request(message(messageId), { method: "DELETE" }),
    setReaction: async (messageId, emoji) =>
      api.request(`${message(messageId)}/reaction`, { method: "POST", body: { emoji } }),
    createDirect: (userId) =>
      api.request("/chat/conversations", { method: "POST", body: { kind: "direct", userId } }),
    create: (body) => api.request("/chat/conversations", { method: "POST", body }),
    people: () => api.request("/chat/people"),
    channelCommunities: () => api.request("/chat/channel-communities"),
    addMembers: async (id, userIds) =>
      api.request(`${conversation(id)}/members`, { method: "POST", body: { userIds } }),
    removeMember: async (id, userId) =>
      api.request(`${conversation(id)}/members/${pathSegment(userId)}`, { method: "DELETE" }),
    setMemberRole: async (id, userId, role) =>
      api.request(`${conversation(id)}/members/${pathSegment(userId)}/role`, {
        method: "POST",
        body: { role },
      }),
    updateConversation: async (id, body) => api.request(conversation(id), { method: "POST", body }),
    leave: async (id) => api.request(`${conversation(id)}/members/me`, { method: "DELETE" }),
    removeConversation: async (id) => api.request(conversation(id), { method: "DELETE" }),
    discover: ({ communityId, q } = {}) => api.request(withQuery("/chat/discover", { communityId, q })),
    subscribe: async (id) => api.request(`${conversation(id)}/subscribe`, { method: "POST" }),
  };
}
