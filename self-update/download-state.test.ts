/*
 * Puts each phase through the full list of actions and compares the row of phases that comes out
 * with the one written in NEXT. The reducer is pure, so all actions of a row start from the same
 * state object.
 */
import {
  type DownloadAction,
  type DownloadPhase,
  type DownloadState,
  IDLE_DOWNLOAD_STATE,
  reduceDownloadState,
} from "./download-state";

/**
 * The order counts: the n-th word of a row in NEXT belongs to the n-th action here.
 */
const ACTIONS: DownloadAction[] = [
  { type: "start" },
  { type: "network-metered-confirmed" },
  { type: "progress", bytesWritten: 1, totalBytes: 2 },
  { type: "download-complete", localUri: "file:///a" },
  { type: "verify-progress", bytesVerified: 1 },
  { type: "hash-verified" },
  { type: "hash-mismatch" },
  { type: "install-started" },
  { type: "install-returned" },
  { type: "cancel" },
  { type: "error", message: "Нет связи" },
  { type: "reset" },
];

/** Where each of the actions above leads; "-" leaves the state as the same object. */
const NEXT: Record<DownloadPhase, string> = {
  idle: "confirm-metered - - - - - - - - - error idle",
  "confirm-metered": "confirm-metered downloading - - - - - - - cancelled error -",
  downloading: "- - downloading verifying - - - - - cancelled error -",
  verifying: "- - - - verifying ready error - - cancelled error -",
  ready: "confirm-metered - - - - - - installing - cancelled error -",
  installing: "- - - - - - - - ready - error -",
  cancelled: "confirm-metered - - - - - - - - - - idle",
  error: "confirm-metered - - - - - - - - - error idle",
};

test.each(Object.keys(NEXT) as DownloadPhase[])("what follows on %s", (phase) => {
  const hasFile = ["verifying", "ready", "installing"].includes(phase);
  const state: DownloadState = { ...IDLE_DOWNLOAD_STATE, phase, localUri: hasFile ? "file:///a" : null };
  const next = ACTIONS.map((action) => reduceDownloadState(state, action));
  // Compared by identity. A start on confirm-metered builds a new object, so its row names the
  // phase instead of a dash; so does a reset on idle, because the state here is a copy of the
  // constant.
  expect(next.map((one) => (one === state ? "-" : one.phase)).join(" ")).toBe(NEXT[phase]);
  for (const one of next) {
    // A file address goes with exactly these three phases, whichever action was tried.
    expect(one.localUri !== null).toBe(["verifying", "ready", "installing"].includes(one.phase));
  }
});
