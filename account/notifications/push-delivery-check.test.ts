/*
 * Runs a delivery check against a mocked phone and a mocked API under fake timers. The platform
 * mocks read `mockPhone` when they are called, so a test changes the phone by assigning to it and
 * then brings the app to the foreground. `sent` collects the requested paths, which tells whether
 * the server was asked at all and whether the phone registered before that.
 */
import { deliveryVerdictKind } from "./push-delivery";
import { createDeliveryCheck } from "./push-delivery-check";

import type { ApiClient, ApiRequest } from "@/shell/api/api-client";
import { setPushRegistration } from "@/shell/push/device-registration";

/**
 * Jest lifts the `jest.mock` calls above this line and lets their factories refer to outer
 * variables only if the name starts with `mock`. The factories touch these two inside functions
 * only, which run after both have been set.
 */
const mockPhone = { permitted: true, messages: "on", calls: "on", token: "token-1" };
const mockOpened: string[] = [];
jest.mock("@/platform/app-state");
jest.mock("@/platform/local-notifications", () => ({
  createNotificationChannel: async () => undefined,
  readNotificationPermission: async () => ({ granted: mockPhone.permitted, canAskAgain: false }),
}));
jest.mock("@/platform/notification-settings", () => ({
  readChannelState: async (id: "messages" | "calls") => mockPhone[id],
  openNotificationSettings: async () => void mockOpened.push("app"),
  openChannelSettings: async (id: string) => void mockOpened.push(id),
}));
jest.mock("@/platform/push-messaging", () => ({ getPushToken: async () => mockPhone.token }));
jest.mock("@/platform/secure-storage", () => ({
  secureStorage: {
    getItem: async () => null,
    setItem: async () => undefined,
    deleteItem: async () => undefined,
  },
}));
jest.mock("@/platform/build-config", () => ({ buildConfig: () => ({}) }));
jest.mock("@/shell/variant/app-variant", () => ({ appVariant: () => ({ contour: "ru", channel: "site" }) }));

/**
 * The mocked module has this extra function, with which a test plays the app going to the
 * background and coming back.
 */
const { changeAppPhase } =
  jest.requireMock<typeof import("@/platform/__mocks__/app-state")>("@/platform/app-state");
const STATUS = "/notifications/delivery-status";
const DEVICES = "/notifications/devices";
const reached = { app: 1, web: 0, telegram: 0, stale: 0, reachable: true };
const nowhere = { ...reached, app: 0, reachable: false };

/**
 * One mock answers both the registration and the status question, so a rejected value makes either
 * fail.
 */
const answer = jest.fn<Promise<unknown>, [path: string]>();
let sent: string[] = [];
const api = {
  request: (path: string, _request?: ApiRequest) => {
    sent.push(path);
    return answer(path);
  },
} as ApiClient;
/**
 * Moving the clock by zero lets waiting promises run on without ageing the last answer.
 */
const settle = () => jest.advanceTimersByTimeAsync(0);

let stop = () => {};
function openCard() {
  const delivery = createDeliveryCheck(api);
  stop = delivery.start();
  return { ...delivery, kind: () => deliveryVerdictKind(delivery.get()) };
}

beforeEach(() => {
  // The fake timers also replace `performance.now`, by which the check measures the age of an
  // answer.
  jest.useFakeTimers({ now: 0 });
  Object.assign(mockPhone, { permitted: true, messages: "on", calls: "on", token: "token-1" });
  mockOpened.length = 0;
  sent = [];
  answer.mockReset().mockResolvedValue(reached);
  // The registration is kept outside the card, so the value of one test would carry over into the
  // next.
  setPushRegistration("registered");
});
afterEach(() => {
  // A card left running would go on reacting to the phase changes of later tests.
  stop();
  jest.useRealTimers();
});

test("the way back from the settings registers the phone, then asks the server", async () => {
  mockPhone.calls = "off";
  const card = openCard();
  await card.check("focus");
  expect(card.kind()).toBe("calls-channel-off");

  await card.act("calls-channel-settings");
  expect(mockOpened).toEqual(["calls"]);
  changeAppPhase("background");
  mockPhone.calls = "on";
  sent = [];
  changeAppPhase("active");
  await settle();
  // The answer from the first check is still fresh, yet the server is asked again: the return from
  // the settings registers, and the question after a registration ignores the age.
  expect(sent).toEqual([DEVICES, STATUS]);
  expect(card.kind()).toBe("ok");

  // The visit to the settings counts for one return only. This one is an ordinary foreground
  // check, and the fresh answer keeps it from sending anything.
  sent = [];
  changeAppPhase("active");
  await settle();
  expect(sent).toEqual([]);
});

test("an accepted answer stands for a minute, a failed one changes nothing about that", async () => {
  const card = openCard();
  await card.check("focus");
  // The accepted answer came at 0 and the failed one comes at 10 000 ms. At 59 999 a focus still
  // asks nothing, and at 60 000 it does, so the minute runs from the accepted answer.
  jest.advanceTimersByTime(10_000);
  answer.mockRejectedValue(new Error("offline"));
  await card.act("recheck");
  expect(card.kind()).toBe("unknown");

  sent = [];
  answer.mockResolvedValue(reached);
  jest.advanceTimersByTime(49_999);
  await card.check("focus");
  expect(sent).toEqual([]);
  expect(card.kind()).toBe("unknown");
  jest.advanceTimersByTime(1);
  await card.check("focus");
  expect(card.kind()).toBe("ok");
});

test("only the answer to the last question counts", async () => {
  let answerLate = (_status: unknown) => {};
  answer.mockReturnValueOnce(new Promise((resolve) => (answerLate = resolve)));
  const card = openCard();
  void card.check("focus");
  // Lets the first check get as far as its question, so that the recheck below is the later one.
  await settle();
  await card.act("recheck");
  // The late answer would make the card "unreachable". It is dropped because a newer question has
  // been asked since.
  answerLate(nowhere);
  await settle();
  expect(card.kind()).toBe("ok");
});

test("a phone that registers while the card is open is asked about again", async () => {
  setPushRegistration("unknown");
  answer.mockResolvedValueOnce(nowhere);
  const card = openCard();
  await card.check("focus");
  expect(card.kind()).toBe("unreachable");
  setPushRegistration("registered");
  await settle();
  expect(card.kind()).toBe("ok");
});

test("a permission taken or given without the card's button is noticed on the way back", async () => {
  const card = openCard();
  await card.check("focus");
  // The answer is still fresh, so the verdict changes through the permission alone, which is read
  // on each check.
  mockPhone.permitted = false;
  changeAppPhase("active");
  await settle();
  expect(card.kind()).toBe("no-permission");

  mockPhone.permitted = true;
  sent = [];
  changeAppPhase("active");
  await settle();
  expect(sent).toEqual([DEVICES, STATUS]);
  expect(card.kind()).toBe("ok");
});

test("registering again helps where the first attempt failed", async () => {
  setPushRegistration("failed");
  answer.mockResolvedValue(nowhere);
  const card = openCard();
  await card.check("focus");
  expect(card.kind()).toBe("unreachable");
  answer.mockResolvedValue(reached);
  await card.act("retry");
  // With the registration still failed, a status with one app would give "not-this-phone". "ok"
  // shows that the retry changed the registration as well as the status.
  expect(card.kind()).toBe("ok");
});
