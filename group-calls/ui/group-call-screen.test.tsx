import { fireEvent, render, screen } from "@testing-library/react-native";

import { fakeGroupCall } from "../fake-group-call";
import { GroupCallsContext, type GroupCallsValue } from "../group-call-context";
import { IDLE_GROUP_CALL_STATE, type GroupCallState } from "../group-call-state";
import { useGroupCallOfRoute } from "../use-group-call-of-route";
import { GroupCallHeaderButton } from "./group-call-header-button";
import { GroupCallView } from "./group-call-view";

import { conversationOf } from "@/chat/fake-records";

/**
 * Jest lifts `jest.mock` above the imports and lets its factories refer to outer variables only if
 * their names begin with `mock`. The focus sits in an object, so a test can change it between
 * renders and the hook reads the new value.
 */
const mockScreen = { focused: true };
const mockTrips: string[] = [];
jest.mock("expo-router", () => ({
  useIsFocused: () => mockScreen.focused,
  useRouter: () => ({ canGoBack: () => true, back: () => mockTrips.push("back") }),
}));
jest.mock("@/account/onboarding/start-path", () => ({ useStartPath: () => "/" }));
jest.mock("@/platform/in-call-audio", () => ({
  setKeepScreenOn: () => undefined,
  setProximitySensor: () => undefined,
  onAudioRoutes: () => () => undefined,
}));
/**
 * Holds the listener that the screen has registered last. Unsubscribing sets it back to null, so a
 * test can both press back and see that nobody listens any more.
 */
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

type Changes = Partial<Omit<GroupCallsValue, "state">> & { state?: Partial<GroupCallState> };

/** What the member has pressed, and what the screen has reported. */
const asked: unknown[] = [];
/**
 * Takes the words first and gives back the action that records them. `note("flip")` therefore
 * records nothing until the screen calls the result.
 */
const note =
  (...what: unknown[]) =>
  () =>
    void asked.push(...what);
const noteLater = (what: string) => async () => note(what)();

/**
 * The state is merged apart from the rest, so `{ state: { muted: true } }` keeps the active phase
 * and the call of two. The other changes replace whole fields of the value.
 */
function valueOf({ state, ...changes }: Changes = {}): GroupCallsValue {
  return {
    state: {
      ...IDLE_GROUP_CALL_STATE,
      phase: "active",
      call: fakeGroupCall(["me", "boris"]),
      joinedAt: 1,
      ...state,
    },
    selfId: "me",
    cameraOn: false,
    sendingVideo: false,
    localVideoStream: null,
    screenSupported: true,
    screenOn: false,
    localScreenStream: null,
    remoteStreams: {},
    remoteVideoOff: {},
    pipActive: false,
    screenVisible: false,
    liveCalls: {},
    callInConversation: () => null,
    watchConversation: (id) => note(`watch ${id}`)(),
    startOrJoin: noteLater("start"),
    join: noteLater("join"),
    leave: noteLater("leave"),
    toggleMute: note("microphone"),
    toggleCamera: noteLater("camera"),
    switchCamera: note("flip"),
    toggleScreenShare: noteLater("screen"),
    clearActionError: note("read"),
    // Records the bare flag, which is why `asked` starts with `true` in tests that mount a running
    // call.
    reportScreenMounted: (shown) => note(shown)(),
    dismiss: note("dismiss"),
    videoDiagnostics: async () => "",
    ...changes,
  };
}

/**
 * Plays the part of the route: the hook decides whether there is a call to show under the id
 * "call", and nothing is drawn when it returns none.
 */
function CallScreen() {
  const shown = useGroupCallOfRoute("call");
  return shown && <GroupCallView {...shown} />;
}

/**
 * `become` builds its value from the defaults again, not from the step before. A change that
 * should last must be given in every step.
 */
function show(changes: Changes = {}) {
  const tree = (value: GroupCallsValue) => (
    <GroupCallsContext value={value}>
      <CallScreen />
    </GroupCallsContext>
  );
  const view = render(tree(valueOf(changes)));
  return { ...view, become: (next: Changes) => view.rerender(tree(valueOf(next))) };
}

const press = (name: string) => fireEvent.press(screen.getByLabelText(name));
/**
 * Gives the labels in the order of the tree, so the comparisons below also fix the order of the
 * buttons.
 */
const buttons = () => screen.queryAllByRole("button").map(({ props }) => String(props.accessibilityLabel));

// The arrays are emptied in place, because the mocks and the recorders keep hold of these very
// objects.
beforeEach(() => {
  mockScreen.focused = true;
  mockTrips.length = 0;
  asked.length = 0;
});

test("a screen without its call goes, once it is in front", () => {
  mockScreen.focused = false;
  // The context holds a call, but under another id than the route's, so it doesn't count as this
  // screen's call. Out of focus, that must not lead anywhere yet.
  const { become } = show({ state: { call: fakeGroupCall(["me"], { id: "other" }) } });
  expect(mockTrips).toEqual([]);
  mockScreen.focused = true;
  become({ state: { phase: "idle", call: null } });
  become({ state: { phase: "idle", call: null, error: "Связь пропала" } });
  // Two renders without a call follow in front, the second with a new error, and still there is
  // only one step back.
  expect(mockTrips).toEqual(["back"]);
});

