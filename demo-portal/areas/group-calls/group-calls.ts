/*
 * Puts group calls on the portal's routes and joins two parts that need each other: the calls
 * themselves, and the company that plays members whom nobody is signed in as. A request finds its
 * call through the member who asks, has its body read, and then goes to the calls, whose events
 * reach the company through onEvent. Seeding fills both, and the seeded members are held in their
 * seats.
 */
import { callSignalSchema } from "@/calls/call-records";
import type { GroupCall, GroupSignal } from "@/group-calls/group-call-records";
import { read } from "@/shell/api/schema";

import type { StoredMember } from "../../members";
import type { Portal } from "../../portal";
import type { Exchange } from "../../server/exchange";
import { readFlag, readText } from "../../server/input";
import { PortalError } from "../../server/portal-error";
import type { Chat } from "../chat/chat-actions";
import { Company } from "./company";
import { ABSENCE_MS, GroupCalls, type SeatChange, type StoredGroupCall } from "./group-call-actions";
import { seedGroupCalls } from "./seed";

export function groupCallsArea(portal: Portal, chat: Chat, absenceMs = ABSENCE_MS): GroupCalls {
  const { routes } = portal;
  // The two arrows name company before it exists. That works because they read it when called, so
  // no call may change until the constant below is set.
  const calls: GroupCalls = new GroupCalls(portal, chat, {
    absenceMs,
    isHeld: (userId) => company.holds(userId),
    onEvent: (userId, event) => company.hear(userId, event),
  });
  const company = new Company(portal, calls, (userId) => chat.store.isAlone(userId));
  portal.onSeed(({ kind }) => {
    const seeded = kind === "full" ? seedGroupCalls(chat.store) : [];
    calls.reset(seeded);
    // Done in the same turn as reset, before the first check can come, so seeded members aren't
    // taken for absent.
    for (const call of seeded) for (const userId of call.seats.keys()) company.hold(call, userId);
  });
  portal.onStop(() => company.leaveAll());
  // Goes through the ordinary leave, so the others are told and an emptied call ends.
  portal.forces.set("dropParticipant", (value) => {
    const userId = readText(value, "dropParticipant", 200);
    const call = calls.of(userId);
    if (!call) throw new PortalError(404, "Этот участник не в групповом звонке");
    calls.leave(call, userId);
  });

  // Each route with an id starts here, so someone outside the conversation gets the same 404 as
  // for an unknown id.
  const callOf = (exchange: Exchange, { id }: StoredMember): StoredGroupCall =>
    calls.find(exchange.param("id"), id);

  routes.member("GET /chat/group-calls/active", ({ query }, { id }): { call: GroupCall | null } => {
    const conversationId = query.get("conversationId");
    // Entering the conversation comes first, so the store can turn the member away before the call
    // is looked up.
    const call =
      conversationId === null
        ? calls.of(id)
        : calls.liveIn(chat.store.enter(conversationId, id).conversation.id);
    return { call: call && calls.view(call) };
  });

  routes.member("POST /chat/group-calls", (exchange, { id }): GroupCall => {
    const conversationId = readText(exchange.json().conversationId, "Беседа", 200);
    return calls.view(calls.start(chat.store.enter(conversationId, id).conversation, id));
  });

  routes.member("POST /chat/group-calls/{id}/join", (exchange, member): GroupCall =>
    calls.view(calls.join(callOf(exchange, member), member.id)),
  );

  routes.member("POST /chat/group-calls/{id}/leave", (exchange, member) =>
    calls.leave(callOf(exchange, member), member.id),
  );

  routes.member("POST /chat/group-calls/{id}/heartbeat", (exchange, member): GroupCall => {
    const call = callOf(exchange, member);
    calls.heartbeat(call, member.id);
    return calls.view(call);
  });

  routes.member("POST /chat/group-calls/{id}/state", (exchange, member) =>
    calls.change(callOf(exchange, member), member.id, readChange(exchange.json())),
  );

  routes.member("POST /chat/group-calls/{id}/signal", (exchange, member) => {
    const call = callOf(exchange, member);
    const { toUserId, signal: sent, clientSignalId } = exchange.json();
    const signal = read(callSignalSchema, sent);
    if (!signal) throw new PortalError(400, "Сигнал звонка не разобран");
    const [to, signalId] = [
      readText(toUserId, "toUserId", 200),
      readText(clientSignalId, "clientSignalId", 200),
    ];
    calls.signal(call, member.id, to, signal, signalId);
  });

  // A missing or unreadable after becomes 0, which asks for everything kept so far.
  routes.member("GET /chat/group-calls/{id}/signals", (exchange, member): { signals: GroupSignal[] } => ({
    signals: calls.signals(callOf(exchange, member), member.id, Number(exchange.query.get("after")) || 0),
  }));

  return calls;
}

/**
 * One request makes one kind of change: muted wins over screen, and screen over video. { screen:
 * false, video: true } goes back to the camera, and ending the screen without a readable video
 * flag is left to readFlag to judge.
 */
function readChange({ muted, video, screen }: Record<string, unknown>): SeatChange {
  if (muted !== undefined) return { muted: readFlag(muted, "muted") };
  if (screen === undefined) return { video: readFlag(video, "video") };
  return readFlag(screen, "screen") ? { screen: true } : { screen: false, video: readFlag(video, "video") };
}
