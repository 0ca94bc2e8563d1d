import { onNetworkStateChange, readNetworkState, type DeviceNetworkState } from "./network-state";

const GONE = { type: "NONE", isConnected: false, isInternetReachable: false };
const WIFI = { type: "WIFI", isConnected: true, isInternetReachable: true };

const mockPhone = { state: WIFI, tell: (_: DeviceNetworkState) => {} };
jest.mock("expo-network", () => ({
  getNetworkStateAsync: async () => mockPhone.state,
  addNetworkStateListener: (listener: typeof mockPhone.tell) => {
    mockPhone.tell = listener;
    return { remove: () => undefined };
  },
}));

test("late news of a network that was replaced long ago is put right", async () => {
  jest.useFakeTimers();
  const told: unknown[] = [];
  const stop = onNetworkStateChange(({ type }) => told.push(type));
  mockPhone.tell(WIFI);
  mockPhone.tell(GONE);
  await jest.advanceTimersByTimeAsync(2000);
  expect(told).toEqual(["WIFI", "NONE", "WIFI"]);
  stop();
});

test("a network on which the system's own check fails says nothing about the internet", async () => {
  mockPhone.state = { ...WIFI, isInternetReachable: false };
  expect(await readNetworkState()).toEqual({ type: "WIFI", isConnected: true });
});
