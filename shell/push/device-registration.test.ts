import {
  forgetFormerMember,
  pushRegistration,
  registerThisDevice,
  sendDeviceToken,
  setPushRegistration,
  subscribePushRegistration,
  unregisterDevice,
} from "./device-registration";

import type { ApiClient, ApiRequest } from "@/shell/api/api-client";

const mockDevice = {
  permission: { granted: true, canAskAgain: true },
  answer: { granted: true, canAskAgain: false },
  token: async (): Promise<string> => "token-1",
  stored: new Map<string, string>(),
};
const mockAsk = jest.fn(async () => mockDevice.answer);
const mockDeleteToken = jest.fn(async () => undefined);
jest.mock("@/platform/local-notifications", () => ({
  createNotificationChannel: async () => undefined,
  readNotificationPermission: async () => mockDevice.permission,
  askNotificationPermission: () => mockAsk(),
}));
jest.mock("@/platform/push-messaging", () => ({
  getPushToken: () => mockDevice.token(),
  deletePushToken: () => mockDeleteToken(),
}));
jest.mock("@/platform/secure-storage", () => ({
  secureStorage: {
    getItem: async (key: string) => mockDevice.stored.get(key) ?? null,
    setItem: async (key: string, value: string) => void mockDevice.stored.set(key, value),
    deleteItem: async (key: string) => void mockDevice.stored.delete(key),
  },
}));
jest.mock("@/platform/build-config", () => ({ buildConfig: () => ({ androidVersionCode: 42 }) }));
jest.mock("@/shell/variant/app-variant", () => ({ appVariant: () => ({ contour: "ru", channel: "site" }) }));

const request = jest.fn<Promise<unknown>, [string, ApiRequest | undefined]>();
const api = { request } as ApiClient;
const STORED = "talinkora.push.device-token";

beforeEach(() => {
  jest.clearAllMocks();
  request.mockResolvedValue(undefined);
  mockDevice.permission = { granted: true, canAskAgain: true };
  mockDevice.answer = { granted: true, canAskAgain: false };
  mockDevice.token = async () => "token-1";
  mockDevice.stored.clear();
  setPushRegistration("unknown");
});

test("a registered phone is known to the server and remembered for the sign-out", async () => {
  await expect(registerThisDevice(api)).resolves.toBe("registered");
  expect(request).toHaveBeenCalledWith("/notifications/devices", {
    method: "POST",
    body: {
      token: "token-1",
      provider: "fcm",
      platform: "android",
      appVariant: "ru-site",
      nativeCalls: true,
      appVersionCode: 42,
    },
  });
  expect(pushRegistration()).toBe("registered");
  await unregisterDevice(api, 2000);
  await forgetFormerMember();
  expect(request).toHaveBeenLastCalledWith("/notifications/devices", {
    method: "DELETE",
    body: { token: "token-1" },
    signal: expect.any(AbortSignal),
  });
  expect(mockDevice.stored.has(STORED)).toBe(false);
  expect(mockDeleteToken).not.toHaveBeenCalled();
});

test.each<[string, Partial<typeof mockDevice>, string, number]>([
  ["refused for good", { permission: { granted: false, canAskAgain: false } }, "no-permission", 0],
  [
    "refused when asked",
    {
      permission: { granted: false, canAskAgain: true },
      answer: { granted: false, canAskAgain: true },
    },
    "no-permission",
    1,
  ],
  ["an empty token", { token: async () => "" }, "no-token", 0],
  ["no push service", { token: () => Promise.reject(new Error("no service")) }, "no-token", 0],
  [
    "a push service that can't be reached",
    { token: () => Promise.reject(new Error("java.io.IOException: SERVICE_NOT_AVAILABLE")) },
    "failed",
    0,
  ],
])("%s: nothing is sent", async (_, device, outcome, prompts) => {
  Object.assign(mockDevice, device);
  await expect(registerThisDevice(api)).resolves.toBe(outcome);
  expect(pushRegistration()).toBe(outcome);
  expect(mockAsk).toHaveBeenCalledTimes(prompts);
  expect(request).not.toHaveBeenCalled();
});

