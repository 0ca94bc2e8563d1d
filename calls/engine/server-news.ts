/*
 * Turns the server's word on a call into changes of the call state and of the ringing outside the
 * app. News comes in through `onEvent` or by a direct call to the same handlers, which compare it
 * with the call held here and then dispatch it, pass it to the native side or drop it. Calls
 * marked as over in `ending` stay over, whatever order the news arrives in.
 */
import type { CallEvent, ChatCall } from "../call-records";
import { routeRingingEvent } from "../call-rules";
import { companionOf, isUnderWay } from "../call-state";
import type { CallCore } from "./call-core";
import type { CallEnding } from "./end-call";

import type { CallEndReason } from "@/platform/calls-native";

/** What the server tells of calls, by the event stream or when it is asked. */
export type ServerNews = {
  ringing(call: ChatCall): void;
  accepted(call: ChatCall): void;
  ended(call: ChatCall): void;
  onEvent(event: CallEvent): void;
  /** The member placed that call from another device. */
  isPlacedElsewhere(callId: string): boolean;
};

const KEPT_REASONS: readonly CallEndReason[] = ["declined", "missed", "cancelled", "failed"];

/**
 * "missed" stays "missed", while null or a status outside the list, such as "accepted", becomes
 * "ended".
 */
export function nativeEndReason(status: string | null): CallEndReason {
  return KEPT_REASONS.find((reason) => reason === status) ?? "ended";
}

/** Lets a call that rings for the member ring outside the app. */
export function ringOutsideApp(core: CallCore, call: ChatCall): void {
  const { id: callId, kind } = call;
  const { name, avatarUrl } = companionOf(call, core.view.get().selfId);
  core.services.phone
    .showIncomingCallFromStream({ callId, callerName: name, kind, avatarUrl })
    .catch((error: unknown) => console.warn("[calls]", error));
}

export function createServerNews(core: CallCore, ending: CallEnding): ServerNews {
  const { platform, phone } = core.services;

  const clearNative = (callId: string, reason: CallEndReason) =>
    void phone.clearNativeCall(callId, reason).catch((error: unknown) => console.warn("[calls]", error));

  const pass = (type: "call.ringing" | "call.accepted" | "call.ended", call: ChatCall) =>
    core.dispatch({ type: "stream", event: { type, call }, selfId: core.view.get().selfId });

  const placedElsewhere = new Set<string>();
  // While a start is under way here, the stream may tell of its call before the reply brings the
  // id, so `startedHere` keeps that call out of the set. Placing a call relies on this when a
  // reply is lost: a call in the set is not taken for its own.
  function noteOrigin({ id, caller }: ChatCall): void {
    const { state, selfId } = core.view.get();
    if (caller.id === selfId && state.call?.id !== id && !state.startedHere) placedElsewhere.add(id);
  }

  const news: ServerNews = {
    isPlacedElsewhere: (callId) => placedElsewhere.has(callId),
    ringing(call) {
      if (ending.isOver(call.id)) return;
      noteOrigin(call);
      const { state, selfId } = core.view.get();
      // An ended call that is still on show counts as idle, so it doesn't stand in the way of the
      // next one.
      const phase = isUnderWay(state.phase) ? state.phase : "idle";
      const isCallee = call.callee.id === selfId;
      // Worked out before `pass`, because the dispatch may change the phase that the route depends
      // on.
      const route = routeRingingEvent({ platform, appState: core.appPhase(), phase, isCallee });
      pass("call.ringing", call);
      if (route.showNative) ringOutsideApp(core, call);
    },
    accepted(call) {
      noteOrigin(call);
      const { state } = core.view.get();
      const isHeld = state.call?.id === call.id && isUnderWay(state.phase);
      // An answer given here leaves "incoming" before the server hears of it.
      if (isHeld && state.phase !== "incoming") return pass("call.accepted", call);
      // News of a call that neither is held nor rings here changes nothing. What gets past this
      // line was ringing here and has been answered on another device.
      if (!isHeld && !phone.isRingingOutsideApp(call.id)) return;
      ending.markOver(call.id);
      if (isHeld) core.dispatch({ type: "reset" });
      else clearNative(call.id, "answered_elsewhere");
    },
    ended(call) {
      // Marked even when nothing of the call is held here, so that a ringing event that comes late
      // is dropped.
      ending.markOver(call.id);
      if (core.view.get().state.call?.id === call.id) pass("call.ended", call);
      else clearNative(call.id, nativeEndReason(call.status));
    },
    onEvent(event) {
      switch (event.type) {
        case "call.signal":
          // Signals of any other call are dropped, as they would disturb the connection of the
          // current one.
          if (event.callId === core.view.get().state.call?.id) core.line()?.receive(event);
          return;
        case "call.ringing":
          return news.ringing(event.call);
        case "call.accepted":
          return news.accepted(event.call);
        case "call.ended":
          return news.ended(event.call);
      }
    },
  };
  return news;
}
