import { callFailureText, DEVICE_BUSY_TEXT } from "../call-failures";
import type { ChatCall, ChatCallKind } from "../call-records";
import { shouldDeclineAsBusy } from "../outside-app/busy-rule";
import type { CallCore } from "./call-core";
import { takeCallLine } from "./call-line";
import type { CallMember } from "./call-services";
import type { CallEnding } from "./end-call";
import type { ServerNews } from "./server-news";

import { NETWORK_ERROR_TEXT } from "@/shell/api/error-text";
import { isRefusal } from "@/shell/api/refusal";

/** A former call's end that takes longer will hardly arrive any more. */
const FORMER_LIMIT_MS = 3000;

export type CallPlacing = {
  start(conversationId: string, kind: ChatCallKind): Promise<void>;
  /** Gives up a start that has not led to a call yet. Done when the server knows of no call either. */
  cancel(): Promise<void>;
};

export function createCallPlacing(core: CallCore, ending: CallEnding, news: ServerNews): CallPlacing {
  let underWay: Promise<void> | null = null;

  async function place(member: CallMember, conversationId: string, kind: ChatCallKind): Promise<void> {
    core.dispatch({ type: "outgoing-starting" });
    const line = takeCallLine(core, ending, member, { role: "caller" });
    try {
      if (!(await line.open(kind))) return;
      await line.pauses.within(FORMER_LIMIT_MS, ending.deliver()).catch(() => undefined);
      if (line.isClosed) return;
      const call = await createCall(member, conversationId, kind);
      if (line.isClosed) return await ending.abandon(call.id);
      // The event stream may have told of the call before, and of the answer as well.
      if (core.view.get().state.call?.id !== call.id) core.dispatch({ type: "outgoing-started", call });
    } catch (error) {
      // What became of an abandoned start is no news for whatever the member does now.
      if (line.isClosed) return;
      if (core.view.get().state.call) {
        // The event stream has told of a call. Unless this start was refused, it is the one: only its reply is missing.
        if (!isRefusal(error)) return;
        // The member is calling from another device.
        core.dispatch({ type: "reset" });
      }
      core.dispatch({ type: "failed", error: callFailureText(error) });
    }
  }

  /** A request without a reply may have made the other phone ring, or never have left this one. */
  async function createCall(
    { server, selfId }: CallMember,
    conversationId: string,
    kind: ChatCallKind,
  ): Promise<ChatCall> {
    try {
      return await server.start(conversationId, kind);
    } catch (error) {
      if (isRefusal(error)) throw error;
      const active = await server.active().catch(() => null);
      if (!active) throw error;
      const { call } = active;
      const isOurs = call?.conversationId === conversationId && call.caller.id === selfId;
      return isOurs && !news.isPlacedElsewhere(call.id) ? call : await server.start(conversationId, kind);
    }
  }

  return {
    async start(conversationId, kind) {
      const { phase, startedHere } = core.view.get().state;
      // A start takes a moment before the phase tells of it, and people press twice.
      if (phase !== "idle" || startedHere) return;
      const member = core.member();
      if (!member) return core.dispatch({ type: "failed", error: NETWORK_ERROR_TEXT });
      if (shouldDeclineAsBusy(core.services.phone.getCallConflictState(null))) {
        return core.dispatch({ type: "failed", error: DEVICE_BUSY_TEXT });
      }
      const placing = place(member, conversationId, kind).finally(() => {
        if (underWay === placing) underWay = null;
      });
      underWay = placing;
      await placing;
    },
    async cancel() {
      const { phase, startedHere } = core.view.get().state;
      if (phase === "idle" && startedHere) core.dispatch({ type: "reset" });
      await underWay;
    },
  };
}
