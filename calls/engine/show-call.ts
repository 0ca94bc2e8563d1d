import {
  navigatedCallIdAfterPhase,
  nextNavigatedCallId,
  shouldAutoNavigateToCallScreen,
} from "../call-rules";
import type { CallCore } from "./call-core";

const END_SHOWN_MS = 3000;
/** A reason takes longer to read, and may have a button to press. */
const ERROR_SHOWN_MS = 5000;

/** Opens the call's screen once for each call. The result is told when that screen comes and goes. */
export function openCallScreenOnce(core: CallCore): (shown: boolean) => void {
  let navigated: string | null = null;
  const callId = () => core.view.get().state.call?.id ?? null;

  core.react(() => {
    const { phase, answeringHere } = core.view.get().state;
    const id = callId();
    if (id !== null && shouldAutoNavigateToCallScreen(phase, id, navigated, answeringHere)) {
      navigated = id;
      core.services.openCallScreen(id);
    } else {
      navigated = navigatedCallIdAfterPhase(phase, navigated);
    }
  });

  return (shown) => {
    navigated = nextNavigatedCallId(shown, callId(), navigated);
    core.change({ screenVisible: shown });
    // Whoever leaves an ended call has read what became of it, and may want to call anew.
    if (!shown && core.view.get().state.phase === "ended") core.dispatch({ type: "reset" });
  };
}

/** Takes an ended call, or the reason why none came about, away after a while. */
export function clearAfterwards(core: CallCore): void {
  let shown: string | null = null;
  let timer: ReturnType<typeof setTimeout> | undefined;

  core.react(() => {
    const { phase, call, error } = core.view.get().state;
    const subject = phase === "ended" ? `ended ${call?.id ?? ""}` : phase === "idle" ? error : null;
    if (subject === shown) return;
    shown = subject;
    clearTimeout(timer);
    if (subject === null) return;
    const shownMs = error === null ? END_SHOWN_MS : ERROR_SHOWN_MS;
    timer = setTimeout(() => core.dispatch({ type: "reset" }), shownMs);
  });
}
