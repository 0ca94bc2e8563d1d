import type { PropsWithChildren } from "react";

/** Where the player of music and audiobooks lives. The app plays none yet. */
export function MediaPlayerProvider({ children }: PropsWithChildren) {
  return children;
}
