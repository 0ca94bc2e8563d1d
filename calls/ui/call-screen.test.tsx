import { act, fireEvent, render, screen } from "@testing-library/react-native";

import { ChatCallsContext, type ChatCallsValue } from "../call-context";
import type { ChatCall } from "../call-records";
import { IDLE_STATE, type ChatCallState } from "../call-state";
import { describeMediaError } from "../connection/call-media";
import { useCallOfRoute } from "../use-call-of-route";
import { CallHeaderButtons } from "./call-header-buttons";
import { CallView } from "./call-view";

import { conversationOf, IVAN } from "@/chat/fake-records";

const mockScreen = { focused: true, below: true };
const mockTrips: string[] = [];
jest.mock("expo-router", () => ({
  useIsFocused: () => mockScreen.focused,
  useRouter: () => ({
    canGoBack: () => mockScreen.below,
    back: () => mockTrips.push("back"),
    replace: (href: string) => mockTrips.push(href),
  }),
}));
jest.mock("@/account/onboarding/start-path", () => ({ useStartPath: () => "/" }));

/** What the phone was told last. */
const mockPhone: Record<string, unknown> = {};
let mockReportRoutes: (report: object) => void = () => undefined;
jest.mock("@/platform/in-call-audio", () => ({
  setKeepScreenOn: (on: boolean) => void (mockPhone.screenOn = on),
  setProximitySensor: (on: boolean) => void (mockPhone.proximity = on),
  hasLoudspeakerSwitch: () => true,
  setLoudspeaker: (on: boolean) => void (mockPhone.loudspeaker = on),
  chooseAudioRoute: (route: string) => void (mockPhone.route = route),
  onAudioRoutes(listener: (report: object) => void) {
    mockReportRoutes = listener;
    return () => undefined;
  },
}));
jest.mock("@/platform/calls-native", () => ({
  setCallScreenActive: (shown: boolean) => void (mockPhone.overLockScreen = shown),
  setPipEligible: (eligible: boolean) => void (mockPhone.pip = eligible),
}));
let mockPressBack: (() => boolean) | null = null;
jest.mock("@/platform/back-button", () => ({
  onBackPress(listener: () => boolean) {
    mockPressBack = listener;
    return () => void (mockPressBack = null);
  },
}));
jest.mock(
  "react-native-safe-area-context",
  () => require("react-native-safe-area-context/jest/mock").default,
);
jest.mock("@/platform/video-view", () => ({ VideoView: () => null }));

const call: ChatCall = {
  id: "7",
  conversationId: "42",
  kind: "audio",
  status: "accepted",
  caller: { id: "anna", name: "Анна", avatarUrl: null },
  callee: { id: "boris", name: "Борис", avatarUrl: null },
  createdAt: "2026-01-01T10:00:00Z",
  answeredAt: null,
  endedAt: null,
};
const video: ChatCall = { ...call, kind: "video" };

function valueOf(state: Partial<ChatCallState>): ChatCallsValue {
  return {
    state: { ...IDLE_STATE, ...state },
    selfId: "anna",
    localStream: null,
    remoteStream: null,
    relayed: null,
    remoteVideoOn: true,
    sendingVideo: false,
    cameraFacing: "user",
    pipActive: false,
    screenVisible: false,
    reportCallScreenMounted: (shown) => void (mockPhone.reported = shown),
    start: jest.fn(),
    accept: jest.fn(),
    decline: jest.fn(),
    hangUp: jest.fn(),
    toggleMute: jest.fn(),
    toggleCamera: jest.fn(),
    switchCamera: jest.fn(),
    dismiss: jest.fn(),
  };
}

function CallScreen() {
  const shown = useCallOfRoute("7");
  return shown && <CallView {...shown} />;
}

function show(state: Partial<ChatCallState>) {
  const tree = (next: Partial<ChatCallState>) => (
    <ChatCallsContext value={valueOf(next)}>
      <CallScreen />
    </ChatCallsContext>
  );
  const view = render(tree(state));
  return { ...view, become: (next: Partial<ChatCallState>) => view.rerender(tree(next)) };
}

const press = (name: string) => fireEvent.press(screen.getByLabelText(name));

beforeEach(() => {
  Object.assign(mockScreen, { focused: true, below: true });
  mockTrips.length = 0;
});

test("a screen without its call goes, once, and never takes another one with it", () => {
  const { become } = show({ phase: "active", call });
  expect(mockTrips).toEqual([]);
  mockScreen.focused = false;
  become({});
  become({ error: "Связь оборвалась" });
  expect(mockTrips).toEqual([]);
  mockScreen.focused = true;
  become({});
  become({ error: "Связь оборвалась" });
  expect(mockTrips).toEqual(["back"]);
  mockScreen.below = false;
  show({ phase: "active", call: { ...call, id: "8" } });
  expect(mockTrips).toEqual(["back", "/"]);
});

