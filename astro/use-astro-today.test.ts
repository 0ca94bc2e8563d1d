import { act, renderHook } from "@testing-library/react-native";

import { useAstroToday } from "./use-astro-today";

import { openBrowser, openLink } from "@/platform/browser";
import { ApiError } from "@/shell/api/api-client";

const mockRequest = jest.fn<Promise<unknown>, [path: string]>();
jest.mock("@/platform/app-state");
jest.mock("@/platform/browser", () => ({ openBrowser: jest.fn(), openLink: jest.fn() }));
jest.mock("@/shell/session/session-context", () => ({
  useSession: () => ({ api: { request: mockRequest } }),
}));
jest.mock("@/shell/variant/app-variant", () => ({
  appVariant: () => ({ webOrigin: "https://talinkora.example" }),
}));
const { changeAppPhase } = jest.requireMock("@/platform/app-state");

async function openDay() {
  const { result } = renderHook(useAstroToday);
  await act(async () => undefined);
  return () => result.current;
}

async function leaveAndReturn() {
  await act(async () => changeAppPhase("background"));
  await act(async () => changeAppPhase("active"));
}

beforeEach(() => {
  jest.resetAllMocks();
  mockRequest.mockRejectedValue(new ApiError(404, "", null));
});
afterEach(() => jest.useRealTimers());

test("a load that a newer one overtook is neither shown nor logged", async () => {
  const warn = jest.spyOn(console, "warn").mockImplementation(() => undefined);
  const day = await openDay();
  expect(day().state).toEqual({ kind: "needs-birth-data" });

  const fail: (() => void)[] = [];
  mockRequest.mockImplementation(
    () => new Promise((_, reject) => fail.push(() => reject(new ApiError(503, "", null)))),
  );
  await act(async () => day().retry());
  await act(async () => day().refresh());
  await act(async () => fail[0]?.());
  expect(day()).toMatchObject({ state: { kind: "needs-birth-data" }, refreshing: true });
  expect(warn).not.toHaveBeenCalled();

  await act(async () => fail[1]?.());
  expect(day()).toMatchObject({ state: { kind: "error" }, busy: false, refreshing: false });
  expect(warn).toHaveBeenCalledTimes(1);
});

test("the day is loaded again once after the birth data's page, not after the chart's", async () => {
  const day = await openDay();
  await act(async () => day().openChart());
  await leaveAndReturn();
  expect(mockRequest).toHaveBeenCalledTimes(1);

  await act(async () => day().openBirthData());
  await leaveAndReturn();
  await leaveAndReturn();
  expect(mockRequest).toHaveBeenCalledTimes(2);
  expect(jest.mocked(openBrowser).mock.calls).toEqual([
    ["https://talinkora.example/astro/chart"],
    ["https://talinkora.example/astro"],
  ]);
});

test("a page that can't be opened says so, and nothing is awaited from it", async () => {
  jest.mocked(openBrowser).mockRejectedValue(new Error("no browser"));
  jest.mocked(openLink).mockRejectedValue(new Error("no browser"));
  const day = await openDay();
  await act(async () => day().openBirthData());
  expect(day().linkError).toBe("Не удалось открыть браузер. Откройте talinkora.example/astro вручную.");
  await leaveAndReturn();
  expect(mockRequest).toHaveBeenCalledTimes(1);
});

test("who left the day open finds a new one the next morning", async () => {
  jest.useFakeTimers({ now: new Date(2026, 2, 3, 21) });
  await openDay();
  await leaveAndReturn();
  expect(mockRequest).toHaveBeenCalledTimes(1);

  jest.setSystemTime(new Date(2026, 2, 4, 8));
  await leaveAndReturn();
  await leaveAndReturn();
  expect(mockRequest).toHaveBeenCalledTimes(2);
});
