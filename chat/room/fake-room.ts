import { createChatApi } from "../chat-api";
import type { ChatConversationDetail, ChatMessage, UserRef } from "../records";
import { createChatRoom } from "./chat-room";

import type { ApiClient } from "@/shell/api/api-client";
import { addListener } from "@/shell/listeners";
import { createStore } from "@/shell/store";
import type { ChatStreamEvent } from "@/shell/stream/chat-stream-context";

/** For tests: the real room over a portal that answers when it is told to. */

export const ANNA: UserRef = { id: "anna", name: "Анна", avatarUrl: null };
export const IVAN: UserRef = { id: "ivan", name: "Иван", avatarUrl: null };

export function messageAt(minute: number, fields: Partial<ChatMessage> = {}): ChatMessage {
  return {
    id: `m${minute}`,
    conversationId: "c1",
    author: IVAN,
    body: `текст ${minute}`,
    replyTo: null,
    attachments: [],
    reactions: [],
    createdAt: new Date(Date.UTC(2024, 2, 1, 10, minute)).toISOString(),
    readByOthers: false,
    ...fields,
  };
}

export function detailOf(
  messages: ChatMessage[],
  fields: Partial<ChatConversationDetail> = {},
): ChatConversationDetail {
  return {
    id: "c1",
    kind: "direct",
    title: "Иван",
    visibility: "private",
    avatarUrl: null,
    companion: { ...IVAN, lastSeenAt: null },
    membersCount: 2,
    members: [],
    myRole: "member",
    canWrite: true,
    muted: false,
    pinned: false,
    unreadCount: 0,
    messages,
    hasMore: false,
    ...fields,
  };
}

type WaitingRequest = {
  request: string;
  body: unknown;
  answer: (reply: unknown) => Promise<void>;
  fail: () => Promise<void>;
};

const settle = async () => {
  for (let turn = 0; turn < 10; turn++) await Promise.resolve();
};

export function openFakeRoom(conversationId = "c1") {
  const waiting: WaitingRequest[] = [];
  const client: ApiClient = {
    request: <T>(path: string, { method = "GET", body }: { method?: string; body?: unknown } = {}) =>
      new Promise<T>((resolve, reject) => {
        waiting.push({
          request: `${method} ${path}`,
          body,
          answer: (reply) => {
            resolve(reply as T);
            return settle();
          },
          fail: () => {
            reject(new Error("Отказано"));
            return settle();
          },
        });
      }),
  };
  const listeners = new Set<(event: ChatStreamEvent) => void>();
  const resyncs = new Set<() => void>();
  const firstOpens = new Set<() => void>();
  const api = createChatApi(client);
  const viewer = createStore<UserRef | null>(ANNA);
  const room = createChatRoom({
    conversationId,
    api,
    viewer,
    stream: {
      subscribe: (listener) => addListener(listeners, listener),
      onResync: (listener) => addListener(resyncs, listener),
      onFirstOpen: (listener) => addListener(firstOpens, listener),
    },
  });
  return {
    api,
    room,
    viewer,
    /** The oldest request of that kind that still waits for its answer. */
    take(request: string): WaitingRequest {
      const index = waiting.findIndex((one) => one.request === request);
      const [found] = index === -1 ? [] : waiting.splice(index, 1);
      if (!found) throw new Error(`No ${request} among ${waiting.map((one) => one.request).join(", ")}`);
      return found;
    },
    count: (request: string) => waiting.filter((one) => one.request === request).length,
    emit: (event: ChatStreamEvent) => listeners.forEach((listener) => listener(event)),
    resync: () => resyncs.forEach((listener) => listener()),
    openStream: () => firstOpens.forEach((listener) => listener()),
    shown: () =>
      room.messages
        .get()
        .map(({ id, body }) => (id.startsWith("pending:") ? `(${body})` : id))
        .join(" "),
  };
}

export type FakeRoom = ReturnType<typeof openFakeRoom>;
