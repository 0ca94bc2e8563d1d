import type { CallMarkStore } from "../call-mark";
import type { IceServer } from "../call-records";
import type { CallPlatform } from "../call-rules";
import type { CallRole } from "../call-state";
import type { ChatCallsApi } from "../calls-api";
import type { CallSession, CallSessionHandlers } from "../connection/call-session";
import type * as backgroundActions from "../outside-app/background-call-actions";
import type * as nativeConnections from "../outside-app/native-connections";
import type * as incomingPush from "../outside-app/ringing";
import type * as ringtone from "../ringtone";

import type * as appState from "@/platform/app-state";
import type * as nativeCalls from "@/platform/calls-native";
import type * as inCallAudio from "@/platform/in-call-audio";
import type * as remoteSound from "@/platform/remote-sound";
import type * as audioArbiter from "@/shell/audio/audio-arbiter";
import type { HoldableChatStream } from "@/shell/stream/chat-stream-context";

/** The phone around the app: what it shows of calls by itself, and what is heard. */
export type CallPhone = Pick<
  typeof nativeCalls,
  | "clearNativeCall"
  | "placeOutgoingCall"
  | "startOngoingCall"
  | "getCallConflictState"
  | "consumeLaunchCall"
  | "subscribeToNativeCallEvents"
  | "subscribeToNetworkTransportChanges"
  | "subscribeToPipModeChanges"
> &
  Pick<typeof nativeConnections, "reconcileNativeConnections" | "isRingingOutsideApp"> &
  Pick<typeof incomingPush, "showIncomingCallFromStream" | "onCallNewsByPush"> &
  Pick<typeof backgroundActions, "declineCallInBackground" | "hangupCallInBackground"> &
  Pick<typeof inCallAudio, "startInCallAudio" | "stopInCallAudio"> &
  Pick<typeof remoteSound, "playRemoteSound"> &
  Pick<typeof ringtone, "startRingtone"> &
  Pick<typeof audioArbiter, "announceAudioStart"> &
  Pick<typeof appState, "currentAppPhase" | "onAppPhaseChange">;

/**
 * Leaves out localStream, so engine code can't reach for the member's own stream through a
 * connection. A full CallSession still fits, as it merely has one member more.
 */
export type CallConnection = Omit<CallSession, "localStream">;

/**
 * Handed to the engine as a whole, which reads it as core.services. createSession takes the
 * handlers along with the servers and the role, so a new connection has someone to report to from
 * the start.
 */
export type CallServices = {
  platform: CallPlatform;
  phone: CallPhone;
  stream: HoldableChatStream;
  mark: CallMarkStore;
  createSession(servers: readonly IceServer[], role: CallRole, handlers: CallSessionHandlers): CallConnection;
  openCallScreen(callId: string): void;
};

/** Whose calls these are. */
export type CallMember = { selfId: string; server: ChatCallsApi };
