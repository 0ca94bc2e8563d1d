import { useState } from "react";

import { createPeopleApi, type PersonCard } from "./people-api";
import { canLoadMore, PEOPLE_SEARCH_PAGE_SIZE } from "./people-search";

import { screenErrorText } from "@/shell/api/error-text";
import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";
import type { ListPage } from "@/shell/lists/paged-list";
import { usePagedList } from "@/shell/lists/use-paged-list";
import { useSession } from "@/shell/session/session-context";
import { createStore } from "@/shell/store";

type Page = ListPage<PersonCard, number> & { query: string };

/** The portal's members, and the search among them. */
export function useDirectory() {
  const people = createPeopleApi(useSession().api);
  // Apart from the screen's state, so that typing draws the search box alone.
  const [text] = useState(() => createStore(""));
  const [query, setQuery] = useState("");

  const { items, firstPage, error, load, refresh, loadMore, retryMore, ...list } = usePagedList<
    PersonCard,
    number,
    Page
  >({
    listKey: query.trim(),
    keepFormerList: true,
    fetchPage: async (next) => {
      const { items, page, hasMore } = await people.search({
        q: query,
        page: next ?? 1,
        pageSize: PEOPLE_SEARCH_PAGE_SIZE,
      });
      return { items, next: hasMore ? page + 1 : null, query };
    },
    keyOf: ({ userId }) => userId,
    describeError: (failure) =>
      screenErrorText("components/people/people-directory-section", failure, "Не удалось выполнить поиск"),
  });
  const foundFor = firstPage?.query ?? "";

  /** Asks for what the box holds: another text is another list, the same one loads anew. */
  const ask = (loadAnew: () => void) => () => {
    if (text.get().trim() === query.trim()) loadAnew();
    setQuery(text.get());
  };
  const search = ask(load);
  useReloadWhenOnline(error !== null, search);
  const goesOn = () => canLoadMore({ typed: text.get(), asked: query, shown: foundFor });

  return {
    ...list,
    people: items,
    error,
    text,
    query,
    /** The search whose results are shown, which may not be the newest one yet. */
    foundFor,
    setQuery,
    search,
    refresh: ask(refresh),
    clear: () => {
      text.set("");
      search();
    },
    loadMore: () => {
      if (goesOn()) loadMore();
    },
    retryMore: () => (goesOn() ? retryMore() : search()),
  };
}
