import { cameraToggleNeedsServer } from "../group-call-view";
import type { GroupCallCore } from "./group-call-core";
import type { GroupCallStay } from "./group-stay";

import { callFailureText } from "@/calls/call-failures";
import { nextCameraFacing } from "@/calls/connection/call-media";
import type { CameraFacing } from "@/platform/webrtc-types";

export type CameraButtons = {
  toggle(): Promise<void>;
  /** To the other side of the phone, where it can do that. */
  turn(): Promise<void>;
};

export function createCameraButtons(core: GroupCallCore): CameraButtons {
  const { media } = core.services;
  let asking: GroupCallStay | null = null;
  let turned: { trackId: string; facing: CameraFacing } | null = null;

  return {
    async toggle() {
      const stay = core.stay();
      const { state, cameraOn, screenOn } = core.view.get();
      // Before it may come on, the server has to find a place for one more picture.
      if (!stay || state.phase !== "active" || asking === stay) return;
      const { server } = stay.member;
      // While the screen is shared this is a wish for later, which goes out with the end of the sharing.
      if (!cameraToggleNeedsServer(screenOn)) return core.change({ cameraOn: !cameraOn });
      if (cameraOn) {
        core.change({ cameraOn: false });
        return stay.tell((callId) => server.setVideo(callId, false));
      }
      asking = stay;
      try {
        await stay.ask((callId) => server.setVideo(callId, true));
        core.change({ cameraOn: true });
      } catch (error) {
        if (!stay.isOver) core.dispatch({ type: "failed-action", error: callFailureText(error) });
      } finally {
        if (asking === stay) asking = null;
      }
    },
    async turn() {
      const track = core.view.get().localVideoStream?.getVideoTracks()[0];
      if (!track) return;
      const facing = nextCameraFacing(turned?.trackId === track.id ? turned.facing : "user");
      const hasTurned = await media.turnCamera(track, facing).catch(() => false);
      if (hasTurned) turned = { trackId: track.id, facing };
    },
  };
}
