import { useRouter } from "expo-router";
import { useState } from "react";

import { createInboxApi } from "./inbox-api";
import {
  buildInboxSections,
  INBOX_PAGE_SIZE,
  markAllItemsRead,
  markItemRead,
  reloadSize,
  unreadSectionCount,
  type InboxItem,
  type InboxSection,
} from "./inbox-rules";
import { describeInboxError, describeInboxMoreError } from "./inbox-texts";
import { decreaseUnreadCount, setUnreadCount, useUnreadCount } from "./unread-count";

import { serviceUrl } from "@/services/portal-services";
import { logErrorDetails } from "@/shell/api/error-text";
import type { ListPage } from "@/shell/lists/paged-list";
import { usePagedList } from "@/shell/lists/use-paged-list";
import { openWebPortal, portalOpener } from "@/shell/portal/open-web-portal";
import { inboxDestination } from "@/shell/push/notification-target";
import { openDestination } from "@/shell/push/open-destination";
import { noteFollowedNews } from "@/shell/push/update-news";
import { useSession } from "@/shell/session/session-context";
import { createStore } from "@/shell/store";
import { useInView } from "@/shell/use-app-in-front";
import { appVariant } from "@/shell/variant/app-variant";

const NEWS_PATH = "/updates/news";

type Page = ListPage<InboxItem, string> & { unreadCount: number | null; query: string; loadedAt: Date };

/** The member's notifications, asked for anew whenever the screen comes to the front. */
export function useInbox() {
  const router = useRouter();
  const focused = useInView();
  const inbox = createInboxApi(useSession().api);
  const total = useUnreadCount();
  // Apart from the screen's state, so that typing draws the search field alone.
  const [searchText] = useState(() => createStore(""));
  const [query, setQuery] = useState("");
  const [siteError, setSiteError] = useState<string | null>(null);

  const { items, firstPage, loading, load, change, ...list } = usePagedList<InboxItem, string, Page>({
    listKey: query,
    keepFormerList: true,
    enabled: focused,
    fetchPage: async (cursor, shown) => {
      // Whoever has read further down keeps their place.
      const isSame = cursor === null && shown.firstPage?.query === query;
      const limit = isSame ? reloadSize(shown.items?.length ?? 0) : INBOX_PAGE_SIZE;
      const page = await inbox.inbox({ limit, cursor, query });
      const { items, nextCursor, unreadCount } = page;
      return { items, next: nextCursor || null, unreadCount, query, loadedAt: new Date() };
    },
    keyOf: ({ id }) => id,
    describeError: (error, page) => {
      logErrorDetails("app/notifications", error);
      return page === "first" ? describeInboxError(error) : describeInboxMoreError(error);
    },
    onPage: ({ unreadCount }) => {
      if (unreadCount !== null) setUnreadCount(unreadCount);
    },
  });

  // The search whose result is shown, which may not be the latest one yet.
  const foundFor = firstPage?.query ?? "";
  const searchActive = foundFor.trim() !== "";

  const openSite = async (path: string) => {
    setSiteError(null);
    const result = await openWebPortal(serviceUrl(appVariant().webOrigin, path), portalOpener);
    if (result.kind === "failed") setSiteError(result.message);
  };

  const open = (item: InboxItem) => {
    setSiteError(null);
    if (item.readAt === null) {
      change((shown) => markItemRead(shown, item.id, new Date()));
      decreaseUnreadCount();
      inbox.markRead([item.id]).then(
        // The answer that was on its way may not know of the mark.
        () => loading && load(),
        () => undefined,
      );
    }
    noteFollowedNews(item.url);
    const destination = inboxDestination(item.url);
    if (destination.kind === "site") void openSite(destination.path);
    else openDestination(router, { pathname: destination.pathname, params: destination.params });
  };

  const markAllRead = () => {
    change((shown) => markAllItemsRead(shown, new Date()));
    setUnreadCount(0);
    inbox.markRead().then(load, () => undefined);
  };

  return {
    ...list,
    sections: items && firstPage ? withOwnKeys(buildInboxSections(items, firstPage.loadedAt)) : null,
    now: firstPage?.loadedAt ?? null,
    unreadCount: unreadSectionCount({ items: items ?? [], total, searchActive }),
    loading,
    load,
    searchText,
    query,
    search: setQuery,
    foundFor,
    searchActive,
    siteError,
    open,
    openNews: () => void openSite(NEWS_PATH),
    markAllRead,
  };
}

/** The list draws by key, and a day may come back after another. The read ones keep theirs when "Новое" goes. */
function withOwnKeys(sections: readonly InboxSection[]): InboxSection[] {
  const first = sections[0]?.unread ? 1 : 0;
  return sections.map((section, index) => ({ ...section, key: `${index - first} ${section.key}` }));
}
