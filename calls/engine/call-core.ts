import type { ChatCallsView } from "../call-context";
import { shouldSendVideo } from "../call-rules";
import { IDLE_STATE, reduceCall, type ChatCallAction, type ChatCallState } from "../call-state";
import { DEFAULT_REMOTE_MEDIA } from "../connection/signalling";
import type { CallLine } from "./call-line";
import type { CallMember, CallServices } from "./call-services";
import { createEngineCore, type EngineCore } from "./engine-core";

/** What all parts of the call engine work on. */
export type CallCore = EngineCore<ChatCallsView, ChatCallAction, CallMember> & {
  readonly services: CallServices;
  /** The connection of the present call, from the first press on. */
  line(): CallLine | null;
  /** Closes the one before. */
  setLine(line: CallLine | null): void;
};

const NO_MEDIA = {
  localStream: null,
  remoteStream: null,
  relayed: null,
  remoteVideoOn: DEFAULT_REMOTE_MEDIA.video,
  cameraFacing: "user",
} as const;
const NO_CALL: ChatCallsView = {
  ...NO_MEDIA,
  state: IDLE_STATE,
  selfId: "",
  sendingVideo: false,
  pipActive: false,
  screenVisible: false,
};

export function createCallCore(services: CallServices): CallCore {
  let line: CallLine | null = null;
  const core = createEngineCore<ChatCallState, ChatCallsView, ChatCallAction, CallMember>({
    initial: NO_CALL,
    reduce: reduceCall,
    complete(view, appState) {
      const { state, pipActive } = view;
      const { call, phase, cameraOff } = state;
      const sendingVideo =
        call !== null && shouldSendVideo({ kind: call.kind, phase, cameraOff, appState, pipActive });
      return { ...view, sendingVideo };
    },
    appPhase: services.phone.currentAppPhase(),
  });
  return {
    ...core,
    services,
    line: () => line,
    setLine(next) {
      if (line === next) return;
      line?.close();
      line = next;
      core.change(NO_MEDIA);
    },
  };
}
