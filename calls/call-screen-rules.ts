import type { ChatCallKind } from "./call-records";
import { endedLabel, roleIn, type ChatCallPhase, type ChatCallState } from "./call-state";

/** The screen of a voice call may go dark; a picture wants to be seen. */
export function shouldKeepScreenAwake(kind: ChatCallKind): boolean {
  return kind === "video";
}

export function isPipEligible(kind: ChatCallKind, phase: ChatCallPhase, shown: boolean): boolean {
  return shown && kind === "video" && phase === "active";
}

/** The one line that tells where the call stands. */
export function callStatusLine(state: ChatCallState, selfId: string, elapsed: string): string {
  const { phase, endedStatus, error, reconnecting } = state;
  if (phase === "outgoing") return "Вызов…";
  if (phase === "connecting") return "Соединение…";
  if (phase === "ended") {
    return [endedLabel(endedStatus, roleIn(state, selfId)), error].filter(Boolean).join(" · ");
  }
  return reconnecting ? "Переподключение…" : elapsed;
}
