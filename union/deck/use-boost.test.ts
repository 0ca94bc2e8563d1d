import { act, renderHook } from "@testing-library/react-native";

import type { BoostStatus } from "../records";
import type { UnionApi } from "../union-api";
import { useBoost } from "./use-boost";

import { ApiError } from "@/shell/api/api-client";

const OFF: BoostStatus = { active: false, secondsLeft: 0, expiresAt: null, durationMinutes: 40 };
/** The phone's clock is an hour ahead of the portal's. */
const running = (secondsLeft: number): BoostStatus => ({
  active: true,
  secondsLeft,
  expiresAt: new Date(Date.now() - 3_600_000 + secondsLeft * 1000).toISOString(),
  durationMinutes: 40,
});

function openDeck(api: Partial<Pick<UnionApi, "boostStatus" | "activateBoost">>) {
  const unionApi = { boostStatus: async () => OFF, ...api } as UnionApi;
  return renderHook(() => useBoost(unionApi)).result;
}

/** The sheet is open, and tells by itself. */
const inSheet = () => false;
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
const after = <T>(ms: number, value: T) => new Promise<T>((resolve) => setTimeout(resolve, ms, value));

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test("the time left is counted from the answer, also while the phone slept", async () => {
  const boost = openDeck({ boostStatus: async () => running(600) });
  await pass(0);
  expect(boost.current.status?.secondsLeft).toBe(600);
  await pass(3000);
  expect(boost.current.status?.secondsLeft).toBe(597);

  // No timer fires meanwhile.
  jest.setSystemTime(Date.now() + 300_000);
  await pass(1000);
  expect(boost.current.status?.secondsLeft).toBe(296);

  await pass(296_000);
  expect(boost.current.status).toEqual(OFF);
  expect(jest.getTimerCount()).toBe(0);
});

test("a status that was asked for earlier doesn't undo the switching on", async () => {
  const activateBoost = jest.fn(() => after(100, running(2400)));
  const boost = openDeck({ boostStatus: () => after(1000, OFF), activateBoost });
  const onActivated = jest.fn();
  act(() => {
    boost.current.activate(onActivated, inSheet);
    boost.current.activate(onActivated, inSheet);
  });
  expect(boost.current.busy).toBe(true);
  await pass(2000);
  expect(boost.current).toMatchObject({ busy: false, error: null, status: { active: true } });
  expect(activateBoost).toHaveBeenCalledTimes(1);
  expect(onActivated).toHaveBeenCalledTimes(1);
});

test("it is on when only the answer was lost", async () => {
  const boostStatus = jest.fn(async () => OFF);
  const activateBoost = async () => {
    boostStatus.mockResolvedValue(running(2400));
    throw new TypeError("Network request failed");
  };
  const boost = openDeck({ boostStatus, activateBoost });
  const onActivated = jest.fn();
  act(() => boost.current.activate(onActivated, inSheet));
  await pass(1000);
  expect(boost.current).toMatchObject({ error: null, status: { active: true } });
  expect(onActivated).toHaveBeenCalledTimes(1);
});

test("why it could not be switched on stays until the next try", async () => {
  const activateBoost = jest
    .fn<Promise<BoostStatus>, []>()
    .mockRejectedValueOnce(new ApiError(409, "Сегодня уже включали", null))
    .mockImplementation(() => after(1000, running(2400)));
  const boost = openDeck({ activateBoost });
  const onActivated = jest.fn();
  act(() => boost.current.activate(onActivated, inSheet));
  await pass(1000);
  expect(boost.current).toMatchObject({ busy: false, error: "Сегодня уже включали", status: OFF });
  expect(onActivated).not.toHaveBeenCalled();
  act(() => boost.current.activate(onActivated, inSheet));
  expect(boost.current.error).toBeNull();
});
