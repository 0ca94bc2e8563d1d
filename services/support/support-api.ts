import * as v from "valibot";

import type { SupportTicketCategory } from "./ticket-labels";

import type { ApiClient } from "@/shell/api/api-client";
import { count, id, maybe, orNull, rows, shownRows, text } from "@/shell/api/schema";
import { createOnceSender } from "@/shell/api/send-once";
import { pathSegment } from "@/shell/path-segment";

const ticketSchema = v.object({
  id,
  number: v.pipe(v.number(), v.safeInteger()),
  subject: text,
  /** These two may be newer than this app. */
  status: text,
  category: text,
  createdAt: text,
  lastMessageAt: text,
  /** Null while support hasn't answered. */
  firstResponseAt: maybe(id),
});

const messageSchema = v.object({
  id,
  /** "admin" is someone from support, anything else the member. */
  authorType: text,
  authorName: maybe(id),
  body: text,
  createdAt: text,
});

const threadSchema = v.object({ ...ticketSchema.entries, messages: shownRows(messageSchema) });
const listSchema = v.object({ items: shownRows(ticketSchema), openCount: count });
/** Only to find a new ticket in: one that can't be read must not keep it from being sent. */
const knownSchema = v.object({ items: v.fallback(rows(ticketSchema), []) });
/** The ticket is made, whatever else the answer says. */
const createdSchema = v.fallback(v.object({ number: orNull(v.number()) }), { number: null });

export type SupportTicket = v.InferOutput<typeof ticketSchema>;
export type SupportTicketMessage = v.InferOutput<typeof messageSchema>;
export type SupportThread = v.InferOutput<typeof threadSchema>;
export type SupportTicketList = v.InferOutput<typeof listSchema>;

export type CreateSupportTicketRequest = {
  subject: string;
  category: SupportTicketCategory;
  message: string;
};
/** The id is null when the new ticket couldn't be found among the member's. */
export type CreatedSupportTicket = { number: number | null; id: string | null };

export type SupportApi = {
  listMine(): Promise<SupportTicketList>;
  get(ticketId: string): Promise<SupportThread>;
  reply(ticketId: string, body: string): Promise<SupportThread>;
  /** Fails only when nothing is known to have arrived. The same request again makes no second ticket. */
  create(request: CreateSupportTicketRequest): Promise<CreatedSupportTicket>;
};

export function createSupportApi(api: ApiClient): SupportApi {
  const ticketPath = (ticketId: string) => `/support/my/tickets/${pathSegment(ticketId)}`;
  const known = async () => (await api.request("/support/my/tickets", { reply: knownSchema })).items;

  const createOnce = createOnceSender<
    { request: CreateSupportTicketRequest; former: ReadonlySet<string> },
    CreatedSupportTicket
  >({
    async send({ request }) {
      const { number } = await api.request("/support/tickets", {
        method: "POST",
        body: request,
        reply: createdSchema,
      });
      const tickets = await known().catch(() => []);
      return { number, id: tickets.find((ticket) => ticket.number === number)?.id ?? null };
    },
    async look({ request: { subject, category }, former }) {
      const isNew = (ticket: SupportTicket) =>
        !former.has(ticket.id) && ticket.subject === subject && ticket.category === category;
      return (await known()).find(isNew) ?? null;
    },
    isSame: (one, other) => JSON.stringify(one.request) === JSON.stringify(other.request),
  });

  return {
    listMine: () => api.request("/support/my/tickets", { reply: listSchema }),
    get: (ticketId) => api.request(ticketPath(ticketId), { reply: threadSchema }),
    reply: (ticketId, body) =>
      api.request(`${ticketPath(ticketId)}/messages`, {
        method: "POST",
        body: { body },
        reply: threadSchema,
      }),
    create: async (request) =>
      createOnce({ request, former: new Set((await known()).map((ticket) => ticket.id)) }),
  };
}
