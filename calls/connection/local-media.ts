import { requestHeadsetAccess } from "@/platform/in-call-audio";
import { captureMedia, releaseStream } from "@/platform/webrtc";
import type { CallMediaStream, MediaWish } from "@/platform/webrtc-types";

export function mediaError(name: string, message: string): Error {
  return Object.assign(new Error(message), { name });
}

export const FRONT_CAMERA = {
  facingMode: "user",
  width: { ideal: 1280 },
  height: { ideal: 720 },
} as const satisfies MediaWish["video"];

/** Microphone, and camera if it is asked for. A phone that leaves one of them out has refused it. */
export async function captureLocalMedia(video: MediaWish["video"]): Promise<CallMediaStream> {
  const stream = await captureMedia({ audio: true, video });
  const hasSound = stream.getAudioTracks().length > 0;
  if (!hasSound || (video && stream.getVideoTracks().length === 0)) {
    releaseStream(stream);
    throw mediaError("NotAllowedError", `Нет доступа к ${hasSound ? "камере" : "микрофону"}`);
  }
  requestHeadsetAccess().catch(() => undefined);
  return stream;
}

/** The camera alone, for a talk that has its sound already. */
export async function captureCamera(): Promise<CallMediaStream> {
  const stream = await captureMedia({ audio: false, video: FRONT_CAMERA });
  if (stream.getVideoTracks().length > 0) return stream;
  releaseStream(stream);
  throw mediaError("NotAllowedError", "Нет доступа к камере");
}
