import * as v from "valibot";

import { AUDIENCE_STAGES } from "@/contracts/audience-stages";
import type { ApiClient } from "@/shell/api/api-client";
import { amount, flag, id, maybe, orNull, rows, shownRows, textOr, time } from "@/shell/api/schema";
import { pathSegment } from "@/shell/path-segment";
import { withQuery } from "@/shell/url";

const NAMELESS = "Участник";
const words = maybe(v.string());

/** The ways to reach a member. A blank one counts as not given. */
export const contactsSchema = v.object({
  messengers: maybe(v.object({ telegram: words, whatsapp: words, mx: words, phone: words })),
  socialLinks: maybe(
    v.object({
      instagram: words,
      telegram: words,
      x: words,
      facebook: words,
      linkedin: words,
      vk: words,
      tiktok: words,
      youtube: words,
      website: words,
    }),
  ),
});

const personCardSchema = v.object({
  userId: id,
  name: textOr(NAMELESS),
  avatarUrl: words,
  headline: words,
  statusLine: words,
  city: words,
  country: words,
  isVerifiedDevotee: flag,
  isPhotoVerified: flag,
});

const personSchema = v.object({
  ...personCardSchema.entries,
  ashram: orNull(v.picklist(["brahmachari", "grihastha", "vanaprastha", "sannyasi"])),
  format: v.fallback(v.picklist(["online", "offline", "any"]), "any"),
  spiritualStage: orNull(v.picklist(AUDIENCE_STAGES)),
  languages: v.fallback(rows(id), []),
  about: words,
  offers: words,
  tags: v.fallback(rows(v.object({ id, nameRu: id })), []),
  /** Null until they are open to this member. */
  contacts: maybe(contactsSchema),
});

const searchPageSchema = v.object({
  items: shownRows(personCardSchema),
  page: v.fallback(v.number(), 1),
  hasMore: flag,
});

const contactRequestSchema = v.object({
  id,
  direction: v.picklist(["incoming", "outgoing"]),
  status: v.picklist(["pending", "accepted", "declined", "cancelled"]),
  /** Who asked, or who was asked. */
  user: v.object({
    userId: id,
    name: textOr(NAMELESS),
    avatarUrl: words,
    headline: words,
    city: words,
  }),
  message: words,
  createdAt: time,
  respondedAt: words,
  /** Null until the request is accepted. */
  contacts: maybe(contactsSchema),
});

const requestsSchema = v.object({
  /** Without it, only the server can refuse. */
  remainingToday: v.fallback(amount, Infinity),
  incoming: rows(contactRequestSchema),
  outgoing: rows(contactRequestSchema),
});

export type PersonContacts = v.InferOutput<typeof contactsSchema>;
/** A member as the directory shows them. */
export type PersonCard = v.InferOutput<typeof personCardSchema>;
/** A member as their own screen shows them. */
export type Person = v.InferOutput<typeof personSchema>;
export type PeopleSearchPage = v.InferOutput<typeof searchPageSchema>;
export type ContactRequest = v.InferOutput<typeof contactRequestSchema>;
export type PeopleRequests = v.InferOutput<typeof requestsSchema>;

export type PeopleSearch = { q?: string; page?: number; pageSize?: number };

export type PeopleApi = {
  search(search: PeopleSearch, signal?: AbortSignal): Promise<PeopleSearchPage>;
  card(userId: string): Promise<Person>;
  /** These and the following answer all requests as they then are. */
  requests(): Promise<PeopleRequests>;
  createRequest(body: { toUserId: string; message: string | null }): Promise<PeopleRequests>;
  respond(requestId: string, body: { accept: boolean }): Promise<PeopleRequests>;
  cancelRequest(requestId: string): Promise<PeopleRequests>;
};

export function createPeopleApi(api: ApiClient): PeopleApi {
  const requestPath = (requestId: string) => `/chat/people/requests/${pathSegment(requestId)}`;
  return {
    search: (search, signal) =>
      api.request(`/chat/people/search${buildPeopleSearchQuery(search)}`, {
        signal,
        reply: searchPageSchema,
      }),
    card: (userId) => api.request(`/chat/people/users/${pathSegment(userId)}`, { reply: personSchema }),
    requests: () => api.request("/chat/people/requests", { reply: requestsSchema }),
    createRequest: (body) =>
      api.request("/chat/people/requests", { method: "POST", body, reply: requestsSchema }),
    respond: (requestId, body) =>
      api.request(`${requestPath(requestId)}/respond`, { method: "POST", body, reply: requestsSchema }),
    cancelRequest: (requestId) =>
      api.request(requestPath(requestId), { method: "DELETE", reply: requestsSchema }),
  };
}

/** The first page needs no number. */
export function buildPeopleSearchQuery({ q, page, pageSize }: PeopleSearch): string {
  return withQuery("", {
    q: q?.trim(),
    page: page !== undefined && page > 1 ? page : null,
    pageSize: pageSize || null,
  });
}
