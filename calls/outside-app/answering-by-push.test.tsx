/*
 * Plays incoming calls against the real provider and push handlers, with the app in front, in the
 * background or not rendered at all. A test rings through the portal, delivers pushes, presses
 * buttons on the fake phone, and compares three things: the engine's phase, what the native side
 * holds and which sounds are on. The mocks all read one `mockWorld`, which is set anew before each
 * test, except for the portal, which is shared. Every step goes through `happens`, so that its
 * consequences have run before anything is checked.
 */
import { act, cleanup, render } from "@testing-library/react-native";
import { useEffect } from "react";

import { useChatCalls, type ChatCallsValue } from "../call-context";
import { CallProvider } from "../call-provider";
import { fakeWebRtc } from "../connection/fake-webrtc";
import { FakePortal } from "../engine/fake-calls-portal";
import { useCallScreen } from "../use-call-screen";
import { backgroundCallPushHandler } from "./background-push-handler";
import { declineCallHeadlessTask } from "./call-tasks";
import { FakeNativeCalls } from "./fake-native-calls";
import { handleIncomingCallPush } from "./ringing";

import type * as fakeAppState from "@/platform/__mocks__/app-state";
import type { PushMessage } from "@/platform/push-messaging";

// From the push to the talk, in each state that the app can be in. The engine and all that leads to it are real; the
// native module, the connection and the server are played.

const mockWorld = {
  phone: null as FakeNativeCalls | null,
  portal: new FakePortal(),
  token: "token" as string | null,
  status: "signed",
  openedCall: null as string | null,
  sounds: new Set<string>(),
};

// Jest lifts these mocks above the imports and lets their factories use outer variables whose
// names begin with "mock". `mockWorld` is read only inside functions that run later, once it has
// been initialised.
jest.mock("expo", () => ({
  // The phone is looked up at each access, so code that keeps this object from its first import
  // still reaches the phone of the current test. Binding keeps `this` right for methods that are
  // called on their own.
  requireOptionalNativeModule: () =>
    new Proxy({}, { get: (_, name) => Reflect.get(mockWorld.phone ?? {}, name)?.bind(mockWorld.phone) }),
}));
jest.mock("expo-router", () => ({
  router: { navigate: ({ params }: { params: { id: string } }) => void (mockWorld.openedCall = params.id) },
  useNavigationContainerRef: () => ({ isReady: () => true }),
}));
jest.mock("@/platform/app-state");
jest.mock("@/platform/call-mark", () => ({ loadCallMark: () => "", storeCallMark: () => undefined }));
jest.mock("@/platform/crypto", () => ({ randomUuid: () => Math.random().toString() }));
jest.mock("@/platform/in-call-audio", () => ({
  startInCallAudio: () => mockWorld.sounds.add("talk"),
  stopInCallAudio: () => mockWorld.sounds.delete("talk"),
  requestHeadsetAccess: async () => undefined,
  onAudioRoutes: () => () => undefined,
  hasLoudspeakerSwitch: () => true,
  setProximitySensor: () => undefined,
  setKeepScreenOn: () => undefined,
}));
jest.mock("@/platform/push-messaging", () => ({ handleBackgroundPushes: () => undefined }));
jest.mock("@/platform/webrtc", () => require("../connection/fake-webrtc"));
jest.mock("../ringtone", () => ({
  // The kind stays in the set until the returned function is called, so a ringtone that nobody
  // stops fails the check after the test.
  startRingtone: (kind: string) => {
    mockWorld.sounds.add(kind);
    return () => mockWorld.sounds.delete(kind);
  },
}));
jest.mock("../calls-api", () => ({ createChatCallsApi: () => mockWorld.portal.apiOf("boris") }));
jest.mock("@/shell/api/http", () => ({
  async sendHttp(url: string) {
    // The call and the operation are read from the end of the path: "calls/7/decline" gives "7"
    // and "decline". Such plain requests land in the same portal as those of the calls API.
    const [, id = "", operation] = /calls\/([^/]+)\/(decline|end)$/.exec(url) ?? [];
    const portal = mockWorld.portal.apiOf("boris");
    await (operation === "decline" ? portal.decline(id) : portal.end(id));
    return { status: 200, text: async () => "" };
  },
}));
jest.mock("@/shell/session/token-authority", () => ({
  tokenAuthority: { getAccessToken: async () => mockWorld.token },
}));
jest.mock("@/shell/session/session-context", () => {
  // `user` and `api` are made once and stay the same objects across renders, so effects that
  // depend on them don't run again. The status is read afresh each time, which lets a test sign
  // the member out.
  const session = { user: { id: "boris" }, api: {}, registerBeforeSignOut: () => () => undefined };
  return { useSession: () => ({ ...session, status: mockWorld.status }) };
});
jest.mock("@/shell/stream/chat-stream-context", () => {
  // One object for all renders, so that an effect depending on it doesn't subscribe anew. Its
  // resync and first-open callbacks are never called: what the stream misses has to come by
  // another way.
  const stream = {
    subscribe(hear: (event: object) => void) {
      const listener = { memberId: "boris", hear };
      mockWorld.portal.listeners.add(listener);
      return () => mockWorld.portal.listeners.delete(listener);
    },
    onResync: () => () => undefined,
    onFirstOpen: () => () => undefined,
    keepOpen: () => () => undefined,
  };
  return { useChatStream: () => stream };
});
jest.mock("@/shell/variant/app-variant", () => ({ appVariant: () => ({ apiOrigin: "https://api.test" }) }));

