import type { CallMediaStream, MediaTrack } from "./webrtc-types";

/** Lets the other side be heard until the result is called. The phone plays every connection's sound by itself. */
export function playRemoteSound(_stream: CallMediaStream): () => void {
  return () => {};
}

/** The same for one track, whatever else its stream holds. */
export function playRemoteTrack(_track: MediaTrack): () => void {
  return () => {};
}
