/**
 * Defines the phases of a download and the pure rules that lead from one to the next.
 * reduceDownloadState looks the action up in ACCEPTED_IN, and only when the current phase is
 * listed there does nextState build the new state. The straight way is idle, confirm-metered,
 * downloading, verifying, ready, installing and back to ready. The file address is set on entering
 * verifying, and each way out of verifying, ready and installing to another phase than these
 * clears it.
 */
export type DownloadPhase =
  | "idle"
  /** Asked for; over mobile data the member has to agree first. */
  | "confirm-metered"
  | "downloading"
  | "verifying"
  | "ready"
  /** The system's installer is open on the file. */
  | "installing"
  | "cancelled"
  | "error";

export type DownloadState = {
  phase: DownloadPhase;
  bytesWritten: number;
  /** 0 until the first report. */
  totalBytes: number;
  /** Set while there is a complete file. */
  localUri: string | null;
  /**
   * Null outside the error phase: start and reset, the ways out of it, both go back to the idle
   * values.
   */
  errorMessage: string | null;
  bytesVerified: number;
};

export type DownloadAction =
  | {
      type:
        | "start"
        | "network-metered-confirmed"
        | "hash-verified"
        | "hash-mismatch"
        | "install-started"
        | "install-returned"
        | "cancel"
        | "reset";
    }
  | { type: "progress"; bytesWritten: number; totalBytes: number }
  | { type: "download-complete"; localUri: string }
  | { type: "verify-progress"; bytesVerified: number }
  | { type: "error"; message: string };

export const IDLE_DOWNLOAD_STATE: DownloadState = {
  phase: "idle",
  bytesWritten: 0,
  totalBytes: 0,
  localUri: null,
  errorMessage: null,
  bytesVerified: 0,
};

export const FILE_CORRUPTED_MESSAGE = "Файл повреждён при скачивании, попробуйте ещё раз";

/**
 * The three phases left out, idle, cancelled and error, are the ones that accept a reset.
 */
export const ACTIVE_PHASES: readonly DownloadPhase[] = [
  "confirm-metered",
  "downloading",
  "verifying",
  "ready",
  "installing",
];

export function isDownloadActive(phase: DownloadPhase): boolean {
  return ACTIVE_PHASES.includes(phase);
}

/**
 * The gaps carry rules. A cancelled download accepts no error, so a late failure can't replace the
 * cancel. An open installer can't be cancelled, and a start is ignored while downloading,
 * verifying or installing. The Record type demands an entry for each new action.
 */
const ACCEPTED_IN: Record<DownloadAction["type"], readonly DownloadPhase[]> = {
  start: ["idle", "confirm-metered", "ready", "cancelled", "error"],
  "network-metered-confirmed": ["confirm-metered"],
  progress: ["downloading"],
  "download-complete": ["downloading"],
  "verify-progress": ["verifying"],
  "hash-verified": ["verifying"],
  "hash-mismatch": ["verifying"],
  "install-started": ["ready"],
  "install-returned": ["installing"],
  cancel: ["confirm-metered", "downloading", "verifying", "ready"],
  error: ["idle", "confirm-metered", "downloading", "verifying", "ready", "installing", "error"],
  reset: ["idle", "cancelled", "error"],
};

/** An action that doesn't fit leaves the state as the same object; what comes late from an ended download is one. */
export function reduceDownloadState(state: DownloadState, action: DownloadAction): DownloadState {
  return ACCEPTED_IN[action.type].includes(state.phase) ? nextState(state, action) : state;
}

function nextState(state: DownloadState, action: DownloadAction): DownloadState {
  switch (action.type) {
    // Builds on the idle values, so a start from ready forgets the finished file and one from
    // error forgets the message.
    case "start":
      return { ...IDLE_DOWNLOAD_STATE, phase: "confirm-metered" };
    case "network-metered-confirmed":
      return { ...state, phase: "downloading", bytesWritten: 0, totalBytes: 0 };
    case "progress":
      return { ...state, bytesWritten: action.bytesWritten, totalBytes: action.totalBytes };
    case "download-complete":
      return { ...state, phase: "verifying", localUri: action.localUri, bytesVerified: 0 };
    case "verify-progress":
      return { ...state, bytesVerified: action.bytesVerified };
    // Both keep localUri, which is why the installer can be opened again on the same file after a
    // return.
    case "hash-verified":
    case "install-returned":
      return { ...state, phase: "ready" };
    case "hash-mismatch":
      return { ...state, phase: "error", localUri: null, errorMessage: FILE_CORRUPTED_MESSAGE };
    case "install-started":
      return { ...state, phase: "installing" };
    case "cancel":
      return { ...IDLE_DOWNLOAD_STATE, phase: "cancelled" };
    // The byte counts stay as they were at the failure; only the file address goes.
    case "error":
      return { ...state, phase: "error", localUri: null, errorMessage: action.message };
    // Returns the constant itself, so a reset of a state that already is this object changes
    // nothing by identity.
    case "reset":
      return IDLE_DOWNLOAD_STATE;
  }
}