const { changeAppPhase } = jest.requireMock<typeof fakeAppState>("@/platform/app-state");
let phone: FakeNativeCalls;
/** One for all tests: the tracker of calls lives as long as the process, so no id may come twice. */
const { portal } = mockWorld;
let calls: ChatCallsValue | null = null;

function CallScreen({ value }: { value: ChatCallsValue }) {
  const { call } = value.state;
  if (!call) throw new Error("no call");
  useCallScreen(value, call, true);
  return null;
}

function Screens() {
  const value = useChatCalls();
  // Tests read `calls` outside React, and the effect gives them the value of the last committed
  // render. `void` keeps the assigned value from being returned as a cleanup.
  useEffect(() => void (calls = value));
  // The screen appears only when the app has navigated to this very call, so a test can't get one
  // without the navigation.
  const isOpen = value?.state.call && value.state.call.id === mockWorld.openedCall;
  return value && isOpen ? <CallScreen value={value} /> : null;
}

/** One thing happens, and everything that follows from it. */
const happens = (event: () => unknown) =>
  act(async () => {
    await event();
    // 50 ms is enough for short timers and chained promises, yet far less than the 3000 ms for
    // which an ended call is shown, so a test can still see the phase "ended".
    await jest.advanceTimersByTimeAsync(50);
  });

async function openApp(): Promise<void> {
  render(
    <CallProvider>
      <Screens />
    </CallProvider>,
  );
  await happens(() => undefined);
}

const push = (data: Record<string, string>) =>
  happens(() => backgroundCallPushHandler({ data } satisfies PushMessage));

const incomingPush = (callId: string) => ({
  type: "call.incoming",
  callId,
  conversationId: "room",
  kind: "audio",
  callerName: "Анна",
  expiresAt: new Date(Date.now() + 45_000).toISOString(),
});

/** Another member calls, and the push reaches this phone. The event stream is closed in the background. */
async function receiveCall(): Promise<string> {
  // The listeners are away only while the call is placed. The app misses its ringing event and
  // learns of the call from the push, but hears later events such as the offer.
  const listeners = [...portal.listeners];
  portal.listeners.clear();
  const { id } = portal.ring("anna", "boris");
  for (const listener of listeners) portal.listeners.add(listener);
  await push(incomingPush(id));
  return id;
}

/** The caller's side of the connection, up to the first sound. */
async function connect(callId: string): Promise<void> {
  const offer = { kind: "sdp", sdp: { type: "offer", sdp: "offer" } } as const;
  await happens(() => portal.apiOf("anna").signal(callId, offer, `offer ${callId}`));
  // Takes the connection made last. If there is none, nothing happens here and the check of the
  // phase in the test fails instead.
  await happens(() => fakeWebRtc.connections.at(-1)?.turn("connected"));
}

