import { act, renderHook } from "@testing-library/react-native";

import { tellOfCandidate } from "../candidate-news";
import { candidates } from "../fake-candidates";
import type { RecommendationsPage } from "../records";
import type { Swipe } from "../swipe-outbox";
import type { RecommendationFilters } from "../union-api";
import { useRecommendations } from "./use-recommendations";

import { ApiError } from "@/shell/api/api-client";
import { createStore } from "@/shell/store";

const mockReplace = jest.fn();
let mockFocused: boolean;
jest.mock("expo-router", () => ({
  router: { replace: (...path: unknown[]) => mockReplace(...path) },
  useIsFocused: () => mockFocused,
}));
jest.mock("@/shell/connectivity/use-connectivity", () => ({ useReloadWhenOnline: jest.fn() }));

let mockOutbox: ReturnType<typeof fakeOutbox>;
jest.mock("../use-swipe-outbox", () => ({ useSwipeOutbox: () => mockOutbox }));

function fakeOutbox() {
  const state = createStore({ busy: false, taken: 0, lastSaved: null });
  const waiting: Swipe[] = [];
  let saved = () => {};
  return {
    ...state,
    waiting,
    unsaved: () => waiting,
    allSaved: () =>
      state.get().busy ? new Promise<void>((resolve) => (saved = resolve)) : Promise.resolve(),
    save: () =>
      act(async () => {
        state.set({ ...state.get(), busy: false });
        saved();
      }),
    take: (count: number) =>
      act(() => state.set({ ...state.get(), busy: true, taken: state.get().taken + count })),
  };
}

type Request = {
  filters: RecommendationFilters;
  /** One candidate a letter. */
  answer: (names: string, totalPages?: number) => Promise<void>;
  fail: (error: unknown) => Promise<void>;
};
let requests: Request[];
const unionApi = {
  recommendations: (filters: RecommendationFilters) =>
    new Promise<RecommendationsPage>((resolve, reject) => {
      const answer = (names: string, totalPages = 1) =>
        act(async () => {
          const items = candidates(...names);
          resolve({ items, total: names.length, page: 1, totalPages, intentionCounts: null });
        });
      requests.push({ filters, answer, fail: (error) => act(async () => reject(error)) });
    }),
};

function request(index: number): Request {
  const found = requests[index];
  if (!found) throw new Error(`Request ${index} was never sent`);
  return found;
}

function openFeed({ cameFromEntry = false } = {}) {
  const { result, rerender } = renderHook(() =>
    useRecommendations({ unionApi, startWith: {}, cameFromEntry }),
  );
  const shown = () => result.current.items?.map(({ user }) => user.id).join("") ?? null;
  return { feed: () => result.current, shown, rerender: () => rerender(undefined) };
}

beforeEach(() => {
  jest.clearAllMocks();
  mockFocused = true;
  mockOutbox = fakeOutbox();
  requests = [];
});

test("whoever a further page has skipped is asked for before everybody counts as seen", async () => {
  const { feed, shown } = openFeed();
  await request(0).answer("abc", 3);
  expect(feed().deck.isOpen).toBe(true);

  mockOutbox.take(2);
  act(() => feed().loadMore());
  // "d" and "e" have moved up into the first page.
  await request(1).answer("fg", 2);
  expect(feed().hasMore).toBe(true);
  act(() => feed().loadMore());
  expect(requests).toHaveLength(2);
  await mockOutbox.save();
  expect(request(2).filters.page).toBe(1);
  await request(2).answer("cde", 2);
  expect([shown(), feed().hasMore]).toEqual(["abcfgde", true]);
  act(() => feed().loadMore());
  await request(3).answer("fg", 2);
  expect([shown(), feed().hasMore]).toEqual(["abcfgde", false]);
});

test("each time the cards run out the first page is asked for once more", async () => {
  const { feed, shown } = openFeed();
  await request(0).answer("ab");
  mockOutbox.take(1);
  expect(feed().mayFindMore).toBe(false);
  mockOutbox.take(1);
  expect(feed().mayFindMore).toBe(true);
  act(() => feed().loadMore());
  expect(feed().loadingMore).toBe(true);
  await mockOutbox.save();
  await request(1).answer("c");
  expect([shown(), feed().mayFindMore]).toEqual(["abc", false]);

  mockOutbox.take(1);
  act(() => feed().loadMore());
  await mockOutbox.save();
  await request(2).answer("");
  expect([shown(), feed().hasMore, feed().mayFindMore]).toEqual(["abc", false, false]);
});

