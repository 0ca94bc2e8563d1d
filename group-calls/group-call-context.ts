import { createContext, use } from "react";

import type { GroupCall } from "./group-call-records";
import type { GroupCallState } from "./group-call-state";

import type { CallMediaStream } from "@/platform/webrtc-types";

/** The group call that the member is in, and the live calls of conversations. */
export type GroupCallsView = {
  state: GroupCallState;
  /** Empty while the member's own record has not come yet. */
  selfId: string;
  /** The member wants the camera on. */
  cameraOn: boolean;
  sendingVideo: boolean;
  localVideoStream: CallMediaStream | null;
  screenSupported: boolean;
  screenOn: boolean;
  localScreenStream: CallMediaStream | null;
  /** By member. */
  remoteStreams: Readonly<Record<string, CallMediaStream>>;
  /** Members who said that they send no picture now. */
  remoteVideoOff: Readonly<Record<string, boolean>>;
  pipActive: boolean;
  /** The call's own screen is open. */
  screenVisible: boolean;
  /** By conversation. */
  liveCalls: Readonly<Record<string, GroupCall>>;
};

/** None of them fails: a refusal shows in the state. */
export type GroupCallsOperations = {
  callInConversation(conversationId: string): GroupCall | null;
  /** Asks the server for that conversation's live call. */
  watchConversation(conversationId: string): void;
  startOrJoin(conversationId: string): Promise<void>;
  join(callId: string): Promise<void>;
  leave(): Promise<void>;
  toggleMute(): void;
  toggleCamera(): Promise<void>;
  switchCamera(): void;
  toggleScreenShare(): Promise<void>;
  clearActionError(): void;
  reportScreenMounted(shown: boolean): void;
  /** Closes what an ended call still shows. */
  dismiss(): void;
  videoDiagnostics(): Promise<string>;
};

export type GroupCallsValue = GroupCallsView & GroupCallsOperations;

export const GroupCallsContext = createContext<GroupCallsValue | null>(null);

/** The member's group call; null where no engine of group calls runs. */
export function useGroupCalls(): GroupCallsValue | null {
  return use(GroupCallsContext);
}
