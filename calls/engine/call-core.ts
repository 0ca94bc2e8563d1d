import type { ChatCallsView } from "../call-context";
import { shouldSendVideo } from "../call-rules";
import { IDLE_STATE, reduceCall, type ChatCallAction } from "../call-state";
import { createReactiveView, type ReactiveView } from "../reactive-view";
import { DEFAULT_REMOTE_MEDIA } from "../signalling";
import type { CallLine } from "./call-line";
import type { CallMember, CallServices } from "./call-services";

import type { AppPhase } from "@/platform/app-state";
import type { ReadableStore } from "@/shell/store";

/** What all parts of the call engine work on. */
export type CallCore = Pick<ReactiveView<ChatCallsView>, "react" | "refresh"> & {
  readonly services: CallServices;
  readonly view: ReadableStore<ChatCallsView>;
  dispatch(action: ChatCallAction): void;
  change(part: Partial<Omit<ChatCallsView, "state" | "sendingVideo">>): void;
  /** Null for guests, and until the member's own record has come. */
  member(): CallMember | null;
  setMember(member: CallMember | null): void;
  appPhase(): AppPhase;
  setAppPhase(phase: AppPhase): void;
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
  let member: CallMember | null = null;
  let appPhase = services.phone.currentAppPhase();
  let line: CallLine | null = null;

  const view = createReactiveView(NO_CALL, (next) => {
    const { state, pipActive } = next;
    const { call, phase, cameraOff } = state;
    const sendingVideo =
      call !== null && shouldSendVideo({ kind: call.kind, phase, cameraOff, appState: appPhase, pipActive });
    return { ...next, sendingVideo };
  });
  const { change, react, refresh } = view;

  return {
    services,
    view,
    dispatch(action) {
      const { state } = view.get();
      const next = reduceCall(state, action);
      if (next !== state) change({ state: next });
    },
    change,
    member: () => member,
    setMember(next) {
      member = next;
      change({ selfId: next?.selfId ?? "" });
    },
    appPhase: () => appPhase,
    setAppPhase(phase) {
      appPhase = phase;
      change({});
    },
    line: () => line,
    setLine(next) {
      if (line === next) return;
      line?.close();
      line = next;
      change(NO_MEDIA);
    },
    react,
    refresh,
  };
}
