/*
 * Checks how `useServices` treats overlapping loads and a failed reload. Requests stay pending in
 * `mockAnswers` until the test settles them by index, which lets it choose the moment of each
 * answer. Storage, focus, connectivity and session are mocked, while the pins store is real and
 * only spied on.
 */
import { act, renderHook } from "@testing-library/react-native";
import { useIsFocused } from "expo-router";

import { quickPinsStore } from "./quick-pins-store";
import { useServices } from "./use-services";

jest.mock("expo-router", () => ({ useIsFocused: jest.fn(() => true) }));
jest.mock("@/platform/secure-storage", () => ({
  secureStorage: { getItem: async () => null, setItem: async () => undefined },
}));
jest.mock("@/shell/connectivity/use-connectivity", () => ({ useReloadWhenOnline: jest.fn() }));

type Answer = { resolve: (body: unknown) => void; reject: (error: Error) => void };
/**
 * Jest lifts `jest.mock` calls above the other code and lets their factories use outer variables
 * only if the names begin with "mock".
 */
const mockAnswers: Answer[] = [];
const mockApi = { request: () => new Promise((resolve, reject) => mockAnswers.push({ resolve, reject })) };
jest.mock("@/shell/session/session-context", () => ({ useSession: () => ({ api: mockApi }) }));

const service = (id: number, slug: string) => {
  return { id, slug, name: slug, url: `/${slug}`, status: "active", description: "", category: "" };
};
/** The portal may offer two services of one kind. */
const list = (slug: string) => [service(1, slug), service(2, slug)];

test("only the later of two loads reaches the screen, and both reach the pins", async () => {
  const reconcile = jest.spyOn(quickPinsStore, "reconcile");
  const { result, rerender } = renderHook(useServices);
  act(() => result.current.refresh());
  expect(mockAnswers).toHaveLength(2);

  await act(async () => mockAnswers[0]?.resolve(list("old")));
  expect(result.current).toMatchObject({ services: null, refreshing: true });
  await act(async () => mockAnswers[1]?.resolve(list("new")));
  expect(result.current).toMatchObject({ services: list("new"), refreshing: false });
  expect(reconcile.mock.calls).toEqual([[list("old")], [list("new")]]);

  // A return to the tab loads over the list; a failure keeps it.
  jest.mocked(useIsFocused).mockReturnValueOnce(false);
  // The first render uses up the single false and the second gets true again, so the focus is lost
  // and regained, which starts the third load.
  rerender({});
  rerender({});
  expect(mockAnswers).toHaveLength(3);
  await act(async () => mockAnswers[2]?.reject(new TypeError("Network request failed")));
  expect(result.current).toMatchObject({ services: list("new"), error: "Нет соединения с сервером." });
});
