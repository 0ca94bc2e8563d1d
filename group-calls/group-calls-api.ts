import * as v from "valibot";

import { groupCallSchema, groupSignalSchema, type GroupCall, type GroupSignal } from "./group-call-records";

import type { CallSignal } from "@/calls/call-records";
import type { ApiClient } from "@/shell/api/api-client";
import { rows } from "@/shell/api/schema";
import { pathSegment } from "@/shell/path-segment";
import { withQuery } from "@/shell/url";

/** Stopping hands the place back to the camera, if that is wanted. */
export type ScreenState = { screen: true } | { screen: false; video: boolean };

export type GroupCallsApi = {
  /** The live call of that conversation; without one, the call that the member is in. */
  active(conversationId?: string): Promise<{ call: GroupCall | null }>;
  /** Joins the conversation's live call if there is one. */
  start(conversationId: string): Promise<GroupCall>;
  join(id: string): Promise<GroupCall>;
  leave(id: string): Promise<unknown>;
  heartbeat(id: string): Promise<GroupCall>;
  setMuted(id: string, muted: boolean): Promise<unknown>;
  setVideo(id: string, video: boolean): Promise<unknown>;
  setScreen(id: string, state: ScreenState): Promise<unknown>;
  /** `clientSignalId` stays the same on every retry of a signal. */
  signal(id: string, toUserId: string, signal: CallSignal, clientSignalId: string): Promise<unknown>;
  /** Those addressed to the member after that `seq`, rising. */
  signals(id: string, after: number): Promise<{ signals: GroupSignal[] }>;
};

const callPath = (id: string) => `/chat/group-calls/${pathSegment(id)}`;

export function createGroupCallsApi(api: ApiClient): GroupCallsApi {
  const setState = async (id: string, body: unknown) =>
    api.request(`${callPath(id)}/state`, { method: "POST", body });
  return {
    active: (conversationId) =>
      api.request(withQuery("/chat/group-calls/active", { conversationId }), {
        reply: v.object({ call: v.nullish(groupCallSchema, null) }),
      }),
    start: (conversationId) =>
      api.request("/chat/group-calls", {
        method: "POST",
        body: { conversationId, kind: "audio" },
        reply: groupCallSchema,
      }),
    join: async (id) => api.request(`${callPath(id)}/join`, { method: "POST", reply: groupCallSchema }),
    leave: async (id) => api.request(`${callPath(id)}/leave`, { method: "POST" }),
    heartbeat: async (id) =>
      api.request(`${callPath(id)}/heartbeat`, { method: "POST", reply: groupCallSchema }),
    setMuted: (id, muted) => setState(id, { muted }),
    setVideo: (id, video) => setState(id, { video }),
    setScreen: setState,
    signal: async (id, toUserId, signal, clientSignalId) =>
      api.request(`${callPath(id)}/signal`, { method: "POST", body: { toUserId, signal, clientSignalId } }),
    signals: async (id, after) =>
      api.request(`${callPath(id)}/signals?after=${after}`, {
        reply: v.object({ signals: rows(groupSignalSchema) }),
      }),
  };
}
