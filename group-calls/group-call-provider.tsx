import type { PropsWithChildren } from "react";

/** Where the engine of group calls lives. The app joins no group calls yet. */
export function GroupCallProvider({ children }: PropsWithChildren) {
  return children;
}
