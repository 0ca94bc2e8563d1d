/*
 * Carries a one-to-one call from ringing to its end, and tells both sides and the conversation
 * about each change. A call starts as ringing, may become accepted, and ends in one private method
 * that sets the final status, sends the event and the push, and leaves a note. Timers end calls
 * that nobody answers or that a member has dropped out of. Since a timer isn't cancelled, it looks
 * at the status again when it fires.
 */
import { randomUUID } from "node:crypto";

import type {
  CallEvent,
  CallSignal,
  ChatCall,
  ChatCallKind,
  ChatCallParty,
  ChatCallStatus,
  RelayedSignal,
} from "@/calls/call-records";

import type { Portal } from "../../portal";
import { PortalError } from "../../server/portal-error";
import type { Chat } from "../chat/chat-actions";
import { canWrite, companionOf, type StoredConversation } from "../chat/conversation-store";
import type { Notifications } from "../notifications";
import { noteCall } from "./call-note";
import { SignalBox } from "./signal-box";

/**
 * Refers to the members by id and to the conversation as an object; names and avatars are looked
 * up whenever the call is shown.
 */
export type StoredCall = Omit<ChatCall, "caller" | "callee" | "conversationId"> & {
  conversation: StoredConversation;
  callerId: string;
  calleeId: string;
  signals: SignalBox;
};

type CallsOptions = {
  ringMs: number;
  /** Told of everything that the member's own devices hear by the event stream. */
  onEvent: (userId: string, event: CallEvent) => void;
  /** Whether somebody holds the member's end of a call. */
  isPresent: (userId: string) => boolean;
};

export const RING_MS = 45_000;
const PRESENCE_MS = 15_000;
/**
 * Absences in a row, not in total. With a check every 15 seconds, a call fails 45 to 60 seconds
 * after a member goes away.
 */
const LONGEST_ABSENCE = 4;

/** What becomes of one-to-one calls, whoever acts: a member through the API or the portal itself. */
export class Calls {
  /** Newest first. */
  private calls: StoredCall[] = [];

  constructor(
    private readonly portal: Portal,
    private readonly chat: Chat,
    private readonly notifications: Notifications,
    private readonly options: CallsOptions,
  ) {}

  reset(calls: StoredCall[]): void {
    this.calls = calls;
  }

  /** Nobody else may learn that there is such a call. */
  find(id: string, userId: string): StoredCall {
    const call = this.of(userId).find((candidate) => candidate.id === id);
    if (!call) throw new PortalError(404, "Звонок не найден");
    return call;
  }

  /**
   * Filtering keeps the order, so the newest call comes first here too.
   */
  of(userId: string): StoredCall[] {
    return this.calls.filter((call) => partiesOf(call).includes(userId));
  }

  /**
   * There is at most one for a member among calls begun through start, which refuses when either
   * side is busy.
   */
  active(userId: string): StoredCall | null {
    return this.of(userId).find(isUnderWay) ?? null;
  }

  /**
   * The signal box is taken out here, so waiting signals don't leave with the call's record.
   */
  view({ conversation, callerId, calleeId, signals: _, ...call }: StoredCall): ChatCall {
    const parties = { caller: this.party(callerId), callee: this.party(calleeId) };
    return { ...call, ...parties, conversationId: conversation.id };
  }

  start(conversation: StoredConversation, callerId: string, kind: ChatCallKind): StoredCall {
    if (conversation.kind !== "direct") throw new PortalError(400, "Позвонить можно только в личной беседе");
    // Both sides must be settled on writing to each other before the busy checks, so a caller
    // without that right doesn't learn whether the other is on a call.
    if (conversation.request !== null || !canWrite(conversation, callerId)) {
      throw new PortalError(403, "Позвонить можно, когда собеседник примет ваш запрос на переписку");
    }
    const calleeId = companionOf(conversation, callerId);
    if (this.active(callerId)) throw new PortalError(409, "Сначала закончите другой звонок");
    if (this.active(calleeId)) throw new PortalError(409, "Собеседник занят другим звонком");

    const { ringMs } = this.options;
    // One reading of the clock serves both times, so the push expires exactly ringMs after
    // createdAt.
    const now = Date.now();
    const call: StoredCall = {
      id: randomUUID(),
      conversation,
      kind,
      status: "ringing",
      callerId,
      calleeId,
      createdAt: new Date(now).toISOString(),
      answeredAt: null,
      endedAt: null,
      signals: new SignalBox(),
    };
    // Stored before anyone is told, so that a device which answers at once finds the call.
    this.calls = [call, ...this.calls];
    this.tell("call.ringing", call);
    const { name, avatarUrl } = this.party(callerId);
    // Push data holds strings only, so a missing avatar is left out instead of being sent as null.
    this.push(call, {
      type: "call.incoming",
      conversationId: conversation.id,
      kind,
      callerName: name,
      ...(avatarUrl === null ? {} : { callerAvatarUrl: avatarUrl }),
      expiresAt: new Date(now + ringMs).toISOString(),
    });
    // By now the call may have been answered or declined; only one that still rings is missed.
    this.portal.later(ringMs, () => {
      if (call.status === "ringing") this.finish(call, "missed");
    });
    return call;
  }

