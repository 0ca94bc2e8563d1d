import { INBOX_PAGE_SIZE, type InboxItem } from "./inbox-rules";

import type { ApiClient } from "@/shell/api/api-client";
import { withQuery } from "@/shell/url";

export type InboxPage = {
  /** Newest first, in the server's order. */
  items: InboxItem[];
  nextCursor?: string | null;
  /** All unread notifications of the member, not only those of the page. */
  unreadCount: number;
};

export type InboxOptions = { limit?: number; cursor?: string | null; query?: string };

export type InboxApi = {
  inbox(options?: InboxOptions): Promise<InboxPage>;
  /** Without ids it marks every notification of the member. */
  markRead(ids?: string[]): Promise<unknown>;
  unreadCount(): Promise<{ unreadCount: number }>;
};

export function createInboxApi(api: ApiClient): InboxApi {
  return {
    inbox: (options) => api.request(inboxPath(options)),
    markRead: (ids) => api.request("/notifications/inbox/read", { method: "POST", body: ids ? { ids } : {} }),
    unreadCount: () => api.request("/notifications/unread-count"),
  };
}

export function inboxPath({ limit = INBOX_PAGE_SIZE, cursor, query }: InboxOptions = {}): string {
  return withQuery("/notifications/inbox", { limit, cursor, q: query?.trim() });
}
