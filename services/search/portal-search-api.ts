/*
 * Sends one query to the searches for people, communities, chats and the portal's materials at
 * once, and gathers the answers in one object. Each request is wrapped so that a failure becomes a
 * value, which lets Promise.all wait for them all instead of stopping at the first rejection. That
 * hides cancellation too, so the signal is checked once the answers are in.
 */
import * as v from "valibot";

import { SEARCH_PER_GROUP, searchesChats } from "./portal-search";

import { createCommunitiesApi, type CommunitySearchPage } from "@/people/communities/communities-api";
import { createPeopleApi, type PeopleSearchPage } from "@/people/people-api";
import type { ApiClient } from "@/shell/api/api-client";
import { id, maybe, rows, shownRows, text, textOr } from "@/shell/api/schema";
import { withQuery } from "@/shell/url";

const chatSearchSchema = v.object({
  /** Several may belong to one conversation. */
  hits: shownRows(
    v.object({
      conversation: v.object({ id, title: textOr("Беседа") }),
      message: v.object({ body: text, author: v.object({ name: textOr("Участник") }) }),
    }),
  ),
});

/**
 * A list of unavailable services that doesn't fit the schema counts as empty, so it can't cost the
 * groups that were found.
 */
const portalSearchSchema = v.object({
  groups: shownRows(
    v.object({
      service: id,
      items: rows(
        v.object({ href: v.string(), title: id, subtitle: maybe(v.string()), body: maybe(v.string()) }),
      ),
    }),
  ),
  /** The services that didn't answer in time. */
  unavailable: v.fallback(rows(id), []),
});

export type ChatSearchReply = v.InferOutput<typeof chatSearchSchema>;
export type PortalSearchReply = v.InferOutput<typeof portalSearchSchema>;

export type SettledSearch<Reply> = { status: "ok"; data: Reply } | { status: "failed" };

/**
 * A skipped search is kept apart from a failed one, so that the view needn't name it among those
 * that didn't answer.
 */
export type SearchAnswers = {
  people: SettledSearch<PeopleSearchPage>;
  communities: SettledSearch<CommunitySearchPage>;
  /** Skipped when the query is too short for it. */
  chats: SettledSearch<ChatSearchReply> | { status: "skipped" };
  portal: SettledSearch<PortalSearchReply>;
};

export type SearchApi = {
  /** Searches everywhere at once; a search that fails costs its own answer alone. */
  search(query: string, signal: AbortSignal): Promise<SearchAnswers>;
};

/** The search was given up before all its answers were there. */
export class SearchCancelled extends Error {
  /**
   * Errors are named "Error" unless a subclass says otherwise.
   */
  override readonly name = "SearchCancelled";

  constructor() {
    super("Поиск отменён");
  }
}

export function createSearchApi(api: ApiClient): SearchApi {
  const people = createPeopleApi(api);
  const communities = createCommunitiesApi(api);
  return {
    async search(q, signal) {
      // The page size goes to people and communities alone; the other two requests carry just the
      // query, so their replies aren't limited here.
      const page = { q, pageSize: SEARCH_PER_GROUP };
      // The answers are taken apart by position below, so the order must match. A skipped chat
      // search still fills its place with a plain value, which Promise.all passes on.
      const answers = await Promise.all([
        settled(people.search(page, signal)),
        settled(communities.search(page, signal)),
        searchesChats(q)
          ? settled(api.request(withQuery("/chat/search", { q }), { signal, reply: chatSearchSchema }))
          : ({ status: "skipped" } as const),
        settled(api.request(withQuery("/assistant/search", { q }), { signal, reply: portalSearchSchema })),
      ]);
      // By now an aborted request looks like a failed one. Without this check a search that was
      // given up would be shown as one that got no answers.
      if (signal.aborted) throw new SearchCancelled();
      const [foundPeople, foundCommunities, chats, portal] = answers;
      return { people: foundPeople, communities: foundCommunities, chats, portal };
    },
  };
}

/**
 * The promise it returns doesn't reject. The reason for a failure is dropped here, so nothing
 * further on can tell one failure from another.
 */
function settled<Reply>(answer: Promise<Reply>): Promise<SettledSearch<Reply>> {
  return answer.then(
    (data) => ({ status: "ok", data }),
    () => ({ status: "failed" }),
  );
}
