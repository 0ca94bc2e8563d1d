import { composeStream } from "./webrtc";
import type { CallMediaStream, MediaTrack } from "./webrtc-types";

export function playRemoteSound(stream: CallMediaStream): () => void {
  const audio = new Audio();
  if (stream instanceof MediaStream) audio.srcObject = stream;
  document.body.append(audio);
  const play = () => void audio.play().catch(() => undefined);
  play();
  // A page that was opened anew stays silent until the member has touched it.
  document.addEventListener("pointerdown", play);
  return () => {
    document.removeEventListener("pointerdown", play);
    audio.pause();
    audio.srcObject = null;
    audio.remove();
  };
}

export function playRemoteTrack(track: MediaTrack): () => void {
  return playRemoteSound(composeStream([track]));
}
