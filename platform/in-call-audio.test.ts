import { DeviceEventEmitter, PermissionsAndroid } from "react-native";

import type { AppPhase } from "./app-state";
import { setAudioMode, type AudioMode } from "./audio-mode";
import {
  chooseAudioRoute,
  setKeepScreenOn,
  onAudioRoutes,
  requestHeadsetAccess,
  setLoudspeaker,
  startInCallAudio,
  stopInCallAudio,
} from "./in-call-audio";

/** What reached the phone, in order. */
const mockPhone = { log: [] as string[], modeSet: Promise.resolve(), selected: "", headsets: [] as string[] };
const reportOf = (selectedAudioDevice: string, ...more: string[]) => ({
  availableAudioDeviceList: JSON.stringify(["SPEAKER_PHONE", "EARPIECE", ...more]),
  selectedAudioDevice,
});
const EAR = reportOf("EARPIECE");
jest.mock("./app-state");
const { changeAppPhase } = jest.requireMock<{ changeAppPhase(phase: AppPhase): void }>("./app-state");
jest.mock("expo-audio", () => ({
  async setAudioModeAsync({ allowsRecording }: { allowsRecording: boolean }) {
    await mockPhone.modeSet;
    mockPhone.log.push(allowsRecording ? "recording mode" : "playback mode");
  },
}));
jest.mock("react-native-incall-manager", () => {
  const told = (name: string) => (detail?: unknown) =>
    void mockPhone.log.push(`${name} ${detail ?? ""}`.trim());
  return {
    start({ media }: { media: string }) {
      told("start")(media);
      // A second start changes no route.
      mockPhone.selected ||= "EARPIECE";
    },
    stop() {
      told("stop")();
      mockPhone.selected = "";
    },
    startProximitySensor: told("proximity on"),
    stopProximitySensor: told("proximity off"),
    setKeepScreenOn: told("screen on"),
    setSpeakerphoneOn: told("speaker"),
    async chooseAudioRoute(route: string) {
      if (route) told("route")(route);
      if (route && route !== "WIRED_HEADSET") mockPhone.selected = route;
      return reportOf(mockPhone.selected, ...mockPhone.headsets);
    },
  };
});

const PLAYBACK: AudioMode = {
  playsInSilentMode: true,
  interruptionMode: "doNotMix",
  allowsRecording: false,
  shouldPlayInBackground: true,
  shouldRouteThroughEarpiece: false,
};
const RECORDING = { ...PLAYBACK, allowsRecording: true };
const settled = () => new Promise((resolve) => setImmediate(resolve));
/** What the phone was told since the last look. */
async function newly(): Promise<string[]> {
  await settled();
  return mockPhone.log.splice(0);
}

test("one call's end doesn't silence the other", async () => {
  startInCallAudio("call", "audio");
  startInCallAudio("group-call", "audio");
  expect(await newly()).toContain("start audio");
  stopInCallAudio("call");
  stopInCallAudio("call");
  expect(await newly()).toEqual([]);
  stopInCallAudio("group-call");
  // The end of the audio may leave the screen on.
  expect(await newly()).toEqual(["stop", "screen on false"]);
  stopInCallAudio("group-call");
  expect(await newly()).toEqual([]);
});

test("the app's own sound neither disturbs a call's audio nor comes after its start", async () => {
  let modeSet = () => {};
  mockPhone.modeSet = new Promise((resolve) => (modeSet = resolve));
  void setAudioMode(PLAYBACK);
  startInCallAudio("call", "audio");
  expect(await newly()).toEqual([]);
  modeSet();
  expect((await newly()).slice(0, 2)).toEqual(["playback mode", "start audio"]);

  await setAudioMode(RECORDING);
  expect(await newly()).toEqual([]);
  stopInCallAudio("call");
  expect(await newly()).toEqual(["stop", "screen on false", "recording mode"]);
  await setAudioMode(RECORDING);
  expect(await newly()).toEqual([]);
});

