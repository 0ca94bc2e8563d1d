import { callFailureText } from "../call-failures";
import type { ChatCall } from "../call-records";
import { CONNECTING_TIMEOUT_MS, decideConnectingTimeout } from "../call-rules";
import { roleIn, type CallRole } from "../call-state";
import { shouldCatchUpCallSignals } from "../connection/signalling";
import type { CallCore } from "./call-core";
import { takeCallLine, type CallLine } from "./call-line";
import type { CallMember } from "./call-services";
import type { CallEnding } from "./end-call";

/** Signals come in quick succession; a pause while a call connects may mean that the stream has lost some. */
const SILENCE_MS = 3000;
/** Whoever was heard of so lately deserves more time. */
const PROGRESS_MS = 10_000;
/** A weak network needs some seconds for a first connection. */
const OFFER_AGAIN_MS = 8000;
const TOO_SLOW = "Не удалось соединиться — проверьте интернет";

/** Brings both phones together once the call is accepted. The result catches up on missed signals. */
export function createCallConnecting(core: CallCore, ending: CallEnding): () => Promise<void> {
  let connecting: string | null = null;
  let timeout: ReturnType<typeof setTimeout> | undefined;
  let silence: ReturnType<typeof setInterval> | undefined;

  const silentMs = () => core.line()?.silentMs ?? Infinity;

  async function catchUp(): Promise<void> {
    if (shouldCatchUpCallSignals(core.view.get().state.phase)) await core.line()?.catchUp();
  }

  async function connect(call: ChatCall, role: CallRole, member: CallMember): Promise<void> {
    const held = core.line();
    const line = held ?? resume(call, role, member);
    try {
      if (!held && !(await line.open(call.kind))) return;
      if (!held && role === "caller") await line.skipOldSignals();
      if (role === "caller") await offer(line);
      else if (!held) await line.catchUp();
    } catch (error) {
      if (!line.isClosed) await ending.hangUp("network", callFailureText(error));
    }
  }

  async function offer(line: CallLine): Promise<void> {
    await line.connection?.makeOffer();
    await line.pauses.wait(OFFER_AGAIN_MS);
    // Whoever starts anew between the answer and the first word waits for another offer.
    if (core.view.get().state.phase === "connecting") await line.connection?.restartIce();
  }

  /** The call was under way when this device started anew. */
  function resume(call: ChatCall, role: CallRole, member: CallMember): CallLine {
    const mark = core.services.mark.get();
    const lastSeq = mark?.callId === call.id ? mark.lastSeq : 0;
    return takeCallLine(core, ending, member, { role, lastSeq, isBehind: true });
  }

  async function onTimeout(timeoutCallId: string, alreadyExtended: boolean): Promise<void> {
    await core
      .line()
      ?.pauses.within(SILENCE_MS, catchUp())
      .catch(() => undefined);
    const { phase, call } = core.view.get().state;
    const decision = decideConnectingTimeout({
      phase,
      timeoutCallId,
      currentCallId: call?.id ?? null,
      madeProgress: silentMs() < PROGRESS_MS,
      alreadyExtended,
    });
    if (decision === "extend") startTimeout(timeoutCallId, true);
    if (decision === "fail") await ending.hangUp("network", TOO_SLOW);
  }

  function startTimeout(callId: string, isExtension: boolean): void {
    timeout = setTimeout(() => void onTimeout(callId, isExtension), CONNECTING_TIMEOUT_MS);
  }

  core.react(() => {
    const { state, selfId } = core.view.get();
    const callId = state.phase === "connecting" && state.call ? state.call.id : null;
    if (callId === connecting) return;
    connecting = callId;
    clearTimeout(timeout);
    clearInterval(silence);
    const member = core.member();
    const role = roleIn(state, selfId);
    if (callId === null || !state.call || !member || !role) return;
    startTimeout(callId, false);
    silence = setInterval(() => {
      if (silentMs() >= SILENCE_MS) void catchUp();
    }, SILENCE_MS);
    void connect(state.call, role, member);
  });

  return catchUp;
}
