/*
 * Fills the return bar for a call between two people, if shouldShowReturnBanner allows it for the
 * phase and the visibility of the call's screen. Banner is separate so that the elapsed time is
 * followed only while there is something to show.
 */
import { useChatCalls } from "../call-context";
import type { ChatCall } from "../call-records";
import { shouldShowReturnBanner } from "../call-rules";
import type { ChatCallState } from "../call-state";
import { useElapsedLabel } from "../elapsed";
import { ReturnBar } from "./return-bar";

/** Leads back into the talk of two. */
export function ReturnToCallBanner() {
  const calls = useChatCalls();
  const call = calls?.state.call;
  if (!calls || !call || !shouldShowReturnBanner(calls.state.phase, calls.screenVisible)) return null;
  return <Banner state={calls.state} call={call} />;
}

function Banner({ state, call }: { state: ChatCallState; call: ChatCall }) {
  const elapsed = useElapsedLabel(state.connectedAt);
  // The time counts only in the active phase; "outgoing" reads "Вызов…" and any other phase
  // "Соединение…".
  const label = state.phase === "active" ? elapsed : state.phase === "outgoing" ? "Вызов…" : "Соединение…";
  return (
    <ReturnBar
      spokenLabel={`Вернуться к звонку, ${label.toLowerCase()}`}
      title={`${call.kind === "video" ? "Видеозвонок" : "Звонок"} · ${label}`}
      action="Вернуться"
      section="call"
      callId={call.id}
    />
  );
}
