import { callFailureText } from "../call-failures";
import type { IceServersReply } from "../call-records";
import { callLifecycleTracker } from "../outside-app/call-lifecycle-tracker";
import type { CallCore } from "./call-core";
import { takeCallLine, type CallLine } from "./call-line";
import type { CallMember } from "./call-services";
import type { CallEnding } from "./end-call";
import { insist } from "./pauses";

import { isRefusal } from "@/shell/api/refusal";

/** What the server knows of the call when it is told of the answer. */
type Outcome = "answered" | "elsewhere" | "gone";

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

  /** The other side waits, so it goes on until the answer has got through, or the call is over. */
  async function tellServer({ server }: CallMember, callId: string, line: CallLine): Promise<Outcome> {
    let unanswered = 0;
    const tell = async (): Promise<Outcome> => {
      unanswered += 1;
      try {
        await server.accept(callId);
        line.isOurs = true;
        return "answered";
      } catch (error) {
        if (!isRefusal(error)) throw error;
        unanswered -= 1;
        const { call } = await server.active();
        if (call?.id !== callId) return "gone";
        if (call.status !== "accepted") throw error;
        // With a reply missing, it is most likely this answer that the call has been given.
        return unanswered > 0 ? "answered" : "elsewhere";
      }
    };
    return insist(line.pauses, tell, { goesOn: true });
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
    callLifecycleTracker.handleIncoming(callId);
    console.warn("[calls] accept: начат", callId);
    const line = takeCallLine(core, ending, member, {
      role: "callee",
      isBehind: true,
      isOurs: false,
      askIceServers: () => askIceServers(member),
    });
    try {
      if (!(await line.open(call.kind))) return;
      core.dispatch({ type: "accepting" });
      const outcome = await tellServer(member, callId, line);
      if (line.isClosed) return;
      if (outcome === "gone") return ending.noteGone(callId);
      if (outcome === "elsewhere") {
        ending.markOver(callId);
        return core.dispatch({ type: "reset" });
      }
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
