import {
  describeScreenShareError,
  SCREEN_CAPTURE_SCALE,
  screenButtonState,
  screenFlagStale,
  screenStopPatch,
} from "../group-call-view";
import type { GroupCallCore } from "./group-call-core";
import type { GroupCallStay } from "./group-stay";

import { ApiError } from "@/shell/api/api-client";

export type ScreenSharing = {
  toggle(): Promise<void>;
  /** Gives back a place that the server still holds for a screen or camera which nobody gets to see any more. */
  clearStaleFlag(stay: GroupCallStay): void;
};

const isServerError = (error: unknown): error is ApiError => error instanceof ApiError;

export function createScreenSharing(core: GroupCallCore): ScreenSharing {
  const { media, screenSupported } = core.services;
  let starting: GroupCallStay | null = null;

  function tellStopped(stay: GroupCallStay): void {
    stay.tell((callId) => stay.member.server.setScreen(callId, screenStopPatch(core.view.get().cameraOn)));
  }

  function stop(stay: GroupCallStay): void {
    const { localScreenStream } = core.view.get();
    if (stay.isOver || !localScreenStream) return;
    stay.retire(localScreenStream);
    core.change({ screenOn: false, localScreenStream: null });
    tellStopped(stay);
  }

  async function start(stay: GroupCallStay): Promise<void> {
    const stream = await stay.capture(media.captureScreen(SCREEN_CAPTURE_SCALE));
    if (!stream) return;
    try {
      const [track] = stream.getVideoTracks();
      if (!track) throw new Error("The phone has captured no screen");
      await stay.ask((callId) => stay.member.server.setScreen(callId, { screen: true }));
      // The phone has a button of its own for that, which may have been pressed by now.
      track.addEventListener("ended", () => {
        if (core.view.get().localScreenStream === stream) stop(stay);
      });
      core.change({ screenOn: true, localScreenStream: stream });
      if (track.readyState === "ended") stop(stay);
    } catch (error) {
      stay.release(stream);
      throw error;
    }
  }

  return {
    async toggle() {
      const stay = core.stay();
      const { state, selfId, screenOn } = core.view.get();
      if (!screenSupported || !stay || state.phase !== "active") return;
      if (screenOn) return stop(stay);
      if (starting === stay) return;
      const { blocked, blockedReason } = screenButtonState(state.call, selfId, false, true);
      if (blocked) {
        if (blockedReason) core.dispatch({ type: "failed-action", error: blockedReason });
        return;
      }
      starting = stay;
      try {
        await start(stay);
      } catch (error) {
        const text = describeScreenShareError(error, isServerError);
        if (text !== null && !stay.isOver) core.dispatch({ type: "failed-action", error: text });
      } finally {
        if (starting === stay) starting = null;
      }
    },
    clearStaleFlag(stay) {
      const { state, selfId, screenOn, cameraOn } = core.view.get();
      const isStarting = starting === stay;
      const holdsPlace = state.call?.participants.some(({ user, video }) => video && user.id === selfId);
      const isCameraStale = holdsPlace && !cameraOn && !screenOn && !isStarting;
      if (isCameraStale || screenFlagStale(state.call, selfId, screenOn, isStarting)) tellStopped(stay);
    },
  };
}
