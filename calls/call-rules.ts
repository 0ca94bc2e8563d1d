import type { ChatCall, ChatCallKind } from "./call-records";
import { isTalking, isUnderWay, type ChatCallPhase } from "./call-state";

import type { AppPhase } from "@/platform/app-state";
import type { LaunchCall } from "@/platform/calls-native";
import type { SessionStatus } from "@/shell/session/session-context";

/** How long a call may take to connect before it is looked into. */
export const CONNECTING_TIMEOUT_MS = 20_000;
export const LAUNCH_PREVIEW_CALLER_ID = "native-launch-preview";

/** Calls that the member has taken part in: leaving their screen ends nothing. */
const isLive = (phase: ChatCallPhase) => phase === "outgoing" || isTalking(phase);

export const backMinimizesCall = isLive;

export function shouldShowReturnBanner(phase: ChatCallPhase, screenVisible: boolean): boolean {
  return !screenVisible && isLive(phase);
}

/** The screen opens by itself once per call; an ended one opens it only to tell what became of an answer. */
export function shouldAutoNavigateToCallScreen(
  phase: ChatCallPhase,
  callId: string | null,
  navigatedCallId: string | null,
  answeredHere = false,
): boolean {
  if (callId === null || navigatedCallId === callId) return false;
  return phase === "ended" ? answeredHere : isLive(phase);
}

export function navigatedCallIdAfterPhase(
  phase: ChatCallPhase,
  navigatedCallId: string | null,
): string | null {
  return phase === "idle" || phase === "incoming" ? null : navigatedCallId;
}

export function nextNavigatedCallId(
  shown: boolean,
  callId: string | null,
  navigatedCallId: string | null,
): string | null {
  return shown ? callId : navigatedCallId;
}

/** While this holds the phone's sound belongs to the call. */
export const isAudioSessionLive = isTalking;

/** A phone held to the ear turns its screen off. */
export function shouldEnableProximity(
  phase: ChatCallPhase,
  kind: ChatCallKind,
  enabled: boolean,
  selectedRoute: string | null,
): boolean {
  const isAtTheEar = selectedRoute === null || selectedRoute === "EARPIECE";
  return enabled && isTalking(phase) && kind !== "video" && isAtTheEar;
}

export type CallPlatform = "android" | "web";

/** What becomes of a ringing call when the app is put away. */
export function decideBackgroundIncomingAction(
  platform: CallPlatform | "other",
): "native" | "ignore" | "decline" {
  if (platform === "android") return "native";
  return platform === "web" ? "ignore" : "decline";
}

/** What can be shown of a call that brought the app up, before the server has told of it. */
export function buildLaunchPreviewCall(launchCall: LaunchCall, selfId: string): ChatCall | null {
  const { callId, callerName, kind, avatarUrl } = launchCall;
  if (!callerName || !kind) return null;
  return {
    id: callId,
    conversationId: "",
    kind: kind === "video" ? "video" : "audio",
    status: "ringing",
    caller: { id: LAUNCH_PREVIEW_CALLER_ID, name: callerName, avatarUrl: avatarUrl ?? null },
    callee: { id: selfId, name: "", avatarUrl: null },
    createdAt: new Date().toISOString(),
    answeredAt: null,
    endedAt: null,
  };
}

export type ConnectingTimeout = {
  phase: ChatCallPhase;
  timeoutCallId: string;
  currentCallId: string | null;
  /** The other side was heard of just now. */
  madeProgress: boolean;
  alreadyExtended: boolean;
};

export function decideConnectingTimeout({
  phase,
  timeoutCallId,
  currentCallId,
  madeProgress,
  alreadyExtended,
}: ConnectingTimeout): "ignore" | "extend" | "fail" {
  if (phase !== "connecting" || currentCallId !== timeoutCallId) return "ignore";
  return madeProgress && !alreadyExtended ? "extend" : "fail";
}

/** Where a call rings that the event stream tells of. The state machine hears of it in any case. */
export function routeRingingEvent({
  platform,
  appState,
  phase,
  isCallee,
}: {
  platform: CallPlatform;
  appState: AppPhase;
  phase: ChatCallPhase;
  isCallee: boolean;
}): { showNative: boolean; trackInMachine: true } {
  const showNative = platform === "android" && isCallee && phase === "idle" && appState !== "active";
  return { showNative, trackInMachine: true };
}

/** A camera that nobody sees the member use goes dark: only picture-in-picture films on in the background. */
export function shouldSendVideo({
  kind,
  phase,
  cameraOff,
  appState,
  pipActive,
}: {
  kind: ChatCallKind;
  phase: ChatCallPhase;
  cameraOff: boolean;
  appState: AppPhase;
  pipActive: boolean;
}): boolean {
  return kind === "video" && isTalking(phase) && !cameraOff && (appState !== "background" || pipActive);
}

/** What fills the call's screen. */
export function stageView({
  kind,
  phase,
  hasRemoteStream,
  remoteVideoOn,
}: {
  kind: ChatCallKind;
  phase: ChatCallPhase;
  hasRemoteStream: boolean;
  remoteVideoOn: boolean;
}): "remote-video" | "companion" {
  return kind === "video" && phase === "active" && hasRemoteStream && remoteVideoOn
    ? "remote-video"
    : "companion";
}

/** What the small picture of the member's own camera shows. */
export function localPreviewView({
  kind,
  phase,
  hasLocalStream,
  sendingVideo,
  pipActive,
}: {
  kind: ChatCallKind;
  phase: ChatCallPhase;
  hasLocalStream: boolean;
  sendingVideo: boolean;
  pipActive: boolean;
}): "video" | "placeholder" | "none" {
  if (kind !== "video" || pipActive || !isUnderWay(phase) || !hasLocalStream) return "none";
  return sendingVideo ? "video" : "placeholder";
}

/** An answer given outside the app, waiting until the app knows the call. */
export class PendingCallAnswer {
  private callId: string | null = null;

  request(callId: string): void {
    this.callId = callId;
  }

  /** True once, for the call that waits. */
  consume(callId: string): boolean {
    if (this.callId !== callId) return false;
    this.callId = null;
    return true;
  }

  hasPending(): boolean {
    return this.callId !== null;
  }

  clear(): void {
    this.callId = null;
  }
}

export function shouldEndCallOnSessionChange(
  previousStatus: SessionStatus,
  status: SessionStatus,
  phase: ChatCallPhase,
): boolean {
  return previousStatus === "signed" && status === "guest" && isUnderWay(phase);
}
