import { createChatApi } from "../chat-api";
import { ANNA, conversationOf, IVAN } from "../fake-records";
import type { ChatConversationDetail, ChatMessage, UserRef } from "../records";
import { createChatRoom } from "./chat-room";

import { ApiError, type ApiClient } from "@/shell/api/api-client";
import { createFakeStream } from "@/shell/live/fake-stream";
import { createStore } from "@/shell/store";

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
  /** Refused by the server, unless another reason is given. */
  fail: (error?: Error) => Promise<void>;
};

const settle = async () => {
  for (let turn = 0; turn < 20; turn++) await Promise.resolve();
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
          fail: (error = new ApiError(400, "Отказано", undefined)) => {
            reject(error);
            return settle();
          },
        });
      }),
  };
  const stream = createFakeStream();
  const api = createChatApi(client);
  const viewer = createStore<UserRef | null>(ANNA);
  const room = createChatRoom({ conversationId, api, viewer, stream: stream.handle });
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
    emit: stream.emit,
    resync: stream.resync,
    shown: () =>
      room.messages
        .get()
        .map(({ id, body }) => (id.startsWith("pending:") ? `(${body})` : id))
        .join(" "),
  };
}

export type FakeRoom = ReturnType<typeof openFakeRoom>;
