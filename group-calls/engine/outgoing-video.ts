import type { GroupCallCore } from "./group-call-core";
import type { GroupCallStay } from "./group-stay";

import { describeMediaError } from "@/calls/connection/call-media";
import { buildMediaSignal } from "@/calls/connection/signalling";

/**
 * Puts the camera, the shared screen or nothing into every connection, whichever is wanted now, one step after the
 * other. The camera runs only while somebody is to see it.
 */
export function sendOutgoingVideo(core: GroupCallCore): void {
  const { media, platform } = core.services;
  let busy: GroupCallStay | null = null;

  function nextStep(stay: GroupCallStay): (() => Promise<void>) | null {
    if (stay.isOver) return null;
    const kind = core.outgoingVideo();
    const { localVideoStream: camera, localScreenStream: screen } = core.view.get();
    const stream = kind === "screen" ? screen : kind === "camera" ? camera : null;
    const track = stream?.getVideoTracks()[0] ?? null;
    if (track !== stay.videoTrack) return () => stay.sendVideo(track);
    if (kind === "camera") return camera ? null : () => startCamera(stay);
    return camera ? async () => stopCamera(stay) : null;
  }

  async function startCamera(stay: GroupCallStay): Promise<void> {
    try {
      const stream = await stay.capture(media.captureCamera());
      if (!stream) return;
      // The member may have turned it off again, or left the app.
      if (core.outgoingVideo() === "camera") core.change({ localVideoStream: stream });
      else stay.release(stream);
    } catch (error) {
      if (stay.isOver || core.outgoingVideo() !== "camera") return;
      core.change({ cameraOn: false });
      stay.tell((callId) => stay.member.server.setVideo(callId, false));
      core.dispatch({ type: "failed-action", error: describeMediaError(error, platform) });
    }
  }

  function stopCamera(stay: GroupCallStay): void {
    const { localVideoStream } = core.view.get();
    if (localVideoStream) stay.release(localVideoStream);
    core.change({ localVideoStream: null });
  }

  async function follow(stay: GroupCallStay): Promise<void> {
    busy = stay;
    for (let step = nextStep(stay); step; step = nextStep(stay)) {
      await step();
      announce(stay);
    }
    if (busy === stay) busy = null;
  }

  /** Whoever has no connection yet, or none at the moment, is told as soon as there is one. */
  function announce(stay: GroupCallStay): void {
    const { peerStates } = core.view.get().state;
    const isSending = stay.videoTrack !== null;
    for (const [userId, peer] of stay.peers) {
      const next = peerStates[userId] === "connected" ? isSending : null;
      if (next !== null && next !== peer.announced) peer.send(buildMediaSignal(next));
      peer.announced = next;
    }
  }

  core.react(() => {
    const stay = core.stay();
    if (!stay) return;
    announce(stay);
    if (busy !== stay && nextStep(stay)) void follow(stay);
  });
}