test("what the screen wanted before the audio started holds after it", async () => {
  const reports: unknown[] = [];
  const leave = onAudioRoutes((report) => reports.push(report));
  setKeepScreenOn(true);
  setLoudspeaker(true);
  expect(await newly()).toEqual(["screen on true"]);
  startInCallAudio("call", "video");
  expect(await newly()).toEqual([
    "start video",
    "speaker false",
    "screen on true",
    "proximity off",
    "route SPEAKER_PHONE",
  ]);
  expect(reports).toEqual([EAR, reportOf("SPEAKER_PHONE")]);
  // A screen that is opened again knows at once.
  onAudioRoutes((report) => reports.push(report))();
  expect(reports).toHaveLength(3);
  leave();
  stopInCallAudio("call");
  await newly();

  startInCallAudio("call", "audio");
  expect(await newly()).not.toContain("route SPEAKER_PHONE");
  stopInCallAudio("call");
  await newly();
});

test("a headset allowed during the call is found", async () => {
  jest.spyOn(PermissionsAndroid, "check").mockResolvedValue(false);
  jest.spyOn(PermissionsAndroid, "request").mockResolvedValue("granted");
  startInCallAudio("call", "audio");
  await newly();
  await requestHeadsetAccess();
  expect((await newly()).slice(0, 2)).toEqual(["stop", "start audio"]);
  stopInCallAudio("call");
});

test("a call whose window was ended gets its audio back with the next one, and only a call does", async () => {
  startInCallAudio("call", "audio");
  await newly();
  changeAppPhase("background");
  changeAppPhase("active");
  expect(await newly()).toContain("start audio");
  stopInCallAudio("call");
  await newly();
  changeAppPhase("active");
  expect(await newly()).toEqual([]);
});

test("a headset that comes takes the talk over from the loudspeaker", async () => {
  startInCallAudio("call", "audio");
  await newly();
  setLoudspeaker(true);
  expect(await newly()).toEqual(["route SPEAKER_PHONE"]);
  const plugIn = () =>
    DeviceEventEmitter.emit("onAudioDeviceChanged", reportOf("SPEAKER_PHONE", "WIRED_HEADSET"));
  plugIn();
  plugIn();
  expect(await newly()).toEqual(["route WIRED_HEADSET"]);
  stopInCallAudio("call");
  await newly();
});

test("the loudspeaker comes back after a phone call, and no press after the end reaches the phone", async () => {
  startInCallAudio("call", "audio");
  await newly();
  setLoudspeaker(true);
  await newly();
  changeAppPhase("background");
  changeAppPhase("active");
  expect(await newly()).toContain("speaker true");
  stopInCallAudio("call");
  await newly();
  chooseAudioRoute("SPEAKER_PHONE");
  expect(await newly()).toEqual([]);
});

const turnTo = (kind: "audio" | "video") => {
  stopInCallAudio("group-call");
  startInCallAudio("group-call", kind);
};

test("a call that gets a picture is heard from afar, but not into an ear", async () => {
  turnTo("audio");
  await newly();
  turnTo("video");
  expect(await newly()).toEqual(["route SPEAKER_PHONE"]);
  turnTo("audio");
  expect(await newly()).toEqual(["route EARPIECE"]);
  DeviceEventEmitter.emit("Proximity", { isNear: true });
  turnTo("video");
  expect(await newly()).toEqual([]);
  DeviceEventEmitter.emit("Proximity", { isNear: false });
  expect(await newly()).toEqual(["route SPEAKER_PHONE"]);
  stopInCallAudio("group-call");
  expect(await newly()).toContain("stop");
});

test("a picture takes the sound from no headset, and has it when the headset goes", async () => {
  // It is there, but takes some seconds to connect.
  mockPhone.headsets = ["BLUETOOTH"];
  turnTo("audio");
  await newly();
  turnTo("video");
  expect(await newly()).toEqual([]);
  DeviceEventEmitter.emit("onAudioDeviceChanged", reportOf("BLUETOOTH", "BLUETOOTH"));
  mockPhone.headsets = [];
  DeviceEventEmitter.emit("onAudioDeviceChanged", reportOf("EARPIECE"));
  expect(await newly()).toEqual(["route SPEAKER_PHONE"]);
  stopInCallAudio("group-call");
  await newly();
});
