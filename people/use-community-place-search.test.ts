/*
 * Exercises the place search with fake timers and a mocked session: the pause before a request,
 * the cap on places, late answers, a picked place and a failure. Each test types by rerendering
 * the hook with new props, lets the pause run out, then looks at the requested paths and the
 * hook's result.
 */
import { act, renderHook } from "@testing-library/react-native";

import type { GeoPlace } from "./communities-api";
import { GEO_SEARCH_DEBOUNCE_MS, useCommunityPlaceSearch } from "./use-community-place-search";

/**
 * Jest lifts `jest.mock` above the imports and lets its factory use outer variables only if their
 * names begin with "mock". The single object also keeps `api` the same between renders; a new one
 * each time would restart the hook's effect.
 */
const mockApi = { request: jest.fn() };
jest.mock("@/shell/session/session-context", () => ({ useSession: () => ({ api: mockApi }) }));

const place = (city: string): GeoPlace => ({ city, country: null, lat: 1, lon: 2, displayName: null });
/**
 * Decoded so that the expected paths can be written in plain Cyrillic.
 */
const asked = () => mockApi.request.mock.calls.map(([path]) => decodeURIComponent(path));
/**
 * The async `act` also lets settled promises update the hook before the test goes on.
 */
const pause = () => act(async () => jest.advanceTimersByTime(GEO_SEARCH_DEBOUNCE_MS));

type Typed = { text: string; chosen: GeoPlace | null };
function type(text: string) {
  const initialProps: Typed = { text, chosen: null };
  return renderHook((typed: Typed) => useCommunityPlaceSearch(typed.text, typed.chosen), { initialProps });
}

beforeEach(() => {
  jest.resetAllMocks();
  jest.useFakeTimers();
});
afterEach(() => jest.useRealTimers());

test("asks once typing pauses, and shows the first six places", async () => {
  mockApi.request.mockResolvedValue([..."abcdefgh"].map(place));
  // A single letter brings no request even after a full pause, which the list of paths below
  // confirms.
  const { result, rerender } = type("М");
  await pause();
  // Replaced before the pause is over, so this text is never asked for. The next one is sent
  // without its leading space.
  rerender({ text: "Ми", chosen: null });
  rerender({ text: " Мин", chosen: null });
  await pause();
  expect(asked()).toEqual(["/geo/search?q=Мин"]);
  expect(result.current.suggestions.map(({ city }) => city)).toEqual([..."abcdef"]);
});

test("the answer to an earlier text changes nothing", async () => {
  // Collects the resolvers, so the test can answer the requests by hand and in any order it likes.
  const answers: ((places: GeoPlace[]) => void)[] = [];
  mockApi.request.mockImplementation(() => new Promise((resolve) => answers.push(resolve)));
  const { result, rerender } = type("Ми");
  await pause();
  rerender({ text: "Мин", chosen: null });
  await pause();
  await act(async () => answers[0]?.([place("Милан")]));
  // The first answer arrives after its request was aborted, so the hook still waits for the
  // second.
  expect(result.current).toEqual({ searching: true, suggestions: [] });
  await act(async () => answers[1]?.([place("Минск")]));
  expect(result.current).toEqual({ searching: false, suggestions: [place("Минск")] });
});

test("a picked place ends the search, a failed search leaves no places", async () => {
  // The first request succeeds, and each one after it fails.
  mockApi.request.mockResolvedValueOnce([place("Минск")]).mockRejectedValue(new Error("offline"));
  const { result, rerender } = type("Минск");
  await pause();
  rerender({ text: "Минск", chosen: place("Минск") });
  await pause();
  expect(result.current.suggestions).toEqual([]);
  // Still one request: the second pause, with the place chosen, added none.
  expect(asked()).toHaveLength(1);
  rerender({ text: "Минс", chosen: null });
  await pause();
  expect(result.current).toEqual({ searching: false, suggestions: [] });
});
