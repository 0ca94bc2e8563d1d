import { router } from "expo-router";
import { useEffect, useEffectEvent, useRef, useState } from "react";

import { afterNews, onCandidateNews, type CandidateNews } from "../candidate-news";
import type { IntentionType, RecommendationItem, RecommendationsPage } from "../records";
import { describeUnionError, isNotFound, type RecommendationFilters, type UnionApi } from "../union-api";
import { useSwipeOutbox } from "../use-swipe-outbox";
import { createFeedPages, type FeedPage } from "./feed-pages";

import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";
import { usePagedList } from "@/shell/lists/use-paged-list";
import { useStore } from "@/shell/store";
import { useWhenInFront } from "@/shell/use-when-in-front";

type Options = {
  unionApi: Pick<UnionApi, "recommendations">;
  /** What a collection looks for. */
  startWith: RecommendationFilters;
  /** The entry has led here: should the portal know no such member, it must not lead here again. */
  cameFromEntry: boolean;
};

type Deck = {
  isOpen: boolean;
  /** Another number stands for a fresh deck. */
  opening: number;
  /** Whose card it begins with; the first one's by default. */
  startId: string | null;
  /** How many swipes had been made before. */
  takenBefore: number;
  /** Whom the member has asked from their own cards since. A pass there, to get on, would withdraw it. */
  asked: readonly string[];
};

const NO_DECK: Deck = { isOpen: false, opening: 0, startId: null, takenBefore: 0, asked: [] };

/** The candidates for the grid and the deck over it. */
export function useRecommendations({ unionApi, startWith, cameFromEntry }: Options) {
  const outbox = useSwipeOutbox();
  const [pages] = useState(() => createFeedPages(unionApi, outbox));
  // The same filters chosen again are another search: it loads anew.
  const [{ filters, search }, setSearch] = useState({ filters: startWith, search: 1 });
  const [latest, setLatest] = useState<FeedPage | null>(null);
  const [intentionCounts, setIntentionCounts] = useState<RecommendationsPage["intentionCounts"]>(null);
  const [deck, setDeck] = useState(NO_DECK);
  const hasOpenedItself = useRef(false);
  const afterFirstPage = useRef<((failure: string | null) => void)[]>([]);
  const whenInFront = useWhenInFront();

  const endFirstPage = (failure: string | null) => {
    for (const tell of afterFirstPage.current.splice(0)) tell(failure);
  };
  const buildDeck = (change: Partial<Deck>) => {
    const { taken: takenBefore } = outbox.get();
    const fresh = { startId: null, asked: [], takenBefore };
    setDeck((deck) => ({ ...deck, ...fresh, ...change, opening: deck.opening + 1 }));
  };

  const list = usePagedList<RecommendationItem, number, FeedPage>({
    listKey: String(search),
    fetchPage: (page) => pages.load(filters, page),
    keyOf: ({ user }) => user.id,
    describeError(error, page) {
      if (page === "more") return describeUnionError(error, "Не удалось загрузить ещё анкеты.");
      const message = describeUnionError(error, "Не удалось загрузить анкеты.");
      if (isNotFound(error)) whenInFront(() => router.replace(cameFromEntry ? "/union?from=feed" : "/union"));
      endFirstPage(message);
      return message;
    },
    onPage(page) {
      setLatest(page);
      if (!page.isFirst) return;
      setIntentionCounts(page.intentionCounts);
      const opensItself = !hasOpenedItself.current && page.items.length > 0;
      if (opensItself) hasOpenedItself.current = true;
      buildDeck(opensItself ? { isOpen: true } : {});
      endFirstPage(null);
    },
  });
  const { items } = list;

  const hear = useEffectEvent((news: CandidateNews) => {
    const { userId, kind } = news;
    list.change((shown) => afterNews(shown, news));
    if (kind === "requested") setDeck((deck) => ({ ...deck, asked: [...deck.asked, userId] }));
    if (kind === "decided" || kind === "requested" || !items?.some(({ user }) => user.id === userId)) return;
    setLatest((page) => page && { ...page, total: Math.max(0, page.total - 1) });
  });
  useEffect(() => onCandidateNews((news) => hear(news)), []);

  const deckItems = items && items.filter(({ user }) => !deck.asked.includes(user.id));

  // A deck that is being looked through stays as it is.
  useReloadWhenOnline(list.error !== null && !(deck.isOpen && items), list.load);

  // The last card may have gone just now: before the deck says that these were all, the portal is asked once more.
  const mayFindMore = useStore({
    subscribe: outbox.subscribe,
    get: () =>
      deck.isOpen &&
      deckItems !== null &&
      latest !== null &&
      pages.left() > latest.leftBefore &&
      outbox.get().taken - deck.takenBefore >= deckItems.length,
  });
  const loadMore = () => {
    if (mayFindMore) list.reopen(1);
    list.loadMore();
  };

  const lookFor = (change: (filters: RecommendationFilters) => RecommendationFilters) =>
    setSearch(({ filters, search }) => ({ filters: change(filters), search: search + 1 }));

  return {
    ...list,
    filters,
    applyFilters(wanted: RecommendationFilters) {
      setIntentionCounts(null);
      lookFor(() => wanted);
    },
    /** They hold whichever goals are chosen, and so they stay: the chips don't move under the member's finger. */
    intentionCounts,
    chooseIntentions: (chosen: readonly IntentionType[]) =>
      lookFor(({ intentions: _, ...others }) =>
        chosen.length > 0 ? { ...others, intentions: chosen } : others,
      ),
    /** As many as the portal has found, and never fewer than are shown. */
    total: Math.max(latest?.total ?? 0, items?.length ?? 0),
    loadMore,
    deck,
    deckItems,
    openDeck(startId: string | null) {
      // The answer to a refresh would take the card away under the member's finger.
      list.stop();
      buildDeck({ isOpen: true, startId });
    },
    closeDeck: () => setDeck((deck) => ({ ...deck, isOpen: false })),
    mayFindMore,
    /** Done when the new round has loaded: null, or the words for what failed. */
    loadNewCycle: () =>
      new Promise<string | null>((resolve) => {
        afterFirstPage.current.push(resolve);
        list.load();
      }),
  };
}
