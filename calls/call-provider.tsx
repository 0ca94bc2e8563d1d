import type { PropsWithChildren } from "react";

/** Where the engine of one-to-one calls lives. The app places no calls yet. */
export function CallProvider({ children }: PropsWithChildren) {
  return children;
}
