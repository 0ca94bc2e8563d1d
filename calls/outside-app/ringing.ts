import { declineCallInBackground } from "./background-call-actions";
import { shouldDeclineAsBusy } from "./busy-rule";
import { callLifecycleTracker } from "./call-lifecycle-tracker";
import { isIncomingCallExpired, type EndedCallPush, type IncomingCallPush } from "./call-push";
import { isAnsweredHere } from "./native-connections";

import { currentAppPhase, type AppPhase } from "@/platform/app-state";
import {
  clearNativeCall,
  getCallConflictState,
  hasSystemCallInterface,
  showIncomingCall,
  type CallEndReason,
  type IncomingNativeCall,
} from "@/platform/calls-native";
import { addListener } from "@/shell/listeners";
import { tokenAuthority } from "@/shell/session/token-authority";

/** Where a call rings: outside the app, inside it, or not once more. */
export type IncomingCallPresentation = {
  showNative: boolean;
  showInAppUi: boolean;
  playInAppRingtone: boolean;
};

export function decideIncomingCallPresentation({
  appState,
  nativeShownFor,
}: {
  appState: AppPhase;
  nativeShownFor: boolean;
}): IncomingCallPresentation {
  const inFront = appState === "active";
  return {
    showNative: !inFront && !nativeShownFor,
    showInAppUi: inFront && !nativeShownFor,
    playInAppRingtone: inFront && !nativeShownFor,
  };
}

/** Rings outside the app, once per call, unless the app is in front: then it shows the call itself. */
async function presentIncomingCall(call: IncomingNativeCall): Promise<IncomingCallPresentation> {
  const { callId } = call;
  const decision = decideIncomingCallPresentation({
    appState: currentAppPhase(),
    nativeShownFor: callLifecycleTracker.isRinging(callId),
  });
  const notShown = { ...decision, showNative: false };
  if (!decision.showNative || !hasSystemCallInterface()) return notShown;
  // Marked before the first wait: push and stream may tell of the call at the same moment.
  if (callLifecycleTracker.handleIncoming(callId) === "duplicate") return notShown;

  const signedIn = (await tokenAuthority.getAccessToken()) !== null;
  if (!signedIn || !callLifecycleTracker.isRinging(callId)) return notShown;
  const conflict = getCallConflictState(callId);
  if (shouldDeclineAsBusy(conflict)) {
    console.warn("[calls] decline as busy", { callId, ...conflict });
    // The process may be stopped as soon as the push counts as handled.
    await declineCallInBackground(callId);
    return notShown;
  }
  await showIncomingCall(call);
  return decision;
}

const newsListeners = new Set<() => unknown>();

/**
 * Tells that a call has begun or ended, which the event stream may have missed. The phone lets the app run on until
 * what the listener returns is done.
 */
export function onCallNewsByPush(listener: () => unknown): () => void {
  return addListener(newsListeners, listener);
}

async function tellOfNews(): Promise<void> {
  await Promise.all([...newsListeners].map((listener) => listener()));
}

export async function handleIncomingCallPush(push: IncomingCallPush, now = Date.now()): Promise<void> {
  if (isIncomingCallExpired(push, now)) return;
  const { callId, callerName, kind, callerAvatarUrl } = push;
  const call = { callId, callerName, kind, avatarUrl: callerAvatarUrl };
  const { showInAppUi } = await presentIncomingCall(call);
  if (showInAppUi) await tellOfNews();
}

/** For a call that the event stream told of, and for one that rings in an app being put away. */
export function showIncomingCallFromStream(call: IncomingNativeCall): Promise<IncomingCallPresentation> {
  return presentIncomingCall(call);
}

const END_REASONS: readonly CallEndReason[] = [
  "ended",
  "declined",
  "missed",
  "cancelled",
  "answered_elsewhere",
  "failed",
];

export async function handleCallEndedPush(push: EndedCallPush): Promise<void> {
  const { callId } = push;
  // Every phone of the member hears of an answer, also the one that gave it.
  if (push.reason === "answered_elsewhere" && isAnsweredHere(callId)) return;
  if (callLifecycleTracker.handleEnded(callId) === "duplicate") return;
  const told = tellOfNews();
  await clearNativeCall(callId, END_REASONS.find((reason) => reason === push.reason) ?? "ended");
  await told;
}
