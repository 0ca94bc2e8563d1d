import { onNetworkStateChange, type DeviceNetworkState } from "./network-state";

const GONE = { type: "NONE", isConnected: false, isInternetReachable: false };
const WIFI = { type: "WIFI", isConnected: true, isInternetReachable: true };

let mockTell: (state: DeviceNetworkState) => void;
jest.mock("expo-network", () => ({
  getNetworkStateAsync: async () => ({ type: "WIFI", isConnected: true, isInternetReachable: true }),
  addNetworkStateListener: (listener: typeof mockTell) => {
    mockTell = listener;
    return { remove: () => undefined };
  },
}));

test("late news of a network that was replaced long ago is put right", async () => {
  jest.useFakeTimers();
  const told: DeviceNetworkState[] = [];
  const stop = onNetworkStateChange((state) => told.push(state));
  mockTell(WIFI);
  mockTell(GONE);
  await jest.advanceTimersByTimeAsync(2000);
  expect(told).toEqual([WIFI, GONE, WIFI]);
  stop();
});
