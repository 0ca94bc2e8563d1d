import { createChatApi } from "../chat-api";
import { ANNA, conversationOf, IVAN } from "../fake-records";
import type { ChatConversationDetail, ChatMessage, UserRef } from "../records";
import { createChatRoom } from "./chat-room";

import type { ApiClient } from "@/shell/api/api-client";
import { addListener } from "@/shell/listeners";
import { createStore } from "@/shell/store";
import type { ChatStreamEvent } from "@/shell/stream/chat-stream-context";

/** For tests: the real room over a portal that answers when it is told to. */

export function detailOf(
  messages: ChatMessage[],
  fields: Partial<ChatConversationDetail> = {},
): ChatConversationDetail {
  return {
    ...conversationOf({ companion: { ...IVAN, lastSeenAt: null } }),
    members: [],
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
