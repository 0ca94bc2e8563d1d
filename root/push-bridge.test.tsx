import { act, render, renderHook } from "@testing-library/react-native";

import { PushBridge } from "./push-bridge";

import { setUnreadCount, unreadCount } from "@/account/notifications/unread-count";
import { decideNotificationDisplay, type ShownNotification } from "@/platform/local-notifications";
import type { PushMessage } from "@/platform/push-messaging";
import { showAlert, usePendingAlert } from "@/shell/alert";
import { setActiveConversation } from "@/shell/push/conversation-on-screen";
import { pushRegistration } from "@/shell/push/device-registration";

const mockDevice = {
  posted: [] as unknown[],
  files: [] as string[],
  push: (_: PushMessage) => undefined as void,
  tapNotification: null as ((notification: ShownNotification) => void) | null,
  tapPush: null as ((message: PushMessage) => void) | null,
  lastTapped: null as ShownNotification | null,
  initialPush: null as PushMessage | null,
};
jest.mock("@/platform/local-notifications", () => ({
  decideNotificationDisplay: jest.fn(),
  dismissNotifications: async () => void mockDevice.posted.splice(0),
  postNotification: async (content: unknown, channel: string) =>
    void mockDevice.posted.push([content, channel]),
  lastTappedNotification: () => mockDevice.lastTapped,
  onNotificationTapped(listener: (notification: ShownNotification) => void) {
    mockDevice.tapNotification = listener;
    return () => void (mockDevice.tapNotification = null);
  },
  createNotificationChannel: () => new Promise(() => undefined),
}));
jest.mock("@/platform/push-messaging", () => ({
  deletePushToken: async () => undefined,
  onForegroundPush(listener: (message: PushMessage) => void) {
    mockDevice.push = listener;
    return () => undefined;
  },
  onPushTokenRefresh: () => () => undefined,
  getInitialPush: async () => mockDevice.initialPush,
  onPushOpened(listener: (message: PushMessage) => void) {
    mockDevice.tapPush = listener;
    return () => void (mockDevice.tapPush = null);
  },
}));

jest.mock("@/shell/session/leftovers", () => ({ clearLeftovers: () => void mockDevice.files.splice(0) }));
let mockConnectivity = "online";
jest.mock("@/shell/connectivity/use-connectivity", () => ({
  useConnectivity: () => mockConnectivity,
  onConnectivityChange: () => () => undefined,
}));

jest.mock("@/platform/secure-storage", () => ({
  secureStorage: { getItem: async () => "an earlier run", setItem: async () => undefined },
}));

const mockOpened: unknown[] = [];
const mockInFront = { segments: ["(tabs)"], params: {} };
jest.mock("expo-router", () => ({
  router: {
    push: (href: unknown) => mockOpened.push(href),
    replace: (href: unknown) => mockOpened.push(["again", href]),
  },
  useSegments: () => mockInFront.segments,
  useGlobalSearchParams: () => mockInFront.params,
}));
const mockSession = { status: "guest", api: { request: async () => undefined } };
jest.mock("@/shell/session/session-context", () => ({ useSession: () => ({ ...mockSession }) }));
const mockIncomingCall = jest.fn(async () => undefined);
jest.mock("@/calls/outside-app/ringing", () => ({ handleIncomingCallPush: () => mockIncomingCall() }));

const note = (id: string, url?: string): ShownNotification => ({
  id,
  data: url ? { url } : {},
  remoteData: null,
});

beforeEach(() => {
  mockSession.status = "guest";
  mockOpened.length = 0;
  mockDevice.posted.length = 0;
  mockDevice.lastTapped = null;
  mockDevice.initialPush = null;
  Object.assign(mockInFront, { segments: ["(tabs)"], params: {} });
  setActiveConversation(null);
});

/** What has been tapped is looked up among what was followed in earlier runs. */
const settle = () => act(async () => undefined);

async function mountBridge() {
  const bridge = render(<PushBridge />);
  const become = async (status: string) => {
    mockSession.status = status;
    await act(async () => bridge.rerender(<PushBridge />));
  };
  return { become, unmount: bridge.unmount };
}

test("a notification of the conversation on screen is neither seen nor heard", () => {
  const decide = jest.mocked(decideNotificationDisplay).mock.calls[0]?.[0];
  const remote = { id: "1", data: {}, remoteData: { url: "/chat/42" } };
  const loud = { banner: true, list: true, sound: true };
  expect(decide?.(remote)).toEqual(loud);
  setActiveConversation("42");
  expect(decide?.(remote)).toEqual({ banner: false, list: false, sound: false });
  expect(decide?.(note("2", "/chat/43"))).toEqual(loud);
});

