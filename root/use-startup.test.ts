import { act, renderHook } from "@testing-library/react-native";

import { useStartup } from "./use-startup";

import type { DeviceNetworkState } from "@/platform/network-state";

let mockTell: (state: DeviceNetworkState) => void;
jest.mock("@/platform/network-state", () => ({
  readNetworkState: async () => ({ isConnected: false }),
  onNetworkStateChange: (listener: typeof mockTell) => {
    mockTell = listener;
  },
}));
const mockSession = {
  status: "loading",
  user: null as object | null,
  reloadUser: jest.fn(async () => undefined),
  retryRestore: jest.fn(),
};
jest.mock("@/shell/session/session-context", () => ({ useSession: () => ({ ...mockSession }) }));

beforeEach(() => {
  jest.useFakeTimers();
  jest.clearAllMocks();
  Object.assign(mockSession, { status: "loading", user: null });
});
afterEach(() => jest.useRealTimers());

const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
const become = (isConnected: boolean) => act(async () => mockTell({ isConnected }));

async function start() {
  const { result, rerender } = renderHook(useStartup);
  await become(false);
  const show = async (change: Partial<typeof mockSession>) => {
    Object.assign(mockSession, change);
    await act(async () => rerender(undefined));
  };
  return { startup: () => result.current, show };
}

test("a restore that takes 12 seconds shows the no-connection screen until it ends", async () => {
  const { startup, show } = await start();
  await pass(11_999);
  expect(startup().view).toBe("splash");
  await pass(1);
  expect(startup().view).toBe("stalled");
  await show({ status: "signed" });
  expect(startup().view).toBe("app");
});

test("a phone's clock that is put back meanwhile keeps that screen from nobody", async () => {
  const { startup } = await start();
  jest.setSystemTime(Date.now() - 3_600_000);
  await pass(12_000);
  expect(startup().view).toBe("stalled");
});

test("a retry keeps the button busy for 12 seconds; the return online runs one by itself", async () => {
  const { startup } = await start();
  await pass(12_000);
  await act(async () => startup().retry());
  expect(mockSession.retryRestore).toHaveBeenCalledTimes(1);
  await pass(11_999);
  expect(startup().retrying).toBe(true);
  await pass(1);
  expect(startup().retrying).toBe(false);

  await become(true);
  await become(true);
  expect(mockSession.retryRestore).toHaveBeenCalledTimes(2);
  expect(startup().retrying).toBe(true);
});

test("a missing record is asked for on the return online, and then until it comes", async () => {
  const { show } = await start();
  await show({ status: "signed" });
  await pass(60_000);
  expect(mockSession.reloadUser).not.toHaveBeenCalled();
  await become(true);
  const count = () => mockSession.reloadUser.mock.calls.length;
  expect(count()).toBe(1);
  await pass(2000);
  expect(count()).toBe(2);
  // Never two at once, but one without any answer is given up.
  mockSession.reloadUser.mockReturnValueOnce(new Promise(() => {}));
  await pass(10_000);
  expect(count()).toBe(3);
  await become(false);
  await become(true);
  expect(count()).toBe(3);
  await pass(12_000);
  expect(count()).toBe(4);
  await show({ user: {} });
  await pass(60_000);
  expect(count()).toBe(4);
});