const phase = () => calls?.state.phase;
const stagesOutside = () => [...phone.held.values()].map(({ state }) => state);

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(console, "warn").mockImplementation();
  // The first argument is ignored: whatever the phone hands over goes to the decline task, which
  // needs no rendered app.
  phone = new FakeNativeCalls((_name, payload) => void declineCallHeadlessTask(payload));
  portal.call = null;
  // Emptied in place, since the portal outlives the test. Its listeners need no reset here,
  // because unmounting takes them away.
  portal.requests.length = 0;
  Object.assign(mockWorld, { phone, token: "token", status: "signed", openedCall: null });
  changeAppPhase("background");
});
afterEach(async () => {
  // The phase is undefined when no app was opened, and then this only lets time pass. Hanging up
  // must come before `cleanup`, which unmounts the provider that carries it out.
  if (phase() !== "idle") await happens(() => calls?.hangUp());
  cleanup();
  calls = null;
  expect({
    outside: stagesOutside(),
    tracks: fakeWebRtc.liveTracks(),
    sounds: [...mockWorld.sounds],
  }).toEqual({
    outside: [],
    tracks: [],
    sounds: [],
  });
  jest.useRealTimers();
  jest.restoreAllMocks();
});

test.each([
  ["behind other apps", { isRunning: true, isLocked: false }],
  ["running, on a locked phone", { isRunning: true, isLocked: true }],
  ["not running", { isRunning: false, isLocked: false }],
  ["not running, on a locked phone", { isRunning: false, isLocked: true }],
])("answers outside an app that is %s", async (_, { isRunning, isLocked }) => {
  phone.isLocked = isLocked;
  if (isRunning) await openApp();
  const callId = await receiveCall();
  expect(phone.ringing).toEqual(["Анна"]);
  expect([...mockWorld.sounds]).toEqual([]);

  await happens(() => phone.pressAnswer(callId));
  await happens(() => changeAppPhase("active"));
  // An app that wasn't running renders only now, after the answer was pressed, so the answer must
  // have been kept for it until it starts.
  if (!isRunning) await openApp();
  expect(phone.ringing).toEqual([]);
  await connect(callId);
  // The first "active" is the engine's phase, the second the state of the call held outside. The
  // exact length also shows that no other call is held there.
  expect([phase(), ...stagesOutside()]).toEqual(["active", "active"]);
  expect(portal.countOf("boris accept")).toBe(1);
  expect([mockWorld.openedCall, phone.isBehindCurtain]).toEqual([callId, false]);
});

test.each([true, false])("declines outside the app, running: %s", async (isRunning) => {
  if (isRunning) await openApp();
  const callId = await receiveCall();
  await happens(() => phone.pressDecline(callId));
  expect(portal.call?.status).toBe("declined");
  // One request, also when the rendered app and the background task are both there to send it.
  expect(portal.countOf("boris decline")).toBe(1);
});

test("an app in front rings by itself, and goes on outside when it is put away", async () => {
  await happens(() => changeAppPhase("active"));
  await openApp();
  let callId = "";
  await happens(() => void (callId = portal.ring("anna", "boris").id));
  await happens(() =>
    handleIncomingCallPush({
      ...incomingPush(callId),
      type: "call.incoming",
      kind: "audio",
      callerAvatarUrl: null,
    }),
  );
  // The push for a call that already rings in the app adds nothing: no ringing outside, one
  // ringtone, the phase unchanged.
  expect([phone.ringing, [...mockWorld.sounds], phase()]).toEqual([[], ["incoming"], "incoming"]);

  await happens(() => changeAppPhase("background"));
  // The name now comes from the call itself and not from the push, which said "Анна". The app's
  // own ringtone has to stop, or two would sound at once.
  expect([phone.ringing, [...mockWorld.sounds]]).toEqual([["Имя anna"], []]);
  await happens(() => changeAppPhase("active"));
  // Coming back doesn't hand the ringing over again: it stays outside, and the app remains silent.
  expect([phone.ringing, [...mockWorld.sounds]]).toEqual([["Имя anna"], []]);

  await happens(() => calls?.accept());
  await connect(callId);
  expect([phase(), ...stagesOutside()]).toEqual(["active", "active"]);
});

