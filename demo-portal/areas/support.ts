import { randomUUID } from "node:crypto";

import type { Portal } from "../portal";
import { readOneOf, readText } from "../server/input";
import { PortalError } from "../server/portal-error";
import type { Notifications } from "./notifications";
import { seedTickets } from "./support-seed";

import type { SupportThread, SupportTicketMessage } from "@/services/support/support-api";
import { SUPPORT_MESSAGE_MAX, SUPPORT_SUBJECT_MAX } from "@/services/support/support-tickets";
import { TICKET_CATEGORY_ORDER } from "@/services/support/ticket-labels";

const HOUR_MS = 60 * 60 * 1000;
const TICKETS_AN_HOUR = 5;
const ANSWERS_AFTER_MS = 4000;

/** The members' tickets, and a helper who answers each message after a while. */
export function supportArea(portal: Portal, notifications: Notifications): void {
  const { routes } = portal;
  let tickets = new Map<string, SupportThread[]>();
  let lastNumber = 0;
  portal.onSeed(({ kind }) => {
    tickets = kind === "full" ? seedTickets() : new Map();
    lastNumber = 107;
  });

  /** The latest news first. */
  const ticketsOf = (userId: string): SupportThread[] =>
    (tickets.get(userId) ?? []).sort((one, other) => other.lastMessageAt.localeCompare(one.lastMessageAt));

  const add = (
    ticket: SupportThread,
    message: Pick<SupportTicketMessage, "authorType" | "authorName" | "body">,
  ) => {
    const createdAt = new Date().toISOString();
    ticket.messages.push({ id: randomUUID(), createdAt, ...message });
    ticket.lastMessageAt = createdAt;
  };

  const answerLater = (userId: string, ticket: SupportThread) =>
    portal.later(ANSWERS_AFTER_MS, () => {
      const body =
        ticket.firstResponseAt === null
          ? "Здравствуйте! Спасибо, что написали. Уже смотрим, в чём дело. Повторяется ли это сейчас?"
          : "Спасибо, это помогло найти причину. Проверьте, пожалуйста, ещё раз.";
      add(ticket, { authorType: "admin", authorName: "Светлана", body });
      ticket.firstResponseAt ??= ticket.lastMessageAt;
      ticket.status = "waiting_user";
      notifications.notify(userId, {
        title: "Поддержка ответила",
        body: `Обращение № ${ticket.number}: ${ticket.subject}`,
        category: "support",
        url: `/support/${ticket.id}`,
      });
    });

  const find = (userId: string, ticketId: string): SupportThread => {
    const ticket = ticketsOf(userId).find(({ id }) => id === ticketId);
    if (!ticket) throw new PortalError(404, "Такого обращения нет");
    return ticket;
  };

  routes.member("GET /support/my/tickets", (_exchange, { id }) => {
    const items = ticketsOf(id).map(({ messages: _messages, ...ticket }) => ticket);
    return { items, openCount: items.filter(({ status }) => !/^(resolved|closed)$/.test(status)).length };
  });

  routes.member("GET /support/my/tickets/{id}", (exchange, { id }) => find(id, exchange.param("id")));

  routes.member("POST /support/my/tickets/{id}/messages", (exchange, { id, name }) => {
    const ticket = find(id, exchange.param("id"));
    const body = readText(exchange.json().body, "Сообщение", SUPPORT_MESSAGE_MAX);
    if (ticket.status === "closed") throw new PortalError(400, "Обращение закрыто — напишите новое");
    add(ticket, { authorType: "user", authorName: name, body });
    ticket.status = "in_progress";
    answerLater(id, ticket);
    return ticket;
  });

  routes.member("POST /support/tickets", (exchange, { id, name }) => {
    const { subject, category, message } = exchange.json();
    const recent = ticketsOf(id).filter(({ createdAt }) => Date.parse(createdAt) > Date.now() - HOUR_MS);
    if (recent.length >= TICKETS_AN_HOUR) throw new PortalError(429, "Не больше пяти обращений в час");
    const createdAt = new Date().toISOString();
    lastNumber += 1;
    const ticket: SupportThread = {
      id: `ticket-${lastNumber}`,
      number: lastNumber,
      subject: readText(subject, "Тема", SUPPORT_SUBJECT_MAX),
      status: "open",
      category: readOneOf(category, "О чём", TICKET_CATEGORY_ORDER),
      createdAt,
      lastMessageAt: createdAt,
      firstResponseAt: null,
      messages: [],
    };
    add(ticket, {
      authorType: "user",
      authorName: name,
      body: readText(message, "Текст", SUPPORT_MESSAGE_MAX),
    });
    tickets.set(id, [ticket, ...ticketsOf(id)]);
    answerLater(id, ticket);
    return { number: ticket.number };
  });
}
