import { createContext, use } from "react";

import type { ChatCallKind } from "./call-records";
import type { ChatCallState } from "./call-state";

import type { CallMediaStream, CameraFacing } from "@/platform/webrtc-types";

export type { ChatCallPhase } from "./call-state";
export type { CameraFacing } from "@/platform/webrtc-types";

/** The one-to-one call of this phone. */
export type ChatCallsView = {
  state: ChatCallState;
  /** Empty while the member's own record has not come yet. */
  selfId: string;
  localStream: CallMediaStream | null;
  remoteStream: CallMediaStream | null;
  /** Whether sound and picture go through a relay; null until that is known. */
  relayed: boolean | null;
  remoteVideoOn: boolean;
  sendingVideo: boolean;
  cameraFacing: CameraFacing;
  pipActive: boolean;
  /** The call's own screen is open. */
  screenVisible: boolean;
};

export type ChatCallsOperations = {
  reportCallScreenMounted(shown: boolean): void;
  start(conversationId: string, kind: ChatCallKind): void;
  accept(): void;
  decline(): void;
  /** Ends, cancels or declines, whichever the moment asks for. */
  hangUp(): void;
  toggleMute(): void;
  toggleCamera(): void;
  switchCamera(): void;
  /** Closes what an ended call still shows. */
  dismiss(): void;
};

export type ChatCallsValue = ChatCallsView & ChatCallsOperations;

export const ChatCallsContext = createContext<ChatCallsValue | null>(null);

/** The one-to-one call of this phone; null where no call engine runs. */
export function useChatCalls(): ChatCallsValue | null {
  return use(ChatCallsContext);
}
