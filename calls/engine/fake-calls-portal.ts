import type { CallEvent, ChatCall, ChatCallStatus, RelayedSignal } from "../call-records";
import type { ChatCallsApi } from "../calls-api";
import { FakeRequests } from "./fake-requests";

import { ApiError } from "@/shell/api/api-client";

type Listener = { memberId: string; hear(event: CallEvent): void };

const isFinal = (status: ChatCallStatus) => status !== "ringing" && status !== "accepted";

/** The server's part of one-to-one calls, in memory. */
export class FakePortal extends FakeRequests<keyof ChatCallsApi> {
  call: ChatCall | null = null;
  readonly listeners = new Set<Listener>();
  private signals: { to: string; id: string; relayed: RelayedSignal }[] = [];
  private calls = 0;

  ring(callerId: string, calleeId: string, kind: ChatCall["kind"] = "audio"): ChatCall {
    const party = (id: string) => ({ id, name: `Имя ${id}`, avatarUrl: null });
    this.calls += 1;
    this.signals = [];
    this.call = {
      id: `call-${this.calls}`,
      conversationId: "room",
      kind,
      status: "ringing",
      caller: party(callerId),
      callee: party(calleeId),
      createdAt: new Date().toISOString(),
      answeredAt: null,
      endedAt: null,
    };
    this.tell("call.ringing");
    return this.call;
  }

  /** What the server does by itself when nobody answers, or when another phone acts. */
  settle(status: ChatCallStatus): void {
    if (!this.call || isFinal(this.call.status)) return;
    this.call = { ...this.call, status };
    this.tell(status === "accepted" ? "call.accepted" : "call.ended");
  }

  private tell(type: "call.ringing" | "call.accepted" | "call.ended"): void {
    if (!this.call) return;
    const { call } = this;
    for (const { memberId, hear } of [...this.listeners]) {
      if (memberId === call.caller.id || memberId === call.callee.id) hear({ type, call });
    }
  }

  private active(): ChatCall | null {
    return this.call && !isFinal(this.call.status) ? this.call : null;
  }

  private known(id: string): ChatCall {
    if (this.call?.id !== id) throw new ApiError(404, "Звонка нет", undefined);
    return this.call;
  }

  apiOf(memberId: string): ChatCallsApi {
    const ask = <T>(operation: keyof ChatCallsApi, answer: () => T) =>
      this.request(memberId, operation, answer);
    return {
      iceServers: () => ask("iceServers", () => ({ iceServers: [], turnConfigured: false })),
      history: () => ask("history", () => (this.call ? [this.call] : [])),
      active: () => ask("active", () => ({ call: this.active() })),
      start: (_conversationId, kind) =>
        ask("start", () => {
          if (this.active()) throw new ApiError(409, "Собеседник занят", undefined);
          return this.ring(memberId, memberId === "anna" ? "boris" : "anna", kind);
        }),
      accept: (id) =>
        ask("accept", () => {
          if (this.known(id).status !== "ringing") throw new ApiError(409, "Звонок уже не идёт", undefined);
          this.settle("accepted");
        }),
      decline: (id) =>
        ask("decline", () => {
          if (this.known(id).status === "ringing") this.settle("declined");
        }),
      end: (id, body) =>
        ask("end", () => {
          const { status, caller } = this.known(id);
          if (status === "ringing") this.settle(caller.id === memberId ? "cancelled" : "declined");
          else this.settle(body?.reason === "network" ? "failed" : "ended");
        }),
      signal: (id, signal, clientSignalId) =>
        ask("signal", () => {
          const { caller, callee } = this.known(id);
          if (this.signals.some((each) => each.id === clientSignalId)) return;
          const to = memberId === caller.id ? callee.id : caller.id;
          const relayed = { seq: this.signals.length + 1, signal };
          this.signals.push({ to, id: clientSignalId, relayed });
          for (const listener of [...this.listeners]) {
            if (listener.memberId === to) listener.hear({ type: "call.signal", callId: id, ...relayed });
          }
        }),
      signals: (id, after) =>
        ask("signals", () => {
          this.known(id);
          const relayed = this.signals.filter(({ to }) => to === memberId).map((each) => each.relayed);
          return { signals: relayed.filter(({ seq = 0 }) => seq > after) };
        }),
    };
  }
}
