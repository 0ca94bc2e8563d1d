import { act, renderHook } from "@testing-library/react-native";

import { useUnionEntry } from "./use-union-entry";

const mockReplace = jest.fn();
let mockFocused: boolean;
let mockFrom: string | undefined;
jest.mock("expo-router", () => ({
  useLocalSearchParams: () => ({ from: mockFrom }),
  router: { replace: (...path: unknown[]) => mockReplace(...path) },
  useIsFocused: () => mockFocused,
}));
jest.mock("@/shell/connectivity/use-connectivity", () => ({ useReloadWhenOnline: jest.fn() }));

const mockUnion = { account: jest.fn(), profileState: jest.fn() };
jest.mock("./use-union-api", () => ({ useUnionApi: () => mockUnion }));

const KAZAN = { city: "Казань", country: "Россия", lat: 55.8, lon: 49.1, displayName: null };

let answer: ((account: object) => void)[];

beforeEach(() => {
  jest.resetAllMocks();
  mockFocused = true;
  mockFrom = undefined;
  answer = [];
  mockUnion.account.mockImplementation(() => new Promise((resolve) => answer.push(resolve)));
  mockUnion.profileState.mockResolvedValue({ profile: null });
});

test("leads on only while it is in front", async () => {
  const { rerender } = renderHook(useUnionEntry);
  mockFocused = false;
  rerender(undefined);
  await act(async () => answer[0]?.({ homeLocation: null }));
  expect(mockReplace).not.toHaveBeenCalled();

  mockFocused = true;
  rerender(undefined);
  await act(async () => answer[1]?.({ homeLocation: KAZAN }));
  expect(mockReplace.mock.calls).toEqual([["/union/profile"]]);
});

test("a failure stays until another try, whose answer counts alone", async () => {
  mockUnion.profileState.mockRejectedValueOnce(new TypeError("Failed to fetch"));
  const { result } = renderHook(useUnionEntry);
  await act(async () => undefined);
  expect(result.current.error).toBe("Нет соединения с сервером.");

  await act(async () => result.current.retry());
  expect(result.current.error).toBeNull();
  await act(async () => answer[0]?.({ homeLocation: KAZAN }));
  expect(mockReplace).not.toHaveBeenCalled();
  await act(async () => answer[1]?.({ homeLocation: null }));
  expect(mockReplace.mock.calls).toEqual([["/union/location"]]);
});

test("the feed that has sent the member back is tried again only when she says so", async () => {
  mockFrom = "feed";
  mockUnion.profileState.mockResolvedValue({ profile: {} });
  const { result } = renderHook(useUnionEntry);
  await act(async () => answer[0]?.({ homeLocation: KAZAN }));
  expect(result.current.error).toBe("Не удалось открыть Знакомства.");
  expect(mockReplace).not.toHaveBeenCalled();

  await act(async () => result.current.retry());
  await act(async () => answer[1]?.({ homeLocation: KAZAN }));
  expect(mockReplace.mock.calls).toEqual([["/union/recommendations?from=entry"]]);
});
