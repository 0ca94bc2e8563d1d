/*
 * Plays a clip in a video element and turns the element's events into those of the phone's
 * VideoClip. Only playing and pausing go through the ref; what the app wants is kept in a second
 * ref, for the pause event to compare with.
 */
import { useEffect, useEffectEvent, useRef } from "react";
import { View } from "react-native";

import type { VideoClipProps } from "./video-clip";

const FILL = { width: "100%", height: "100%", display: "block", objectFit: "contain" } as const;

export function VideoClip({ uri, playing, muted, onEvent, style }: VideoClipProps) {
  const video = useRef<HTMLVideoElement>(null);
  const wanted = useRef(false);

  const tellRefusal = useEffectEvent((error: unknown) => {
    // A page that nobody has touched yet may make no sound. All else is told by the events.
    if (error instanceof DOMException && error.name === "NotAllowedError") onEvent({ type: "interrupted" });
  });

  useEffect(() => {
    wanted.current = playing;
    // play() also rejects when a pause overtakes it; tellRefusal passes over that, and the catch
    // keeps it from being an unhandled rejection.
    if (playing) video.current?.play().catch((error: unknown) => tellRefusal(error));
    else video.current?.pause();
  }, [playing]);

  return (
    <View style={style}>
      <video
        ref={video}
        src={uri}
        muted={muted}
        playsInline
        disablePictureInPicture
        aria-hidden
        onTimeUpdate={({ currentTarget: { currentTime, duration } }) =>
          onEvent({ type: "time", at: currentTime, duration: Number.isFinite(duration) ? duration : 0 })
        }
        onWaiting={() => onEvent({ type: "waiting" })}
        onPlaying={() => onEvent({ type: "playing" })}
        onPause={({ currentTarget }) => {
          // The browser also pauses a clip that reaches its end, before it tells the end. Without
          // the look at ended that would count as an interruption.
          if (wanted.current && !currentTarget.ended) onEvent({ type: "interrupted" });
        }}
        onEnded={() => onEvent({ type: "ended" })}
        onError={() => onEvent({ type: "failed" })}
        style={FILL}
      />
    </View>
  );
}
