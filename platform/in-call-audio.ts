import { DeviceEventEmitter, PermissionsAndroid, Platform } from "react-native";
import InCallManager from "react-native-incall-manager";

import { onAppPhaseChange } from "./app-state";
import { lendAudioMode, takeBackAudioMode } from "./audio-mode";

/** Who needs the phone's audio set for talking. One that ends, even twice, never silences the other. */
export type InCallAudioOwner = "call" | "group-call";
export type InCallAudioKind = "audio" | "video";
/** As the phone words it: the names of the devices as JSON, and the one in use. */
export type AudioDeviceReport = { availableAudioDeviceList?: unknown; selectedAudioDevice?: unknown };

const owners = new Map<InCallAudioOwner, InCallAudioKind>();
const routeListeners = new Set<(report: AudioDeviceReport) => void>();
/** What the screens want; the phone forgets it whenever its audio starts or ends. */
const wanted = { screenOn: false, proximity: false };
/** Chosen before the call's audio runs, while the phone still takes no choice. */
let earlyLoudspeaker: boolean | null = null;
let unfollowPhone: (() => void) | null = null;
let lastReport: AudioDeviceReport | null = null;
let kindInUse: InCallAudioKind | null = null;
let isAtTheEar = false;
let turn: Promise<void> = Promise.resolve();

/** A video call starts on the loudspeaker, any other at the ear, both in a headset if one is there. */
export function startInCallAudio(owner: InCallAudioOwner, kind: InCallAudioKind): void {
  owners.set(owner, kind);
  inTurn(followOwners);
}

export function stopInCallAudio(owner: InCallAudioOwner): void {
  owners.delete(owner);
  inTurn(followOwners);
}

function inTurn(step: () => Promise<void>): void {
  turn = turn.then(step).catch((error: unknown) => console.warn("[calls] in-call audio", error));
}

async function followOwners(): Promise<void> {
  if (owners.size > 0 && !unfollowPhone) {
    unfollowPhone = followPhone();
    await lendAudioMode();
    await start();
  }
  followKind();
  if (owners.size === 0 && unfollowPhone) {
    unfollowPhone();
    unfollowPhone = null;
    lastReport = null;
    InCallManager.stop();
    await settled();
    // On phones without a proximity sensor the end of the audio keeps the screen on.
    setKeepScreenOn(wanted.screenOn);
    takeBackAudioMode();
  }
}

function noteEar(isNear: boolean): void {
  isAtTheEar = isNear;
  followKind();
}

/** Nobody can look at a picture with the phone at the ear. There, the loudspeaker waits until it is taken away. */
function followKind(): void {
  const [kind = null] = owners.values();
  if (kind === kindInUse || (kind === "video" && isAtTheEar)) return;
  const hasChanged = kind !== null && kindInUse !== null;
  kindInUse = kind;
  if (hasChanged) sendSoundHome();
}

/** A headset keeps the sound, also one that still connects. */
function sendSoundHome(): void {
  const report = lastReport;
  if (!report || HEADSETS.some((each) => offers(report, each))) return;
  chooseAudioRoute(kindInUse === "video" ? "SPEAKER_PHONE" : "EARPIECE");
}

function followPhone(): () => void {
  const routes = DeviceEventEmitter.addListener("onAudioDeviceChanged", followDevices);
  const ear = DeviceEventEmitter.addListener("Proximity", (report: { isNear: boolean }) =>
    noteEar(report.isNear),
  );
  // Up to Android 11 the back button can end the app's window, and the call's audio with it. Where it still runs,
  // a second start only makes sure that no other app's sound is in the way.
  const unfollowApp = onAppPhaseChange((phase) => {
    if (phase === "active") inTurn(start);
  });
  return () => {
    routes.remove();
    ear.remove();
    isAtTheEar = false;
    unfollowApp();
  };
}