test("the way back leaves a running call, and closes one that is over for good", () => {
  const { become, unmount } = show();
  // True tells the system that the press is handled, so it does nothing more of its own.
  expect(mockPressBack?.()).toBe(true);
  expect([mockTrips, asked]).toEqual([["back"], [true]]);
  become({ state: { phase: "ended" } });
  expect(mockPressBack).toBeNull();
  unmount();
  // Unmounting first reports the screen as gone and then dismisses the ended call. While the call
  // ran, going back recorded no "dismiss".
  expect(asked).toEqual([true, false, "dismiss"]);
});

test("a button that can't do its part says why, and is pressed all the same", () => {
  const filming = { video: true };
  // Three others film already, so there is no place for the member's camera or screen. The presses
  // must still reach the actions, after the `true` of the mounting.
  const call = fakeGroupCall({ me: {}, boris: filming, vera: filming, gleb: filming });
  show({ state: { call } });
  press("Включить камеру нельзя: В групповом видео могут участвовать трое");
  press("Показать экран нельзя: Все места под видео заняты — экран занимает место камеры");
  expect(asked).toEqual([true, "camera", "screen"]);
});

// Each row lists every button, so one too many fails as well as one too few. While the screen is
// shown there are two ways to stop it: the bar among the notices comes first, the one among the
// controls later. In the ended row `screenOn` is still true, yet only closing remains.
test.each<[string, Changes, string[]]>([
  [
    "with the camera on",
    { cameraOn: true, state: { muted: true } },
    ["Включить микрофон", "Выключить камеру", "Перевернуть камеру", "Показать экран", "Выйти из звонка"],
  ],
  [
    "while the member's screen is shown",
    { cameraOn: true, screenOn: true },
    [
      "Остановить показ",
      "Выключить микрофон",
      "Не включать камеру после показа экрана",
      "Остановить показ экрана",
      "Выйти из звонка",
    ],
  ],
  [
    "after a refusal, on a phone that can't share its screen",
    { screenSupported: false, state: { actionError: "Мест нет" } },
    ["Мест нет. Нажмите, чтобы закрыть", "Выключить микрофон", "Включить камеру", "Выйти из звонка"],
  ],
  ["after the call", { screenOn: true, state: { phase: "ended" } }, ["Закрыть"]],
  ["as a small picture over other apps", { pipActive: true }, []],
])("%s the member can press what makes sense", (_, changes, names) => {
  show(changes);
  expect(buttons()).toEqual(names);
});

test("a screen reader is told how the call ended, but no seconds", () => {
  const spoken = (text: string) => screen.getByText(text).props.accessibilityLiveRegion;
  // 725 000 ms before now is 725 s, which is 12 minutes and 5 seconds.
  const { become } = show({ state: { joinedAt: performance.now() - 725_000 } });
  expect(spoken("2 человека · 12:05")).toBe("none");
  become({ state: { phase: "ended" } });
  expect(spoken("Звонок завершён")).toBe("polite");
  become({ state: { phase: "ended", error: "Связь с порталом пропала" } });
  expect(spoken("Связь с порталом пропала")).toBe("polite");
});

// Goes through three layouts of one call: no pictures and so no grid, one camera and the grid,
// then a shared screen on the stage. No stream is ever given, so the stage shows its waiting text.
test("the first camera of anyone brings the pictures, a shared screen takes the stage", () => {
  const { become } = show();
  expect(screen.queryByLabelText("Кто в звонке")).toBeNull();
  become({ state: { call: fakeGroupCall({ me: {}, boris: { video: true } }) } });
  screen.getByLabelText("Кто в звонке");
  become({ state: { call: fakeGroupCall({ me: {}, boris: { video: true, screen: true } }) } });
  screen.getByText("boris показывает экран");
  screen.getByText("Готовим показ экрана…");
  screen.getByLabelText("Остальные в звонке");
});

test("every room asks for its call, and a group starts one", () => {
  const value = valueOf({ state: { phase: "idle", call: null } });
  const room = (id: string, kind: "channel" | "group") => (
    <GroupCallsContext value={value}>
      <GroupCallHeaderButton conversation={conversationOf({ id, kind })} />
    </GroupCallsContext>
  );
  const { rerender } = render(room("news", "channel"));
  expect(screen.queryByRole("button")).toBeNull();
  // The same room is drawn twice on purpose: "watch family" must be recorded once, so a mere
  // redraw doesn't ask again. The channel is watched too, though it gets no button.
  rerender(room("family", "group"));
  rerender(room("family", "group"));
  press("Групповой звонок");
  expect(asked).toEqual(["watch news", "watch family", "start"]);
});
