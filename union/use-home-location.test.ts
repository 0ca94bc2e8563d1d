import { act, renderHook } from "@testing-library/react-native";

import { useHomeLocation } from "./use-home-location";

import { ApiError } from "@/shell/api/api-client";
import { DOUBLE_PRESS_MS } from "@/shell/double-press";

const mockReplace = jest.fn();
let mockFocused: boolean;
jest.mock("expo-router", () => ({
  router: { replace: (...path: unknown[]) => mockReplace(...path) },
  useIsFocused: () => mockFocused,
}));
const mockReloadUser = jest.fn();
jest.mock("@/shell/session/session-context", () => ({ useSession: () => ({ reloadUser: mockReloadUser }) }));
jest.mock("@/shell/connectivity/use-connectivity", () => ({ useReloadWhenOnline: jest.fn() }));
jest.mock("@/shell/ui/haptics", () => ({ confirmTap: jest.fn() }));
const mockUnion = { searchCities: jest.fn(), saveHomeLocation: jest.fn() };
jest.mock("./use-union-api", () => ({ useUnionApi: () => mockUnion }));

const KAZAN = { city: "Казань", country: "Россия", lat: 55.8, lon: 49.1, displayName: null };
const pause = () => act(async () => jest.advanceTimersByTime(DOUBLE_PRESS_MS));

async function pickKazan() {
  const form = renderHook(useHomeLocation);
  act(() => form.result.current.changeCountry(" Россия "));
  expect(form.result.current.save).toBeNull();
  act(() => form.result.current.pick({ ...KAZAN, country: " " }));
  return form;
}

beforeEach(() => {
  jest.resetAllMocks();
  jest.useFakeTimers();
  mockFocused = true;
  mockReloadUser.mockRejectedValue(new Error("offline"));
});
afterEach(() => jest.useRealTimers());

test("a place without a country is kept with the typed one, and the way leads on once the form is in front", async () => {
  mockUnion.saveHomeLocation.mockResolvedValue({ homeLocation: KAZAN });
  const { result, rerender } = await pickKazan();
  await pause();
  expect(mockUnion.searchCities).not.toHaveBeenCalled();

  mockFocused = false;
  act(() => result.current.save?.());
  act(() => result.current.save?.());
  await pause();
  expect(mockUnion.saveHomeLocation.mock.calls).toEqual([[KAZAN]]);
  expect(mockReplace).not.toHaveBeenCalled();
  mockFocused = true;
  rerender(undefined);
  expect(mockReplace.mock.calls).toEqual([["/union"]]);
});

test.each([
  ["Не удалось сохранить место. Попробуйте ещё раз.", () => ({ homeLocation: { ...KAZAN, country: "" } })],
  ["Не удалось сохранить место. Попробуйте ещё раз.", () => Promise.reject(new ApiError(400, "Bad", null))],
  ["Город закрыт", () => Promise.reject(new ApiError(400, "Город закрыт", null))],
])("says %p and can save once more", async (message, reply) => {
  mockUnion.saveHomeLocation.mockImplementation(async () => reply());
  const { result } = await pickKazan();
  act(() => result.current.save?.());
  await pause();
  expect(result.current.error).toBe(message);
  expect(mockReplace).not.toHaveBeenCalled();
  expect(result.current.saving).toBe(false);
  expect(result.current.picked?.city).toBe("Казань");
});
