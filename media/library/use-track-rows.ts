import { Keyboard } from "react-native";

import type { MediaTrack } from "../media-api";
import { useMediaPlayer } from "../media-player-context";
import { currentTrack, playbackOf } from "../player-state";

/** For the lists of pieces: which of them the player holds, and what a press does. */
export function useTrackRows() {
  const player = useMediaPlayer();
  const playQueue = player?.playQueue;
  const current = player && currentTrack(player.state);
  return {
    currentId: current?.id ?? null,
    playback: player && current ? playbackOf(player.state, current.id) : ("none" as const),
    /** Plays this piece alone; the one that plays pauses. */
    press(track: MediaTrack) {
      Keyboard.dismiss();
      playQueue?.([track]);
    },
  };
}
