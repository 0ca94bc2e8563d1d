import * as v from "valibot";

import { INBOX_PAGE_SIZE, inboxItemSchema } from "./inbox-rules";

import type { ApiClient } from "@/shell/api/api-client";
import { amount, maybe, orNull, shownRows } from "@/shell/api/schema";
import { withQuery } from "@/shell/url";

const inboxPageSchema = v.object({
  /** Newest first, in the server's order. */
  items: shownRows(inboxItemSchema),
  nextCursor: maybe(v.string()),
  /** All unread notifications of the member, not only those of the page. Null: the last one heard of holds. */
  unreadCount: orNull(amount),
});

export type InboxPage = v.InferOutput<typeof inboxPageSchema>;

export type InboxOptions = { limit?: number; cursor?: string | null; query?: string };

export type InboxApi = {
  inbox(options?: InboxOptions): Promise<InboxPage>;
  /** Without ids it marks every notification of the member. */
  markRead(ids?: string[]): Promise<unknown>;
  unreadCount(): Promise<{ unreadCount: number }>;
};

export function createInboxApi(api: ApiClient): InboxApi {
  return {
    inbox: (options) => api.request(inboxPath(options), { reply: inboxPageSchema }),
    markRead: (ids) => api.request("/notifications/inbox/read", { method: "POST", body: ids ? { ids } : {} }),
    unreadCount: () =>
      api.request("/notifications/unread-count", { reply: v.object({ unreadCount: amount }) }),
  };
}

export function inboxPath({ limit = INBOX_PAGE_SIZE, cursor, query }: InboxOptions = {}): string {
  return withQuery("/notifications/inbox", { limit, cursor, q: query?.trim() });
}