async function start(): Promise<void> {
  const [media] = owners.values();
  if (!media) return;
  InCallManager.start({ media });
  const report = await settled();
  tellRoutes(report);
  // A phone call that came in between may have turned the loudspeaker off, which goes unnoticed.
  InCallManager.setSpeakerphoneOn(report.selectedAudioDevice === "SPEAKER_PHONE");
  // Starting keeps the screen on and watches the proximity sensor, whatever was wanted before.
  setKeepScreenOn(wanted.screenOn);
  setProximitySensor(wanted.proximity);
  if (earlyLoudspeaker !== null) setLoudspeaker(earlyLoudspeaker);
  earlyLoudspeaker = null;
}

/** The phone answers in turn, so everything asked before is done by then. Asking for no route changes none. */
function settled(): Promise<AudioDeviceReport> {
  return InCallManager.chooseAudioRoute("");
}

const HEADSETS = ["BLUETOOTH", "WIRED_HEADSET"];
const offers = (report: AudioDeviceReport, device: string) =>
  String(report.availableAudioDeviceList).includes(device);

/**
 * A headset that comes during the talk takes it over, also where the member had chosen the loudspeaker before. When it
 * goes, the phone itself would turn to where the talk began, which may have had no picture then.
 */
function followDevices(report: AudioDeviceReport): void {
  const before = lastReport;
  tellRoutes(report);
  if (!before) return;
  const headset = HEADSETS.find((each) => offers(report, each) && !offers(before, each));
  const former = HEADSETS.find((each) => each === before.selectedAudioDevice);
  if (headset) chooseAudioRoute(headset);
  else if (former && !offers(report, former)) sendSoundHome();
}

function tellRoutes(report: AudioDeviceReport): void {
  if (!unfollowPhone) return;
  lastReport = report;
  for (const listener of routeListeners) listener(report);
}

/** The listener gets the present state at once, where there is one, and every change of it. */
export function onAudioRoutes(listener: (report: AudioDeviceReport) => void): () => void {
  routeListeners.add(listener);
  if (lastReport) listener(lastReport);
  return () => {
    routeListeners.delete(listener);
    // The call that it was meant for never came about.
    if (!unfollowPhone && routeListeners.size === 0) earlyLoudspeaker = null;
  };
}

/** One that isn't there changes nothing. */
export function chooseAudioRoute(route: string): void {
  // After the call it would put the phone into its talking mode for good, and every caller would find it busy.
  if (unfollowPhone) void InCallManager.chooseAudioRoute(route).then(tellRoutes);
}

export function hasLoudspeakerSwitch(): boolean {
  return true;
}

/** Off leads to the ear, or to headphones that are plugged in. */
export function setLoudspeaker(on: boolean): void {
  if (!lastReport) {
    earlyLoudspeaker = on;
  } else if (on) {
    chooseAudioRoute("SPEAKER_PHONE");
  } else {
    chooseAudioRoute("EARPIECE");
    chooseAudioRoute("WIRED_HEADSET");
  }
}

/** Darkens the screen at the ear, so that a cheek presses no button. */
export function setProximitySensor(on: boolean): void {
  wanted.proximity = on;
  if (on) return InCallManager.startProximitySensor();
  InCallManager.stopProximitySensor();
  noteEar(false);
}

export function setKeepScreenOn(on: boolean): void {
  wanted.screenOn = on;
  InCallManager.setKeepScreenOn(on);
}

/**
 * Asks whether the app may see devices nearby, without which the phone offers no Bluetooth headset. Nobody has to
 * wait for the answer: on a locked phone it comes late.
 */
export async function requestHeadsetAccess(): Promise<void> {
  if (Platform.OS !== "android" || Platform.Version < 31) return;
  const permission = PermissionsAndroid.PERMISSIONS.BLUETOOTH_CONNECT;
  if (await PermissionsAndroid.check(permission)) return;
  if ((await PermissionsAndroid.request(permission)) !== PermissionsAndroid.RESULTS.GRANTED) return;
  // Headsets are looked for when the audio starts.
  inTurn(async () => {
    if (!unfollowPhone) return;
    InCallManager.stop();
    await start();
  });
}