test("an attempt given up while the token is fetched sends nothing and leaves the status alone", async () => {
  let cancelled = false;
  mockDevice.token = async () => {
    cancelled = true;
    return "token-1";
  };
  await expect(registerThisDevice(api, () => cancelled)).resolves.toBe("unknown");
  expect(request).not.toHaveBeenCalled();
  expect(pushRegistration()).toBe("unknown");
});

test("a failed request keeps the token registered before", async () => {
  mockDevice.stored.set(STORED, "older");
  request.mockRejectedValue(new Error("500"));
  const changed = jest.fn();
  const stop = subscribePushRegistration(changed);
  await expect(sendDeviceToken(api, "newer")).resolves.toBe("failed");
  await sendDeviceToken(api, "newer");
  stop();
  expect(changed).toHaveBeenCalledTimes(1);
  expect(mockDevice.stored.get(STORED)).toBe("older");
});

const answerLater = () => {
  let answer = () => undefined as void;
  request.mockReturnValueOnce(new Promise((resolve) => (answer = () => resolve(undefined))));
  return () => answer();
};

async function signOutWhileRegistering(): Promise<void> {
  const answer = answerLater();
  const registered = registerThisDevice(api);
  await jest.advanceTimersByTimeAsync(0);
  await unregisterDevice(api, 2000);
  answer();
  await registered;
}

/** The ways in which a sign-in ends while the server still has this phone for the member. */
const endings: [string, () => Promise<unknown>][] = [
  [
    "a sign-out that the server didn't hear of",
    async () => {
      await registerThisDevice(api);
      answerLater();
      const signedOut = unregisterDevice(api, 2000);
      await jest.advanceTimersByTimeAsync(2000);
      await signedOut;
    },
  ],
  ["the server's end of the sign-in", () => registerThisDevice(api)],
  ["a sign-out during the first registration", signOutWhileRegistering],
  [
    "a sign-out during a later registration",
    async () => {
      await registerThisDevice(api);
      await signOutWhileRegistering();
    },
  ],
];

describe.each(endings)("after %s", (_ending, end) => {
  beforeEach(async () => {
    jest.useFakeTimers();
    await end();
    request.mockClear();
  });
  afterEach(() => jest.useRealTimers());

  test("the phone's token is given up as soon as that works, and once", async () => {
    mockDeleteToken.mockRejectedValueOnce(new Error("SERVICE_NOT_AVAILABLE"));
    await forgetFormerMember();
    await forgetFormerMember();
    expect(mockDeleteToken).toHaveBeenCalledTimes(2);
    await forgetFormerMember();
    expect(mockDeleteToken).toHaveBeenCalledTimes(2);
    expect(mockDevice.stored.has(STORED)).toBe(false);
  });

  test("the next member is registered under a token that nothing takes away any more", async () => {
    let giveUp = () => undefined as void;
    mockDeleteToken.mockReturnValueOnce(new Promise((resolve) => (giveUp = () => resolve(undefined))));
    mockDevice.token = async () => (mockDeleteToken.mock.calls.length > 0 ? "token-2" : "token-1");
    void forgetFormerMember();
    const registered = registerThisDevice(api);
    await jest.advanceTimersByTimeAsync(0);
    expect(request).not.toHaveBeenCalled();
    giveUp();
    await registered;
    expect(mockDevice.stored.get(STORED)).toBe("token-2");
  });

  test("a token that could not be given up stays with the next member", async () => {
    mockDeleteToken.mockRejectedValue(new Error("SERVICE_NOT_AVAILABLE"));
    await forgetFormerMember();
    await registerThisDevice(api);
    expect(mockDevice.stored.get(STORED)).toBe("token-1");
    mockDeleteToken.mockReset();
    await unregisterDevice(api, 2000);
    await forgetFormerMember();
    expect(mockDeleteToken).not.toHaveBeenCalled();
  });
});
