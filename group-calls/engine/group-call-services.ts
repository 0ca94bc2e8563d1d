import type { GroupCallsApi } from "../group-calls-api";
import type { GroupPeerLink, GroupPeerLinkHandlers } from "../group-peer-link";

import type { CallMarkStore } from "@/calls/call-mark";
import type { IceServer, IceServersReply } from "@/calls/call-records";
import type { describeMediaError } from "@/calls/connection/call-media";
import type * as appState from "@/platform/app-state";
import type * as nativeCalls from "@/platform/calls-native";
import type * as inCallAudio from "@/platform/in-call-audio";
import type * as webrtc from "@/platform/webrtc";
import type { CallMediaStream } from "@/platform/webrtc-types";
import type * as audioArbiter from "@/shell/audio/audio-arbiter";
import type { HoldableChatStream } from "@/shell/stream/chat-stream-context";

/** What the phone does for a group call outside the app. */
export type GroupCallPhone = Pick<
  typeof nativeCalls,
  | "startGroupCallKeepAlive"
  | "stopGroupCallKeepAlive"
  | "subscribeToGroupCallTicks"
  | "subscribeToNetworkTransportChanges"
  | "subscribeToPipModeChanges"
  | "setPipEligible"
> &
  Pick<typeof inCallAudio, "startInCallAudio" | "stopInCallAudio"> &
  Pick<typeof audioArbiter, "announceAudioStart"> &
  Pick<typeof appState, "currentAppPhase" | "onAppPhaseChange">;

/** Microphone, camera and screen. Each capture fails where the member allows none. */
export type GroupCallMedia = Pick<typeof webrtc, "captureScreen" | "releaseStream" | "turnCamera"> & {
  captureMicrophone(): Promise<CallMediaStream>;
  captureCamera(): Promise<CallMediaStream>;
};

export type PeerConnectionLink = Pick<
  GroupPeerLink,
  | "initiator"
  | "makeOffer"
  | "restartIce"
  | "handleSignal"
  | "setVideoTrack"
  | "applyVideoEncoding"
  | "audioLevel"
  | "ownAudioLevel"
  | "videoDiagnostics"
  | "close"
>;

export type GroupCallServices = {
  platform: Parameters<typeof describeMediaError>[1];
  screenSupported: boolean;
  phone: GroupCallPhone;
  media: GroupCallMedia;
  stream: HoldableChatStream;
  mark: CallMarkStore;
  createLink(
    userId: string,
    servers: readonly IceServer[],
    initiator: boolean,
    microphone: CallMediaStream,
    handlers: GroupPeerLinkHandlers,
  ): PeerConnectionLink;
  openCallScreen(callId: string): void;
};

/** Whose calls these are. */
export type GroupCallMember = {
  selfId: string;
  server: GroupCallsApi;
  iceServers(): Promise<IceServersReply>;
};
