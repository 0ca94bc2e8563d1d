import { DEGRADATION_PREFERENCE, videoEncodingFor } from "@/calls/connection/call-media";
import type { DegradationPreference, VideoEncoding } from "@/platform/webrtc-types";

/** Below that nobody can tell what a picture shows. */
export const MIN_GROUP_VIDEO_BITRATE = 150_000;

/** The picture goes out once for each other member: the more there are, the less each of them gets. */
const SHARES = [
  { bitrate: 1, scale: 1, framerate: 30, screenFramerate: 15 },
  { bitrate: 1 / 2, scale: 1.5, framerate: 24, screenFramerate: 10 },
  { bitrate: 1 / 3, scale: 2, framerate: 20, screenFramerate: 8 },
] as const;

/** `headCount` includes the member. */
function shareOf(headCount: number) {
  if (!Number.isFinite(headCount) || headCount < 3) return SHARES[0];
  return headCount < 4 ? SHARES[1] : SHARES[2];
}

const bitrateOf = (base: VideoEncoding, share: number) =>
  Math.max(MIN_GROUP_VIDEO_BITRATE, Math.round(base.maxBitrate * share));

/** What the camera's picture may cost; no network before the phone has reported one. */
export function groupVideoEncoding(network: string | null, headCount: number): VideoEncoding {
  const base = videoEncodingFor(network);
  const share = shareOf(headCount);
  return {
    maxBitrate: bitrateOf(base, share.bitrate),
    maxFramerate: Math.min(base.maxFramerate, share.framerate),
    scaleResolutionDownBy: base.scaleResolutionDownBy * share.scale,
  };
}

/** A shared screen has to stay readable: it loses frames, never size. */
export function groupScreenEncoding(network: string | null, headCount: number): VideoEncoding {
  const share = shareOf(headCount);
  return {
    maxBitrate: bitrateOf(videoEncodingFor(network), share.bitrate),
    maxFramerate: share.screenFramerate,
    scaleResolutionDownBy: 1,
  };
}

export function degradationFor(kind: "camera" | "screen"): DegradationPreference {
  return kind === "screen" ? "maintain-resolution" : DEGRADATION_PREFERENCE;
}

export function encodingChanged(inForce: VideoEncoding | null, next: VideoEncoding): boolean {
  return (
    inForce?.maxBitrate !== next.maxBitrate ||
    inForce.maxFramerate !== next.maxFramerate ||
    inForce.scaleResolutionDownBy !== next.scaleResolutionDownBy
  );
}
