import * as v from "valibot";

import type { SupportTicketCategory } from "./ticket-labels";

import type { ApiClient } from "@/shell/api/api-client";
import { isRefusal } from "@/shell/api/refusal";
import { count, id, maybe, orNull, shownRows, text } from "@/shell/api/schema";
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
  /** Requests whose answer was lost, each with the tickets that there were before. */
  const doubtful = new Map<string, ReadonlySet<string>>();
  const ticketPath = (ticketId: string) => `/support/my/tickets/${pathSegment(ticketId)}`;
  const listMine = () => api.request("/support/my/tickets", { reply: listSchema });

  return {
    listMine,
    get: (ticketId) => api.request(ticketPath(ticketId), { reply: threadSchema }),
    reply: (ticketId, body) =>
      api.request(`${ticketPath(ticketId)}/messages`, {
        method: "POST",
        body: { body },
        reply: threadSchema,
      }),

    async create(request) {
      const key = JSON.stringify(request);
      const { items } = await listMine();
      const former = doubtful.get(key) ?? new Set(items.map((ticket) => ticket.id));
      const arrived = items.find(
        (ticket) =>
          !former.has(ticket.id) &&
          ticket.subject === request.subject &&
          ticket.category === request.category,
      );
      if (arrived) return { number: arrived.number, id: arrived.id };

      const { number } = await api
        .request("/support/tickets", { method: "POST", body: request, reply: createdSchema })
        .catch((error: unknown) => {
          if (!isRefusal(error)) doubtful.set(key, former);
          throw error;
        });
      const now = await listMine().catch(() => null);
      return { number, id: now?.items.find((ticket) => ticket.number === number)?.id ?? null };
    },
  };
}
