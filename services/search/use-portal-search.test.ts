/*
 * Checks usePortalSearch through createSearchApi and createApiClient, with fetch, the clock and
 * the connectivity hook replaced. Each request waits in `sent` until the test answers or fails it,
 * so answers can also come after a newer search has begun. A test types, lets the pause pass,
 * answers and reads result.current; positions in `sent` tell one search from the next.
 */
import { act, renderHook } from "@testing-library/react-native";

import { SEARCH_DEBOUNCE_MS } from "./portal-search";
import { createSearchApi } from "./portal-search-api";
import { usePortalSearch } from "./use-portal-search";

import { createApiClient } from "@/shell/api/api-client";

// The mock does nothing, so a search is repeated only where a test calls retry.
jest.mock("@/shell/connectivity/use-connectivity", () => ({ useReloadWhenOnline: jest.fn() }));

type Sent = { path: string; signal?: AbortSignal; answer: (body: unknown) => void; fail: () => void };
let sent: Sent[] = [];
const api = createApiClient({
  baseUrl: "",
  session: { getAccessToken: async () => "token", refresh: async () => ({ kind: "unavailable" }) },
  // An abort doesn't settle this promise, so a test can still answer a request that was ended.
  fetchImpl: (url, { signal }) =>
    new Promise((resolve, reject) => {
      // Decoded, so that the expected paths can be written in plain Cyrillic.
      sent.push({
        path: decodeURIComponent(url),
        signal,
        answer: (body) => resolve({ status: 200, text: async () => JSON.stringify(body) }),
        fail: () => reject(new Error("offline")),
      });
    }),
});

/**
 * The async act also lets the promises that follow the timer run, so the requests are in `sent`
 * when it returns.
 */
const pause = () => act(async () => jest.advanceTimersByTime(SEARCH_DEBOUNCE_MS));
const nothing = { items: [], hits: [], groups: [], unavailable: [] };
/**
 * With a name, the communities get one item, which is enough for a view of results.
 */
const answer = (requests: readonly Sent[], name = "") =>
  act(async () =>
    requests.forEach(({ path, answer }) =>
      answer(path.startsWith("/communities") && name ? { items: [{ id: name, name }] } : nothing),
    ),
  );

function type(text: string) {
  // Made once, outside the callback: a new object at each render would count as a new search each
  // time.
  const searchApi = createSearchApi(api);
  return renderHook((typed: string) => usePortalSearch(searchApi, typed), { initialProps: text });
}

beforeEach(() => {
  sent = [];
  jest.useFakeTimers();
});
afterEach(() => jest.useRealTimers());

test("one search once typing pauses; with two letters not in the conversations", async () => {
  const { rerender, result } = type("");
  expect(result.current).toMatchObject({ query: null, view: null, loading: false });
  rerender("ле");
  expect(result.current.loading).toBe(true);
  await pause();
  expect(sent.map(({ path }) => path)).toEqual([
    "/chat/people/search?q=ле&pageSize=5",
    "/communities?q=ле&pageSize=5",
    "/assistant/search?q=ле",
  ]);
  rerender("лес");
  // One millisecond before the pause ends another key starts it anew, so only one set of requests
  // goes out for "лес".
  await act(async () => jest.advanceTimersByTime(SEARCH_DEBOUNCE_MS - 1));
  rerender("лес ");
  await pause();
  expect(sent.slice(3).map(({ path }) => path)).toEqual([
    "/chat/people/search?q=лес&pageSize=5",
    "/communities?q=лес&pageSize=5",
    "/chat/search?q=лес",
    "/assistant/search?q=лес",
  ]);
});

test("a later search ends the one before, whose answers change nothing any more", async () => {
  const { rerender, result } = type("лес");
  await pause();
  await answer(sent, "Лесная");
  const first = result.current;
  expect(first).toMatchObject({ query: "лес", view: { kind: "results" }, loading: false });

  // Each search sends four requests, so `second` is 4 and `third` is 8.
  const second = sent.length;
  rerender("лесн");
  await pause();
  const third = sent.length;
  // The new text ends the search before it at once, without waiting for its own pause.
  rerender("лесно");
  expect(sent.slice(second, third).every(({ signal }) => signal?.aborted)).toBe(true);
  await pause();
  // These empty answers would replace the rows of "лес" if an ended search could still show its
  // view.
  await answer(sent.slice(second, third));
  expect(result.current).toMatchObject({ query: "лес", view: first.view, loading: true });
  await answer(sent.slice(third));
  expect(result.current).toMatchObject({ query: "лесно", view: { kind: "empty" }, loading: false });

  rerender("л");
  expect(result.current).toMatchObject({ query: null, view: null, loading: false });
});

test("a search that failed can be repeated; leaving ends it", async () => {
  const { result, unmount } = type("лес");
  await pause();
  await act(async () => sent.forEach(({ fail }) => fail()));
  expect(result.current).toMatchObject({ query: "лес", view: { kind: "error" }, loading: false });
  // The text is the same but the run is new, so the error stays while loading turns true; after
  // the pause four more requests make eight.
  act(() => result.current.retry());
  expect(result.current).toMatchObject({ view: { kind: "error" }, loading: true });
  await pause();
  expect(sent).toHaveLength(8);
  unmount();
  expect(sent.slice(4).every(({ signal }) => signal?.aborted)).toBe(true);
});
