import { callFailureText } from "../call-failures";
import { callLifecycleTracker } from "../call-lifecycle-tracker";
import type { IceServersReply } from "../call-records";
import { insist, PATIENT_DELAYS_MS } from "../pauses";
import type { CallCore } from "./call-core";
import { takeCallLine, type CallLine } from "./call-line";
import type { CallMember } from "./call-services";
import type { CallEnding } from "./end-call";

import { isRefusal } from "@/shell/api/refusal";

/** The operation that answers the incoming call. */
export function createCallAnswering(core: CallCore, ending: CallEnding): () => Promise<void> {
  /** Asked for while it rings: the answer shall not have to wait for it. */
  let iceServers: Promise<IceServersReply> | null = null;
  let ringing: string | null = null;
  core.react(() => {
    const { phase, call } = core.view.get().state;
    const callId = phase === "incoming" && call ? call.id : null;
    if (callId === ringing) return;
    ringing = callId;
    const server = callId === null ? undefined : core.member()?.server;
    iceServers = server?.iceServers() ?? null;
    iceServers?.catch(() => undefined);
  });

  function askIceServers({ server }: CallMember): Promise<IceServersReply> {
    const asked = iceServers ?? server.iceServers();
    iceServers = null;
    return asked;
  }

  /** A lost reply has to be told from a refusal: the member would be sent away from a call that waits for them. */
  async function tellServer({ server }: CallMember, callId: string, line: CallLine): Promise<void> {
    let attempts = 0;
    await insist(
      line.pauses,
      async () => {
        attempts += 1;
        try {
          await server.accept(callId);
        } catch (error) {
          if (attempts === 1 || !isRefusal(error)) throw error;
          const { call } = await server.active();
          if (call?.id !== callId || call.status !== "accepted") throw error;
        }
      },
      PATIENT_DELAYS_MS,
    );
  }

  return async function accept() {
    const { phase, call, answeringHere } = core.view.get().state;
    const member = core.member();
    if (!member || !call || phase !== "incoming") return;
    const { id: callId } = call;
    if (answeringHere) {
      console.warn("[calls] accept: уже отвечаем на этот звонок, повторный вызов пропущен", callId);
      return;
    }
    core.dispatch({ type: "answering" });
    // A push that comes late must not make the phone ring for it.
    callLifecycleTracker.handleIncoming(callId, Date.now());
    console.warn("[calls] accept: начат", callId);
    const line = takeCallLine(core, ending, member, {
      role: "callee",
      isBehind: true,
      askIceServers: () => askIceServers(member),
    });
    try {
      if (!(await line.open(call.kind))) return;
      core.dispatch({ type: "accepting" });
      await tellServer(member, callId, line);
      if (line.isClosed) return;
      console.warn("[calls] accept: сервер подтвердил", callId);
      await line.catchUp();
    } catch (error) {
      if (line.isClosed) return;
      const reason = callFailureText(error);
      console.warn("[calls] accept: отказ, отправляю decline", { callId, reason });
      await ending.decline(reason);
    }
  };
}