test("pushes in the foreground become notifications; calls go their own way", async () => {
  const { become } = await mountBridge();
  mockDevice.push({ data: { url: "/chat/42" }, notification: { title: "Мария", body: "Бывшему владельцу" } });
  expect(mockDevice.posted).toEqual([]);
  await become("signed");
  const call = { callId: "7", reason: "missed" };
  const incoming = {
    conversationId: "1",
    kind: "audio",
    callerName: "Мария",
    expiresAt: "2030-01-01T00:00:00Z",
  };
  mockDevice.push({ data: { url: "/chat/42?call=7" }, notification: { title: "Звонок" } });
  mockDevice.push({ data: { url: "/chat/42" } });
  mockDevice.push({ data: { ...call, type: "call.ended" }, notification: { title: "Звонок" } });
  expect(mockIncomingCall).not.toHaveBeenCalled();
  mockDevice.push({
    data: { ...call, ...incoming, type: "call.incoming" },
    notification: { title: "Звонок" },
  });
  expect(mockIncomingCall).toHaveBeenCalledTimes(1);
  expect(mockDevice.posted).toEqual([]);
  mockDevice.push({ data: { url: "/chat/42" }, notification: { title: "Мария", body: "Привет" } });
  mockDevice.push({ notification: {} });
  expect(mockDevice.posted).toEqual([
    [{ title: "Мария", body: "Привет", data: { url: "/chat/42" } }, "messages"],
    [{ title: "Talinkora", body: "", data: {} }, "messages"],
  ]);
});

test("the tap that started the app opens its screen once the member is signed in, and only once", async () => {
  mockDevice.lastTapped = note("start", "/chat/42");
  mockDevice.initialPush = { messageId: "start", data: { url: "/chat/42" } };
  const { become } = await mountBridge();
  expect(mockOpened).toEqual([]);
  await become("signed");
  const room = { pathname: "/chat/[id]", params: { id: "42" } };
  expect(mockOpened).toEqual([room]);
  await become("guest");
  await become("signed");
  expect(mockOpened).toEqual([room]);
});

test("what is in front already is loaded again, and a room keeps what is being written there", async () => {
  const { become } = await mountBridge();
  await become("signed");
  const tap = async (id: string, url: string, segments: string[], params = {}) => {
    Object.assign(mockInFront, { segments, params });
    await become("signed");
    mockDevice.tapNotification?.(note(id, url));
    await settle();
  };
  await tap("room", "/chat/42", ["chat", "[id]"], { id: "42" });
  expect(mockOpened).toEqual([]);
  await tap("other room", "/chat/43", ["chat", "[id]"], { id: "42" });
  await tap("inbox", "/notifications", ["notifications"]);
  expect(mockOpened).toEqual([
    { pathname: "/chat/[id]", params: { id: "43" } },
    ["again", { pathname: "/notifications" }],
  ]);
});

test("a tap that an earlier run followed is not followed again", async () => {
  mockDevice.lastTapped = note("an earlier run", "/chat/42");
  const { become } = await mountBridge();
  await become("signed");
  expect(mockOpened).toEqual([]);
});

test("a member who signs out leaves nothing behind, unlike one whose screens Android takes", async () => {
  const { become, unmount } = await mountBridge();
  const notification = { title: "Мария", body: "Привет" };
  await become("signed");
  mockDevice.push({ notification });
  mockDevice.files.push("recording.m4a");
  setUnreadCount(5);
  unmount();
  const left = () => [mockDevice.posted.length, mockDevice.files.length, unreadCount()];
  expect(left()).toEqual([1, 1, 5]);
  showAlert({ title: "Мария" });
  const next = await mountBridge();
  await next.become("guest");
  expect(left()).toEqual([0, 0, 0]);

  // What a guest is told stays until it is read.
  showAlert({ title: "Пост не опубликован" });
  mockConnectivity = "offline";
  await next.become("guest");
  const { result } = renderHook(() => usePendingAlert(false));
  expect(result.current?.request.title).toBe("Пост не опубликован");
});

test("taps while signed in open their screens", async () => {
  const { become } = await mountBridge();
  await become("signed");
  mockDevice.tapNotification?.(note("a", "/work/join/abc"));
  mockDevice.tapPush?.({ messageId: "a", data: { url: "/work/join/abc" } });
  mockDevice.tapPush?.({ messageId: "b", data: {} });
  await settle();
  expect(mockOpened).toEqual([
    { pathname: "/work/join/[token]", params: { token: "abc" } },
    { pathname: "/notifications" },
  ]);
  await become("guest");
  expect([mockDevice.tapNotification, mockDevice.tapPush]).toEqual([null, null]);
  expect(pushRegistration()).toBe("unknown");
});
