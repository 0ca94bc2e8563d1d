import type { GroupCall, GroupCallEvent, GroupCallParticipant, GroupSignal } from "../group-call-records";
import type { GroupCallsApi } from "../group-calls-api";
import type { GroupCallMember } from "./group-call-services";

import { FakeRequests } from "@/calls/engine/fake-requests";
import { ApiError } from "@/shell/api/api-client";

type Operation = keyof GroupCallsApi | "iceServers";
type Listener = { memberId: string; hear(event: GroupCallEvent): void };
type Kept = { to: string; id: string; relayed: GroupSignal };

const ABSENCE_MS = 45_000;
const SEATS = 4;
const PICTURES = 3;

/** The server's part of group calls, in memory. Each conversation has at most one call. */
export class FakeGroupPortal extends FakeRequests<Operation> {
  readonly listeners = new Set<Listener>();
  readonly calls: GroupCall[] = [];
  private readonly heardAt = new Map<string, number>();
  private signals: Kept[] = [];
  private seq = 0;
  private readonly watch = setInterval(() => this.dropAbsent(), 1000);

  stop(): void {
    clearInterval(this.watch);
  }

  liveIn(conversationId: string): GroupCall | null {
    return (
      this.calls.find((call) => call.conversationId === conversationId && call.status === "live") ?? null
    );
  }

  of(memberId: string): GroupCall | null {
    return (
      this.calls.find(({ participants }) => participants.some(({ user }) => user.id === memberId)) ?? null
    );
  }

  /** What the server does by itself, too: it drops whoever has fallen silent, and ends what nobody is in. */
  leave(id: string, memberId: string): void {
    const { participants } = this.known(id);
    if (!participants.some(({ user }) => user.id === memberId)) return;
    this.signals = this.signals.filter(
      ({ to, relayed }) => to !== memberId && relayed.fromUserId !== memberId,
    );
    this.change(
      id,
      participants.filter(({ user }) => user.id !== memberId),
    );
  }

  end(id: string): void {
    this.change(id, []);
  }

  change(id: string, participants: GroupCallParticipant[]): void {
    const call = { ...this.known(id), participants, status: participants.length > 0 ? "live" : "ended" };
    this.calls.splice(this.calls.indexOf(this.known(id)), 1, call);
    this.tell({ type: call.status === "live" ? "group-call.updated" : "group-call.ended", call });
  }

  private tell(event: GroupCallEvent, memberId?: string): void {
    for (const listener of [...this.listeners]) {
      if (memberId === undefined || listener.memberId === memberId) listener.hear(event);
    }
  }

  private dropAbsent(): void {
    for (const { id, participants } of [...this.calls]) {
      for (const { user } of participants) {
        if (performance.now() - (this.heardAt.get(user.id) ?? 0) >= ABSENCE_MS) this.leave(id, user.id);
      }
    }
  }

  private known(id: string): GroupCall {
    const call = this.calls.find((each) => each.id === id);
    if (!call) throw new ApiError(404, "Звонка нет", undefined);
    return call;
  }

  private join(id: string, memberId: string): GroupCall {
    const { status, participants } = this.known(id);
    if (status !== "live") throw new ApiError(409, "Звонок уже закончился", undefined);
    if (participants.some(({ user }) => user.id === memberId)) return this.known(id);
    if (participants.length >= SEATS) throw new ApiError(409, "В звонке уже 4 человека", undefined);
    this.heardAt.set(memberId, performance.now());
    const user = { id: memberId, name: `Имя ${memberId}`, avatarUrl: null };
    const flags = { muted: false, video: false, screen: false, host: participants.length === 0 };
    this.change(id, [...participants, { user, joinedAt: new Date().toISOString(), ...flags }]);
    return this.known(id);
  }

  private start(conversationId: string, memberId: string): GroupCall {
    const live = this.liveIn(conversationId);
    if (live) return this.join(live.id, memberId);
    const id = `call-${this.calls.length + 1}`;
    const limits = { maxParticipants: SEATS, maxVideoParticipants: PICTURES };
    this.calls.push({ id, conversationId, status: "live", participants: [], ...limits });
    return this.join(id, memberId);
  }

  private setFlags(id: string, memberId: string, flags: Partial<GroupCallParticipant>): void {
    const { participants } = this.known(id);
    const others = participants.filter(({ user }) => user.id !== memberId);
    if (others.length === participants.length) throw new ApiError(409, "Вы не в этом звонке", undefined);
    if (flags.video && others.filter(({ video }) => video).length >= PICTURES) {
      throw new ApiError(409, "В групповом видео могут участвовать трое", undefined);
    }
    this.change(
      id,
      participants.map((each) => (each.user.id === memberId ? { ...each, ...flags } : each)),
    );
  }

  /** An app that has died asks for nothing any more. */
  memberOf(memberId: string, isAlive = () => true): GroupCallMember {
    const ask = <T>(operation: Operation, answer: () => T) =>
      isAlive() ? this.request(memberId, operation, answer) : new Promise<T>(() => {});
    const server: GroupCallsApi = {
      active: (conversationId) =>
        ask("active", () => ({
          call: conversationId === undefined ? this.of(memberId) : this.liveIn(conversationId),
        })),
      start: (conversationId) => ask("start", () => this.start(conversationId, memberId)),
      join: (id) => ask("join", () => this.join(id, memberId)),
      leave: (id) => ask("leave", () => this.leave(id, memberId)),
      heartbeat: (id) =>
        ask("heartbeat", () => {
          this.heardAt.set(memberId, performance.now());
          return this.known(id);
        }),
      setMuted: (id, muted) => ask("setMuted", () => this.setFlags(id, memberId, { muted })),
      setVideo: (id, video) => ask("setVideo", () => this.setFlags(id, memberId, { video })),
      setScreen: (id, { screen, ...flags }) =>
        ask("setScreen", () => this.setFlags(id, memberId, { screen, video: screen, ...flags })),
      signal: (id, to, signal, signalId) =>
        ask("signal", () => {
          const isHere = this.known(id).participants.some(({ user }) => user.id === to);
          if (!isHere || this.signals.some((each) => each.id === signalId)) return;
          this.seq += 1;
          const relayed = { seq: this.seq, fromUserId: memberId, signal };
          this.signals.push({ to, id: signalId, relayed });
          this.tell({ type: "group-call.signal", callId: id, ...relayed }, to);
        }),
      signals: (_id, after) =>
        ask("signals", () => {
          const relayed = this.signals.filter(({ to }) => to === memberId).map((each) => each.relayed);
          return { signals: relayed.filter(({ seq = 0 }) => seq > after) };
        }),
    };
    return {
      selfId: memberId,
      server,
      iceServers: () => ask("iceServers", () => ({ iceServers: [], turnConfigured: false })),
    };
  }
}
