import type { GroupCallsView } from "../group-call-context";
import { IDLE_GROUP_CALL_STATE, reduceGroupCall, type GroupCallAction } from "../group-call-state";
import { outgoingVideo, type OutgoingVideo } from "../group-call-view";
import type { GroupCallMember, GroupCallServices } from "./group-call-services";
import type { GroupCallStay } from "./group-stay";

import { createReactiveView, type ReactiveView } from "@/calls/reactive-view";
import type { AppPhase } from "@/platform/app-state";
import type { ReadableStore } from "@/shell/store";

/** What all parts of the group call engine work on. */
export type GroupCallCore = Pick<ReactiveView<GroupCallsView>, "react" | "refresh"> & {
  readonly services: GroupCallServices;
  readonly view: ReadableStore<GroupCallsView>;
  dispatch(action: GroupCallAction): void;
  change(part: Partial<Omit<GroupCallsView, "state" | "sendingVideo">>): void;
  /** Null for guests, and until the member's own record has come. */
  member(): GroupCallMember | null;
  setMember(member: GroupCallMember | null): void;
  appPhase(): AppPhase;
  setAppPhase(phase: AppPhase): void;
  /** Which picture the others are to see now. */
  outgoingVideo(): OutgoingVideo;
  /** The member's stay in the present call, from the first press on. */
  stay(): GroupCallStay | null;
  /** Ends the one before. */
  setStay(stay: GroupCallStay | null): void;
};

const NOTHING_SHOWN = {
  cameraOn: false,
  screenOn: false,
  localVideoStream: null,
  localScreenStream: null,
  remoteStreams: {},
  remoteVideoOff: {},
} as const;

export function createGroupCallCore(services: GroupCallServices): GroupCallCore {
  let member: GroupCallMember | null = null;
  let appPhase = services.phone.currentAppPhase();
  let stay: GroupCallStay | null = null;

  const outgoing = ({ state, cameraOn, screenOn, pipActive }: GroupCallsView) =>
    outgoingVideo(state.phase, cameraOn, screenOn, appPhase === "other" ? "inactive" : appPhase, pipActive);

  const { screenSupported } = services;
  const view = createReactiveView<GroupCallsView>(
    {
      ...NOTHING_SHOWN,
      state: IDLE_GROUP_CALL_STATE,
      selfId: "",
      sendingVideo: false,
      screenSupported,
      pipActive: false,
      screenVisible: false,
      liveCalls: {},
    },
    (next) => ({ ...next, sendingVideo: outgoing(next) !== null }),
  );
  const { change, react, refresh } = view;

  return {
    services,
    view,
    dispatch(action) {
      const { state } = view.get();
      const next = reduceGroupCall(state, action);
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
    outgoingVideo: () => outgoing(view.get()),
    stay: () => stay,
    setStay(next) {
      if (stay === next) return;
      stay?.end();
      stay = next;
      change(NOTHING_SHOWN);
    },
    react,
    refresh,
  };
}
