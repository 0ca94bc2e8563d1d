import type { GroupCallsView } from "../group-call-context";
import {
  IDLE_GROUP_CALL_STATE,
  reduceGroupCall,
  type GroupCallAction,
  type GroupCallState,
} from "../group-call-state";
import { outgoingVideo, type OutgoingVideo } from "../group-call-view";
import type { GroupCallMember, GroupCallServices } from "./group-call-services";
import type { GroupCallStay } from "./group-stay";

import { createEngineCore, type EngineCore } from "@/calls/engine/engine-core";
import type { AppPhase } from "@/platform/app-state";

/** What all parts of the group call engine work on. */
export type GroupCallCore = EngineCore<GroupCallsView, GroupCallAction, GroupCallMember> & {
  readonly services: GroupCallServices;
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

function outgoing(view: GroupCallsView, appPhase: AppPhase): OutgoingVideo {
  const { state, cameraOn, screenOn, pipActive } = view;
  return outgoingVideo(
    state.phase,
    cameraOn,
    screenOn,
    appPhase === "other" ? "inactive" : appPhase,
    pipActive,
  );
}

export function createGroupCallCore(services: GroupCallServices): GroupCallCore {
  let stay: GroupCallStay | null = null;
  const core = createEngineCore<GroupCallState, GroupCallsView, GroupCallAction, GroupCallMember>({
    initial: {
      ...NOTHING_SHOWN,
      state: IDLE_GROUP_CALL_STATE,
      selfId: "",
      sendingVideo: false,
      screenSupported: services.screenSupported,
      pipActive: false,
      screenVisible: false,
      liveCalls: {},
    },
    reduce: reduceGroupCall,
    complete: (view, appPhase) => ({ ...view, sendingVideo: outgoing(view, appPhase) !== null }),
    appPhase: services.phone.currentAppPhase(),
  });
  return {
    ...core,
    services,
    outgoingVideo: () => outgoing(core.view.get(), core.appPhase()),
    stay: () => stay,
    setStay(next) {
      if (stay === next) return;
      stay?.end();
      stay = next;
      core.change(NOTHING_SHOWN);
    },
  };
}
