import { useVideoPlayer, VideoView, type VideoPlayer } from "expo-video";
import { useEffect, useEffectEvent, useRef } from "react";
import type { StyleProp, ViewStyle } from "react-native";

export type VideoClipEvent =
  /** In seconds, several times a second; an unknown duration is 0. */
  | { type: "time"; at: number; duration: number }
  /** It has nothing to play yet, or not enough to go on. */
  | { type: "waiting" }
  | { type: "playing" }
  /** Something else took the sound: it stands still until it is paused and played again. */
  | { type: "interrupted" }
  | { type: "ended" }
  | { type: "failed" };

export type VideoClipProps = {
  /** Another clip wants another component. */
  uri: string;
  playing: boolean;
  muted: boolean;
  onEvent: (event: VideoClipEvent) => void;
  style?: StyleProp<ViewStyle>;
};

function mute(player: VideoPlayer, muted: boolean): void {
  player.muted = muted;
}

/** The whole picture of a clip that plays once, without controls. */
export function VideoClip({ uri, playing, muted, onEvent, style }: VideoClipProps) {
  const player = useVideoPlayer(uri, (created) => {
    created.timeUpdateEventInterval = 0.25;
  });
  const tell = useEffectEvent(onEvent);
  const wanted = useRef(false);
  /** The phone has yet to tell of the pause. By then the clip may be wanted again. */
  const pausing = useRef(false);

  useEffect(() => {
    let over = false;
    const tellLast = (type: "ended" | "failed") => {
      // The phone may tell the end of a clip twice.
      if (!over) tell({ type });
      over = true;
    };
    const subscriptions = [
      player.addListener("timeUpdate", ({ currentTime }) =>
        tell({ type: "time", at: currentTime, duration: player.duration }),
      ),
      player.addListener("statusChange", ({ status }) => {
        if (status === "error") tellLast("failed");
        if (status === "loading") tell({ type: "waiting" });
      }),
      player.addListener("playingChange", ({ isPlaying }) => {
        if (isPlaying) return tell({ type: "playing" });
        const asked = pausing.current;
        pausing.current = false;
        // The phone pauses it when another app takes the sound, and doesn't resume it.
        if (!asked && wanted.current && player.status === "readyToPlay") tell({ type: "interrupted" });
      }),
      player.addListener("playToEnd", () => tellLast("ended")),
    ];
    // Before anyone listened.
    if (player.status === "error") tellLast("failed");
    return () => {
      for (const subscription of subscriptions) subscription.remove();
    };
  }, [player]);

  useEffect(() => mute(player, muted), [player, muted]);
  useEffect(() => {
    wanted.current = playing;
    if (playing) {
      player.play();
    } else {
      pausing.current = player.playing;
      player.pause();
    }
  }, [player, playing]);

  return (
    // A surface of its own would lag behind a picture that is pulled away or fades.
    <VideoView
      player={player}
      surfaceType="textureView"
      contentFit="contain"
      nativeControls={false}
      allowsPictureInPicture={false}
      fullscreenOptions={{ enable: false }}
      style={style}
    />
  );
}