test("whoever is removed leaves the list and the answer on its way, and may come back", async () => {
  const { feed, shown } = openFeed();
  await request(0).answer("abc", 2);
  act(() => feed().loadMore());
  act(() => {
    tellOfCandidate({ kind: "removed", userId: "b" });
    tellOfCandidate({ kind: "blocked", userId: "d" });
  });
  await request(1).answer("de");
  expect(shown()).toBe("ace");

  act(() => feed().refresh());
  await request(2).answer("abcde");
  expect(shown()).toBe("abcde");
});

test("whoever is decided on shows it in the feed, also when the answer was asked for before", async () => {
  const { feed } = openFeed();
  const decisions = () => feed().items?.map(({ user, myDecision }) => `${user.id} ${myDecision}`);
  await request(0).answer("ab");
  act(() => tellOfCandidate({ kind: "decided", userId: "a", decision: "like" }));
  expect(decisions()).toEqual(["a like", "b null"]);

  // A swipe that still waits for the network, and one that is made while the list loads.
  mockOutbox.waiting.push({ userId: "a", decision: "like", former: null });
  act(() => feed().refresh());
  act(() => tellOfCandidate({ kind: "decided", userId: "b", decision: "pass" }));
  await request(1).answer("ab");
  expect(decisions()).toEqual(["a like", "b pass"]);
  act(() => tellOfCandidate({ kind: "decided", userId: "a", decision: null }));
  expect(decisions()).toEqual(["a null", "b pass"]);
});

test("whoever was asked from their card leaves the open deck, and stays in the feed", async () => {
  const { feed, shown } = openFeed();
  const inDeck = () =>
    feed()
      .deckItems?.map(({ user }) => user.id)
      .join("");
  await request(0).answer("ab");
  act(() => tellOfCandidate({ kind: "requested", userId: "a" }));
  expect([inDeck(), shown(), feed().items?.[0]?.myDecision]).toEqual(["b", "ab", "like"]);
  mockOutbox.take(1);
  expect(feed().mayFindMore).toBe(true);
  act(() => feed().closeDeck());
  act(() => feed().openDeck(null));
  expect(inDeck()).toBe("ab");
});

test("the deck opens by itself once, and no late answer takes its card away", async () => {
  const { feed, shown } = openFeed();
  await request(0).answer("");
  await request(1).answer("");
  expect(feed().deck.isOpen).toBe(false);
  act(() => feed().applyFilters({ showAll: true }));
  await request(2).answer("ab");
  expect(feed().deck.isOpen).toBe(true);

  act(() => feed().closeDeck());
  act(() => feed().refresh());
  act(() => feed().openDeck("b"));
  const { opening } = feed().deck;
  await request(3).answer("xyz");
  expect([shown(), feed().refreshing, feed().deck.opening]).toEqual(["ab", false, opening]);
});

test("only an empty first page asks how many were seen already", async () => {
  const { feed } = openFeed();
  await request(0).answer("");
  expect(request(1).filters).toEqual({ includeSwiped: true, page: 1, pageSize: 1 });
  await request(1).answer("abcde");
  expect(feed().firstPage?.viewedMatchCount).toBe(5);

  act(() => feed().applyFilters({ includeSwiped: true }));
  await request(2).answer("");
  expect([requests.length, feed().firstPage?.viewedMatchCount]).toEqual([3, 0]);
});

test("a new round tells when it has loaded, or what failed", async () => {
  const { feed } = openFeed();
  await request(0).answer("a");
  const outcomes: (string | null)[] = [];
  const start = () =>
    act(
      async () =>
        void feed()
          .loadNewCycle()
          .then((outcome) => outcomes.push(outcome)),
    );
  await start();
  await request(1).fail(new TypeError("Failed to fetch"));
  await start();
  await request(2).answer("a");
  expect(outcomes).toEqual(["Нет соединения с сервером.", null]);
});

test.each([
  [false, "/union"],
  [true, "/union?from=feed"],
])(
  "a member unknown to the feed is led to the entry once in front (from there: %s)",
  async (cameFromEntry, path) => {
    const { rerender } = openFeed({ cameFromEntry });
    mockFocused = false;
    rerender();
    await request(0).fail(new ApiError(404, "Not found", null));
    expect(mockReplace).not.toHaveBeenCalled();
    mockFocused = true;
    rerender();
    expect(mockReplace.mock.calls).toEqual([[path]]);
  },
);
