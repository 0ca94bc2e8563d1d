/*
 * Turns the member's call actions into HTTP requests through the shared `ApiClient`. Requests
 * whose answer is used pass a schema as `reply`; accept, decline, end and signal pass none, and
 * their results stay `unknown`. It keeps no state of its own, so the order of calls and the
 * retries are up to the caller.
 */
import * as v from "valibot";

import {
  chatCallSchema,
  iceServersReplySchema,
  pastCallSchema,
  relayedSignalSchema,
  type CallSignal,
  type ChatCall,
  type ChatCallKind,
  type IceServersReply,
  type PastCall,
  type RelayedSignal,
} from "./call-records";

import type { ApiClient } from "@/shell/api/api-client";
import { rows, shownRows } from "@/shell/api/schema";
import { pathSegment } from "@/shell/path-segment";

/**
 * Both fields are optional: a call may be ended without giving a reason or knowing the route.
 */
export type CallEndBody = {
  reason?: "hangup" | "network";
  /** Whether sound and picture went through a relay, where that is known. */
  relayed?: boolean;
};

export type ChatCallsApi = {
  iceServers(): Promise<IceServersReply>;
  history(): Promise<PastCall[]>;
  /** The member's call under way, on whichever device. */
  active(): Promise<{ call: ChatCall | null }>;
  start(conversationId: string, kind: ChatCallKind): Promise<ChatCall>;
  accept(id: string): Promise<unknown>;
  decline(id: string): Promise<unknown>;
  end(id: string, body?: CallEndBody): Promise<unknown>;
  /** `clientSignalId` stays the same on every retry of a signal. */
  signal(id: string, signal: CallSignal, clientSignalId: string): Promise<unknown>;
  /** The other party's signals after that `seq`, rising. */
  signals(id: string, after: number): Promise<{ signals: RelayedSignal[] }>;
};

/**
 * The id goes through `pathSegment` before it becomes part of a path; build new call routes on
 * this helper too.
 */
const callPath = (id: string) => `/chat/calls/${pathSegment(id)}`;

export function createChatCallsApi(api: ApiClient): ChatCallsApi {
  return {
    iceServers: () => api.request("/chat/calls/ice-servers", { reply: iceServersReplySchema }),
    history: () => api.request("/chat/calls/history", { reply: shownRows(pastCallSchema) }),
    // With `nullish` a reply whose `call` is null or left out gives `{ call: null }`, so callers
    // have one empty case to handle.
    active: () =>
      api.request("/chat/calls/active", { reply: v.object({ call: v.nullish(chatCallSchema, null) }) }),
    start: (conversationId, kind) =>
      api.request("/chat/calls", { method: "POST", body: { conversationId, kind }, reply: chatCallSchema }),
    // `async` matters in the methods that build a path: should `callPath` throw, the caller gets a
    // rejected promise instead of an exception at the call.
    accept: async (id) => api.request(`${callPath(id)}/accept`, { method: "POST" }),
    decline: async (id) => api.request(`${callPath(id)}/decline`, { method: "POST" }),
    // Without a body an empty object is sent, not nothing.
    end: async (id, body = {}) => api.request(`${callPath(id)}/end`, { method: "POST", body }),
    signal: async (id, signal, clientSignalId) =>
      api.request(`${callPath(id)}/signal`, { method: "POST", body: { signal, clientSignalId } }),
    // `after` is the last `seq` already handled, not the next one wanted.
    signals: async (id, after) =>
      api.request(`${callPath(id)}/signals?after=${after}`, {
        reply: v.object({ signals: rows(relayedSignalSchema) }),
      }),
  };
}
