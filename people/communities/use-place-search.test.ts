import { act, renderHook } from "@testing-library/react-native";

import type { GeoPlace } from "./communities-api";
import { PLACE_SEARCH_PAUSE_MS, usePlaceSearch } from "./use-place-search";

const place = (city: string): GeoPlace => ({ city, country: null, lat: 1, lon: 2, displayName: null });
const pause = () => act(async () => jest.advanceTimersByTime(PLACE_SEARCH_PAUSE_MS));
const NOTHING = { searching: false, places: null, failure: null };

type Request = {
  text: string;
  signal: AbortSignal;
  answer: (places: GeoPlace[]) => void;
  fail: (failure: unknown) => void;
};
let requests: Request[];

function type(text: string, keepFormer = false) {
  return renderHook(
    (typed: { text: string }) =>
      usePlaceSearch({
        ...typed,
        keepFormer,
        ask: (signal) =>
          new Promise((answer, fail) => void requests.push({ text: typed.text, signal, answer, fail })),
      }),
    { initialProps: { text } },
  );
}

beforeEach(() => {
  requests = [];
  jest.useFakeTimers();
});
afterEach(() => jest.useRealTimers());

test("asks once typing pauses", async () => {
  const { result, rerender } = type("Ми");
  await act(async () => jest.advanceTimersByTime(PLACE_SEARCH_PAUSE_MS - 1));
  rerender({ text: "Мин" });
  await act(async () => jest.advanceTimersByTime(PLACE_SEARCH_PAUSE_MS - 1));
  expect(requests).toEqual([]);
  await pause();
  expect(requests.map(({ text }) => text)).toEqual(["Мин"]);
  await act(async () => requests[0]?.answer([place("Минск")]));
  expect(result.current).toEqual({ searching: false, places: [place("Минск")], failure: null });
});

test("an overtaken search touches neither the newer one's places nor its spinner", async () => {
  const { result, rerender } = type("Ми");
  await pause();
  rerender({ text: "Мин" });
  expect(requests[0]?.signal.aborted).toBe(true);
  expect(result.current).toEqual(NOTHING);
  await pause();
  await act(async () => requests[0]?.fail(new Error("aborted")));
  expect(result.current).toEqual({ ...NOTHING, searching: true });
  await act(async () => requests[1]?.answer([place("Минск")]));
  await act(async () => requests[0]?.answer([place("Милан")]));
  expect(result.current.places).toEqual([place("Минск")]);
});

test.each([
  [false, null],
  [true, [place("Минск")]],
])("places found for the former text (kept: %p) are %p after a further key", async (keepFormer, places) => {
  const { result, rerender } = type("Мин", keepFormer);
  await pause();
  await act(async () => requests[0]?.answer([place("Минск")]));
  rerender({ text: "Минс" });
  expect(result.current).toEqual({ ...NOTHING, places });
  rerender({ text: "" });
  expect(result.current).toEqual(NOTHING);
});

test("a failure is told until the text changes", async () => {
  const { result, rerender } = type("Минск");
  await pause();
  const failure = new Error("offline");
  await act(async () => requests[0]?.fail(failure));
  expect(result.current).toEqual({ ...NOTHING, failure });
  rerender({ text: "Минс" });
  expect(result.current).toEqual(NOTHING);
});
