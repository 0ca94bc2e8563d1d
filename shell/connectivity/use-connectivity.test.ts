import { act, renderHook } from "@testing-library/react-native";

import { useConnectivityChange, useReloadWhenOnline } from "./use-connectivity";

import type { DeviceNetworkState } from "@/platform/network-state";

let mockTell: (state: DeviceNetworkState) => void;
jest.mock("@/platform/network-state", () => ({
  readNetworkState: async () => ({ isConnected: true }),
  onNetworkStateChange: (listener: typeof mockTell) => {
    mockTell = listener;
  },
}));

const offline = () => act(async () => mockTell({ isConnected: false }));
const online = () => act(async () => mockTell({ isConnected: true }));

test("a failed screen loads again once for each return online; every change is told once", async () => {
  const reload = jest.fn();
  const seen: string[] = [];
  const { rerender } = renderHook(
    ({ failed }: { failed: boolean }) => {
      useConnectivityChange((previous, current) => seen.push(`${previous}>${current}`));
      useReloadWhenOnline(failed, reload);
    },
    { initialProps: { failed: false } },
  );
  await online();
  await offline();
  await online();
  expect(reload).not.toHaveBeenCalled();

  rerender({ failed: true });
  await offline();
  expect(reload).not.toHaveBeenCalled();
  seen.length = 0;
  await online();
  await online();
  expect(reload).toHaveBeenCalledTimes(1);
  expect(seen).toEqual(["offline>online"]);

  // The router had lost the internet, the phone never the router.
  await act(async () => mockTell({ isConnected: true, isInternetReachable: true }));
  expect(reload).toHaveBeenCalledTimes(2);
});
