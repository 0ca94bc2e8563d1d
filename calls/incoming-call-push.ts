import { declineCallInBackground } from "./background-call-actions";
import { shouldDeclineAsBusy } from "./busy-rule";
import { callLifecycleTracker } from "./call-lifecycle-tracker";
import { isIncomingCallExpired, type EndedCallPush, type IncomingCallPush } from "./call-push";

import { currentAppPhase } from "@/platform/app-state";
import {
  clearNativeCall,
  getCallConflictState,
  hasSystemCallInterface,
  showIncomingCall,
  type CallEndReason,
} from "@/platform/calls-native";

const END_REASONS: readonly CallEndReason[] = [
  "ended",
  "declined",
  "missed",
  "cancelled",
  "answered_elsewhere",
  "failed",
];

/** Rings in the system's call interface, once per call. While the app is in front it shows the call itself. */
export async function handleIncomingCallPush(push: IncomingCallPush, now = Date.now()): Promise<void> {
  const { callId, callerName, kind, callerAvatarUrl } = push;
  if (isIncomingCallExpired(push, now) || currentAppPhase() === "active" || !hasSystemCallInterface()) return;
  if (callLifecycleTracker.handleIncoming(callId, now) === "duplicate") return;
  const conflict = getCallConflictState(callId);
  if (shouldDeclineAsBusy(conflict)) {
    console.warn("[calls] decline as busy", { callId, ...conflict });
    // The process may be stopped as soon as the push counts as handled.
    await declineCallInBackground(callId);
    return;
  }
  await showIncomingCall({ callId, callerName, kind, avatarUrl: callerAvatarUrl });
}

export async function handleCallEndedPush(push: EndedCallPush, now = Date.now()): Promise<void> {
  if (callLifecycleTracker.handleEnded(push.callId, now) === "duplicate") return;
  await clearNativeCall(push.callId, END_REASONS.find((reason) => reason === push.reason) ?? "ended");
}