test("the way back leaves a running call, and is the phone's own after its end", () => {
  mockScreen.below = false;
  const { become } = show({ phase: "outgoing", call });
  expect(mockPhone.overLockScreen).toBe(true);
  expect(mockPressBack?.()).toBe(true);
  expect([mockTrips, mockPhone.overLockScreen]).toEqual([["/"], false]);
  become({ phase: "ended", call });
  expect(mockPressBack).toBeNull();
});

test("the phone serves the call while its screen is in front, and no longer", () => {
  const { become, unmount } = show({ phase: "active", call: video });
  const inFront = { screenOn: true, proximity: false, overLockScreen: true, pip: true, reported: true };
  const away = { screenOn: false, proximity: false, overLockScreen: false, pip: false, reported: false };
  expect(mockPhone).toMatchObject(inFront);
  mockScreen.focused = false;
  become({ phase: "active", call: video });
  expect(mockPhone).toMatchObject(away);
  mockScreen.focused = true;
  become({ phase: "active", call: video });
  expect(mockPhone).toMatchObject(inFront);
  unmount();
  expect(mockPhone).toMatchObject(away);

  show({ phase: "active", call });
  expect(mockPhone).toMatchObject({ ...inFront, screenOn: false, proximity: true, pip: false });
  act(() => mockReportRoutes({ selectedAudioDevice: "SPEAKER_PHONE" }));
  expect(mockPhone.proximity).toBe(false);
});

test("the loudspeaker's switch tells what the phone does, and gives way to a menu", () => {
  show({ phase: "active", call });
  const report = (selectedAudioDevice: string, ...available: string[]) =>
    act(() => mockReportRoutes({ availableAudioDeviceList: JSON.stringify(available), selectedAudioDevice }));
  press("Громкая связь: выкл");
  expect(mockPhone.loudspeaker).toBe(true);
  screen.getByLabelText("Громкая связь: вкл");
  // A headset was plugged in.
  report("WIRED_HEADSET", "WIRED_HEADSET", "SPEAKER_PHONE");
  screen.getByLabelText("Громкая связь: выкл");

  report("BLUETOOTH", "SPEAKER_PHONE", "EARPIECE", "BLUETOOTH");
  press("Звук: Bluetooth — выбрать устройство");
  expect(screen.getAllByRole("menuitem")).toHaveLength(3);
  press("Телефон");
  expect(mockPhone.route).toBe("EARPIECE");
  expect(screen.queryByRole("menu")).toBeNull();
});

test.each<[Partial<ChatCallState>, string]>([
  [{ phase: "outgoing" }, "Вызов…"],
  [{ phase: "connecting" }, "Соединение…"],
  [{ phase: "active", connectedAt: 1, reconnecting: true }, "Переподключение…"],
  [{ phase: "ended", endedStatus: "declined" }, "Собеседник отклонил звонок"],
  [{ phase: "ended", endedStatus: "failed", error: "Нет сети" }, "Связь оборвалась · Нет сети"],
])("%j reads %s", (state, line) => {
  show({ ...state, call });
  expect(screen.getByText(line).props.accessibilityLiveRegion).toBe("polite");
});

test("no screen reader counts the seconds aloud", () => {
  show({ phase: "active", call, connectedAt: performance.now() - 65_000 });
  expect(screen.getByText("1:05").props.accessibilityLiveRegion).toBe("none");
});

test("after a refused microphone the settings are one press away", () => {
  const refusal = { name: "NotAllowedError" };
  for (const error of ["Звонок отклонён", describeMediaError(refusal, "web")]) {
    show({ phase: "ended", call, endedStatus: "declined", error });
    expect(screen.queryByLabelText("Открыть настройки приложения")).toBeNull();
  }
  show({ phase: "ended", call, endedStatus: "declined", error: describeMediaError(refusal, "android") });
  screen.getByLabelText("Открыть настройки приложения");
});

test("who presses twice turns the camera once, and not back", () => {
  const value = valueOf({ phase: "active", call: video });
  render(
    <ChatCallsContext value={value}>
      <CallScreen />
    </ChatCallsContext>,
  );
  press("Сменить камеру");
  press("Сменить камеру");
  expect(value.switchCamera).toHaveBeenCalledTimes(1);
});

test.each<[string, Partial<ChatCallState>, boolean, boolean]>([
  ["nothing else going on", {}, true, true],
  ["a start under way", { startedHere: true }, true, false],
  ["a call that has just ended", { phase: "ended", call }, true, false],
  ["a companion who takes no messages", {}, false, false],
])("with %s a room starts calls accordingly", (_, state, canWrite, starts) => {
  const value = valueOf(state);
  const conversation = conversationOf({ id: "42", companion: { ...IVAN, lastSeenAt: null }, canWrite });
  render(
    <ChatCallsContext value={value}>
      <CallHeaderButtons conversation={conversation} />
    </ChatCallsContext>,
  );
  press("Видеозвонок");
  expect(jest.mocked(value.start).mock.calls).toEqual(starts ? [["42", "video"]] : []);
});