  accept(call: StoredCall, userId: string): void {
    // The first device to answer wins. A second one finds the status changed and gets the 409, as
    // does a caller who tries to accept.
    if (call.status !== "ringing" || userId !== call.calleeId) {
      throw new PortalError(409, "Этот звонок уже не ждёт ответа");
    }
    call.status = "accepted";
    call.answeredAt = new Date().toISOString();
    this.tell("call.accepted", call);
    // Goes to the callee, whose other devices may still be showing the incoming call.
    this.push(call, { type: "call.ended", reason: "answered_elsewhere" });
    this.watch(call);
  }

  /** Counts only while it rings: later, the member may be talking on another device. */
  decline(call: StoredCall, userId: string): void {
    if (call.status === "ringing") this.finish(call, userId === call.calleeId ? "declined" : "cancelled");
  }

  end(call: StoredCall, userId: string, isBroken: boolean): void {
    // Hanging up before the answer counts as declining or cancelling, depending on who does it. On
    // a finished call neither branch does anything, so a late request is harmless.
    if (call.status === "accepted") this.finish(call, isBroken ? "failed" : "ended");
    else this.decline(call, userId);
  }

  /** Signals of a call that is over come late, and help nobody. */
  signal(call: StoredCall, fromId: string, signal: CallSignal, clientSignalId: string): void {
    if (!isUnderWay(call)) return;
    const receiverId = fromId === call.callerId ? call.calleeId : call.callerId;
    // A repeated client id yields nothing here, so a signal that is sent again doesn't reach the
    // receiver twice.
    const kept = call.signals.put(fromId, receiverId, signal, clientSignalId);
    if (kept) this.send(receiverId, { type: "call.signal", callId: call.id, seq: kept.seq, signal });
  }

  signals(call: StoredCall, userId: string, after: number): RelayedSignal[] {
    return call.signals.after(userId, after).map(({ seq, signal }) => ({ seq, signal }));
  }

  /**
   * Doesn't check the status itself: each caller makes sure first that the call is under way, or
   * it would be announced and noted twice. Status and end time are set before anything is sent,
   * because the event and the note are made from them.
   */
  private finish(call: StoredCall, status: ChatCallStatus): void {
    call.status = status;
    call.endedAt = new Date().toISOString();
    this.tell("call.ended", call);
    this.push(call, { type: "call.ended", reason: status });
    noteCall(this.chat, call.conversation, this.view(call));
  }

  /** Whoever closes the app in the middle of a call can't end it, and would be busy for ever. */
  private watch(call: StoredCall, absence = 0): void {
    this.portal.later(PRESENCE_MS, () => {
      if (call.status !== "accepted") return;
      // One absent side is enough. A single check that finds both present sets the count back to
      // 0.
      const isAbsent = partiesOf(call).some((userId) => !this.options.isPresent(userId));
      if (isAbsent && absence + 1 === LONGEST_ABSENCE) this.finish(call, "failed");
      else this.watch(call, isAbsent ? absence + 1 : 0);
    });
  }

  private tell(type: "call.ringing" | "call.accepted" | "call.ended", call: StoredCall): void {
    for (const userId of partiesOf(call)) this.send(userId, { type, call: this.view(call) });
  }

  /**
   * Each event goes out twice: to the member's stream and to the listener given in the options.
   */
  private send(userId: string, event: CallEvent): void {
    this.portal.events.send(userId, () => event);
    this.options.onEvent(userId, event);
  }

  private push({ id, calleeId }: StoredCall, data: Record<string, string>): void {
    this.notifications.push(calleeId, "calls", { data: { ...data, callId: id } });
  }

  private party(userId: string): ChatCallParty {
    const { id, name, avatarUrl = null } = this.portal.members.ref(userId);
    return { id, name, avatarUrl };
  }
}

function partiesOf({ callerId, calleeId }: StoredCall): string[] {
  return [callerId, calleeId];
}

function isUnderWay({ status }: StoredCall): boolean {
  return status === "ringing" || status === "accepted";
}
