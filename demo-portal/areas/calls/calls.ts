import {
  callSignalSchema,
  type ChatCall,
  type IceServersReply,
  type RelayedSignal,
} from "@/calls/call-records";
import { read } from "@/shell/api/schema";

import type { Portal } from "../../portal";
import { readOneOf, readText } from "../../server/input";
import { PortalError } from "../../server/portal-error";
import type { Chat } from "../chat/chat-actions";
import type { Notifications } from "../notifications";
import { Calls, RING_MS } from "./call-actions";
import { seedCalls } from "./seed";
import { StandIns } from "./stand-ins";

const KINDS = ["audio", "video"] as const;

export function callsArea(portal: Portal, chat: Chat, notifications: Notifications, ringMs = RING_MS): void {
  const { routes, events } = portal;
  // Two of these callbacks name standIns, which is declared further down. That works as long as
  // Calls doesn't run them inside its constructor, where they would throw a ReferenceError.
  const calls: Calls = new Calls(portal, chat, notifications, {
    ringMs,
    isPresent: (userId) => events.isOnline(userId) || standIns.isTalking(userId),
    onEvent: (userId, event) => standIns.hear(userId, event),
  });
  const standIns = new StandIns(portal, calls, (userId) => chat.store.isAlone(userId));
  // seedCalls looks up direct conversations, so the chat store has to be filled before this
  // handler runs. Any seed other than "full" starts with no calls.
  portal.onSeed(({ kind }) => calls.reset(kind === "full" ? seedCalls(chat.store) : []));
  portal.onStop(() => standIns.leaveAll());

  // Browsers on one machine find each other by themselves.
  routes.member("GET /chat/calls/ice-servers", (): IceServersReply => ({
    iceServers: [],
    turnConfigured: false,
  }));

  routes.member("GET /chat/calls/history", (_exchange, member): ChatCall[] =>
    calls.of(member.id).map((call) => calls.view(call)),
  );

  routes.member("GET /chat/calls/active", (_exchange, member): { call: ChatCall | null } => {
    const call = calls.active(member.id);
    return { call: call && calls.view(call) };
  });

  routes.member("POST /chat/calls", (exchange, member): ChatCall => {
    const { conversationId, kind } = exchange.json();
    // Throws a 403 for whoever has no visible place in the conversation, before any call is
    // started.
    const { conversation } = chat.store.enter(readText(conversationId, "Беседа", 200), member.id);
    return calls.view(calls.start(conversation, member.id, readOneOf(kind, "Вид звонка", KINDS)));
  });

  routes.member("POST /chat/calls/{id}/accept", (exchange, member) =>
    calls.accept(calls.find(exchange.param("id"), member.id), member.id),
  );

  routes.member("POST /chat/calls/{id}/decline", (exchange, member) =>
    calls.decline(calls.find(exchange.param("id"), member.id), member.id),
  );

  routes.member("POST /chat/calls/{id}/end", (exchange, member) =>
    calls.end(calls.find(exchange.param("id"), member.id), member.id, exchange.json().reason === "network"),
  );

  routes.member("POST /chat/calls/{id}/signal", (exchange, member) => {
    const call = calls.find(exchange.param("id"), member.id);
    const body = exchange.json();
    const signal = read(callSignalSchema, body.signal);
    if (!signal) throw new PortalError(400, "Сигнал звонка не разобран");
    calls.signal(call, member.id, signal, readText(body.clientSignalId, "clientSignalId", 200));
  });

  routes.member("GET /chat/calls/{id}/signals", (exchange, member): { signals: RelayedSignal[] } => {
    const call = calls.find(exchange.param("id"), member.id);
    // A missing or unreadable number becomes 0. Signals are numbered from 1, so 0 leaves none of
    // them out.
    return { signals: calls.signals(call, member.id, Number(exchange.query.get("after")) || 0) };
  });

  routes.page("POST /demo/call", (exchange): ChatCall => {
    const { fromUserId, toUserId, kind } = exchange.json();
    const callerId = readText(fromUserId, "fromUserId", 200);
    const conversation = chat.store.findDirect(callerId, readText(toUserId, "toUserId", 200));
    if (!conversation) throw new PortalError(404, "У этих участников нет личной беседы");
    return calls.view(standIns.call(conversation, callerId, readOneOf(kind, "kind", KINDS)));
  });
}
