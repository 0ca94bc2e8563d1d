import type { Lookup } from "./aim-state";

type InView = { focused: boolean; appActive: boolean };

/** A camera that nobody looks through is given back to the phone. */
export function scannerCameraOn({ focused, appActive, lookup }: InView & { lookup: Lookup }): boolean {
  return focused && appActive && lookup === "idle";
}

export function labelCameraOn({
  focused,
  appActive,
  stage,
}: InView & { stage: "aim" | "reading" | "answer" }): boolean {
  return focused && appActive && stage === "aim";
}
