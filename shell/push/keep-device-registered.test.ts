import { pushRegistration } from "./device-registration";
import { keepDeviceRegistered } from "./keep-device-registered";

import type { DeviceNetworkState } from "@/platform/network-state";
import type { ApiClient } from "@/shell/api/api-client";

const mockPhone = { granted: true, asked: 0 };
let mockTellNetwork: (state: DeviceNetworkState) => void = () => undefined;
jest.mock("@/platform/app-state");
jest.mock("@/platform/network-state", () => ({
  readNetworkState: async () => ({ isConnected: false }),
  onNetworkStateChange: (listener: typeof mockTellNetwork) => void (mockTellNetwork = listener),
}));
jest.mock("@/platform/local-notifications", () => ({
  createNotificationChannel: async () => undefined,
  readNotificationPermission: async () => ({ granted: mockPhone.granted, canAskAgain: true }),
  askNotificationPermission: async () => {
    mockPhone.asked += 1;
    return { granted: mockPhone.granted, canAskAgain: true };
  },
}));
jest.mock("@/platform/push-messaging", () => ({
  getPushToken: async () => "token-1",
  onPushTokenRefresh: () => () => undefined,
}));
jest.mock("@/platform/secure-storage", () => ({
  secureStorage: {
    getItem: async () => null,
    setItem: async () => undefined,
    deleteItem: async () => undefined,
  },
}));
jest.mock("@/platform/build-config", () => ({ buildConfig: () => ({}) }));
jest.mock("@/shell/variant/app-variant", () => ({ appVariant: () => ({ contour: "ru", channel: "site" }) }));

const { changeAppPhase } =
  jest.requireMock<typeof import("@/platform/__mocks__/app-state")>("@/platform/app-state");
const request = jest.fn<Promise<unknown>, []>();
const api = { request } as unknown as ApiClient;
const settle = () => new Promise(setImmediate);

let stop = () => {};
async function signIn() {
  stop = keepDeviceRegistered(api);
  await settle();
}
beforeEach(() => {
  Object.assign(mockPhone, { granted: true, asked: 0 });
  request.mockReset().mockResolvedValue(undefined);
});
afterEach(() => stop());

test("a phone that started without a connection registers once it is back online", async () => {
  let fail = (_error: Error) => {};
  request.mockReturnValueOnce(new Promise((_, reject) => (fail = reject)));
  await signIn();
  // The first attempt has yet to find out that it got nowhere.
  mockTellNetwork({ isConnected: true });
  fail(new Error("Network request failed"));
  await settle();
  expect(pushRegistration()).toBe("registered");

  mockTellNetwork({ isConnected: false });
  mockTellNetwork({ isConnected: true });
  await settle();
  expect(request).toHaveBeenCalledTimes(2);
});

test("a permission given in the settings is used on the way back, and asked for only once", async () => {
  mockPhone.granted = false;
  await signIn();
  changeAppPhase("active");
  await settle();
  expect([pushRegistration(), mockPhone.asked]).toEqual(["no-permission", 1]);
  mockPhone.granted = true;
  changeAppPhase("active");
  await settle();
  expect([pushRegistration(), mockPhone.asked]).toEqual(["registered", 1]);
});

test("nothing is made up for after the sign-out", async () => {
  request.mockRejectedValue(new Error("Network request failed"));
  await signIn();
  expect(pushRegistration()).toBe("failed");
  changeAppPhase("active");
  stop();
  await settle();
  expect(request).toHaveBeenCalledTimes(1);
  expect(pushRegistration()).toBe("unknown");
});