test("a push makes an app in front ring whose event stream is down", async () => {
  await happens(() => changeAppPhase("active"));
  await openApp();
  await receiveCall();
  expect([phone.ringing, [...mockWorld.sounds], phase()]).toEqual([[], ["incoming"], "incoming"]);
});

test("a signed-out phone rings for nobody", async () => {
  mockWorld.token = null;
  mockWorld.status = "guest";
  await openApp();
  await receiveCall();
  // No request at all means that the call isn't declined either, so it can go on ringing
  // elsewhere.
  expect([phone.ringing, portal.requests]).toEqual([[], []]);
});

test("a phone in a call declines another one as busy", async () => {
  await openApp();
  const first = await receiveCall();
  await happens(() => phone.pressAnswer(first));
  await connect(first);
  await push(incomingPush("second"));
  // The same push comes twice, but the tracker knows the id from the first time, so only one
  // decline is sent.
  await push(incomingPush("second"));
  expect([phase(), phone.ringing]).toEqual(["active", []]);
  expect(portal.countOf("boris decline")).toBe(1);
});

test("a phone in a call of another app declines as busy", async () => {
  phone.systemBusy = true;
  await receiveCall();
  // No app is rendered here, so the push handler alone has declined the call.
  expect([phone.ringing, portal.call?.status]).toEqual([[], "declined"]);
});

test("an answer on a second phone ends the ringing here", async () => {
  await openApp();
  const callId = await receiveCall();
  portal.settle("accepted");
  await push({ type: "call.ended", callId, reason: "answered_elsewhere" });
  // The portal still says "accepted": falling silent here must not send a decline for a call that
  // is running on the other phone.
  expect([phone.ringing, phase(), portal.call?.status]).toEqual([[], "idle", "accepted"]);
});

test("the push of an answer doesn't end the call that was answered here, that of its end does", async () => {
  await openApp();
  const callId = await receiveCall();
  await happens(() => phone.pressAnswer(callId));
  await connect(callId);
  // This push differs from that of a real end only in its reason, so the reason decides whether
  // the talk goes on.
  await push({ type: "call.ended", callId, reason: "answered_elsewhere" });
  expect([phase(), ...stagesOutside()]).toEqual(["active", "active"]);

  // The event stream has lost the news.
  portal.listeners.clear();
  portal.settle("ended");
  await push({ type: "call.ended", callId, reason: "ended" });
  // The only entry is the engine's phase, so nothing is held outside any more, although the ended
  // call is still on show.
  expect([phase(), ...stagesOutside()]).toEqual(["ended"]);
});

test("a late push doesn't ring for the call that was answered inside the app", async () => {
  await happens(() => changeAppPhase("active"));
  await openApp();
  let callId = "";
  await happens(() => void (callId = portal.ring("anna", "boris").id));
  await happens(() => calls?.accept());
  await connect(callId);
  await happens(() => changeAppPhase("background"));
  await push(incomingPush(callId));
  expect([phone.ringing, phase(), ...stagesOutside()]).toEqual([[], "active", "active"]);
});

test("an app that comes to the front while it starts rings for the next call", async () => {
  const ComesToFront = () => {
    // React runs the effects of children before those of their parent. The app thus comes to the
    // front after the provider has first rendered but before its own effects run, and a listener
    // added in them would not hear of this change.
    useEffect(() => changeAppPhase("active"), []);
    return null;
  };
  render(
    <CallProvider>
      <Screens />
      <ComesToFront />
    </CallProvider>,
  );
  await happens(() => portal.ring("anna", "boris"));
  expect([phone.ringing, [...mockWorld.sounds], phase()]).toEqual([[], ["incoming"], "incoming"]);
});
