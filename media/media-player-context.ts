import { createContext, use } from "react";

import type { MediaTrack } from "./media-api";
import type { PlayerState } from "./player-state";

/** What screens ask of the player. A failure shows in the state. */
export type MediaPlayerOperations = {
  /** The track that is current already is paused or goes on instead. */
  playQueue(queue: readonly MediaTrack[], index?: number): void;
  toggle(): void;
  /** Goes on, also after a failure; starts anew after the end. Does nothing during a call. */
  play(): void;
  pause(): void;
  seekTo(sec: number): void;
  skip(deltaSec: number): void;
  next(): void;
  previous(): void;
  /** Ends the playback and empties the queue. */
  stop(): void;
};

export type MediaPlayerContextValue = MediaPlayerOperations & {
  state: PlayerState;
  /** A call has the sound. */
  callBusy: boolean;
};

export const MediaPlayerContext = createContext<MediaPlayerContextValue | null>(null);

/** The app's one player of music and audiobooks; null where there is none. */
export function useMediaPlayer(): MediaPlayerContextValue | null {
  return use(MediaPlayerContext);
}
