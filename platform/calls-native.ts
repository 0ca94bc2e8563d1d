import { requireOptionalNativeModule } from "expo";

export type NativeCallKind = "audio" | "video";
export type IncomingNativeCall = {
  callId: string;
  callerName: string;
  kind: NativeCallKind;
  avatarUrl: string | null;
};
export type CallEndReason = "ended" | "declined" | "missed" | "cancelled" | "answered_elsewhere" | "failed";
/** A call in the phone's own call interface. Every state but "ringing", "dialing" and "disconnected" is a live call. */
export type NativeCallAge = { state: string; ageMs: number };
export type NativeCallConnection = NativeCallAge & { callId: string };
export type CallConflictState = {
  /** The phone is in a call of another app. */
  systemBusy: boolean;
  /** Counts only where `ownCalls` is missing. */
  hasOwnCall: boolean;
  ownCalls?: readonly NativeCallAge[];
};
/** The call that brought the app up. With the action "answer" the member has answered it already. */
export type LaunchCall = {
  callId: string;
  action: string;
  callerName?: string;
  kind?: string;
  avatarUrl?: string | null;
};
/** What the member lets the phone do when someone calls. */
export type Ringer = "aloud" | "vibrate" | "silent";
export type NetworkTransport = "wifi" | "cellular" | "ethernet" | "other" | "none";
export type NativeCallListeners = {
  onAnswer(callId: string): void;
  onDecline(callId: string): void;
  onEnd(callId: string): void;
};

type CallEvent = (event: { callId: string }) => void;
type NativeEvents = {
  answer: CallEvent;
  decline: CallEvent;
  end: CallEvent;
  callsChanged(): void;
  networkTransportChanged(event: { transport: string }): void;
  pipModeChanged(event: { inPip: boolean }): void;
  groupCallTick(): void;
  headphonesGone(): void;
};
type OngoingNativeCall = { callId: string; callerName: string; kind: NativeCallKind };
type NativeCalls = {
  showIncomingCall(call: IncomingNativeCall): Promise<void>;
  endCall(callId: string, reason: CallEndReason): Promise<void>;
  placeOutgoingCall(call: OngoingNativeCall): Promise<void>;
  startOngoingCall(call: OngoingNativeCall): Promise<void>;
  callConflictState(callId: string): CallConflictState;
  listConnections(): NativeCallConnection[];
  endConnections(callIds: readonly string[]): void;
  stayAwake(seconds: number): void;
  getLaunchCall(): LaunchCall | null;
  ensureCallChannel(): void;
  canUseFullScreenIntent(): boolean;
  openFullScreenIntentSettings(): void;
  ringer(): Ringer;
  setCallScreenActive(shown: boolean): void;
  setPipEligible(eligible: boolean): void;
  startGroupCallKeepAlive(callId: string): void;
  stopGroupCallKeepAlive(): void;
  addListener<Name extends keyof NativeEvents>(name: Name, listener: NativeEvents[Name]): { remove(): void };
};

const native = requireOptionalNativeModule<NativeCalls>("TalinkoraCalls");

/** Whether calls can be shown outside the app at all. Without that the operations below do nothing. */
export function hasSystemCallInterface(): boolean {
  return native !== null;
}

/** Rings outside the app, also on a locked phone. Features ring through `calls/outside-app/ringing`. */
export async function showIncomingCall(call: IncomingNativeCall): Promise<void> {
  await native?.showIncomingCall(call);
}

/** Takes away whatever the phone shows of that call outside the app. */
export async function clearNativeCall(callId: string, reason: CallEndReason): Promise<void> {
  await native?.endCall(callId, reason);
}

export async function placeOutgoingCall(
  callId: string,
  companionName: string,
  kind: NativeCallKind,
): Promise<void> {
  await native?.placeOutgoingCall({ callId, callerName: companionName, kind });
}

/**
 * Keeps the app, its microphone and its timers alive while the member talks. Wanted as soon as a call connects: a
 * phone that is put away before that gets none of it any more. It may come again for the same call.
 */
export async function startOngoingCall(
  callId: string,
  companionName: string,
  kind: NativeCallKind,
): Promise<void> {
  await native?.startOngoingCall({ callId, callerName: companionName, kind });
}

/** Which calls the phone is in, leaving out the one named. */
export function getCallConflictState(callId: string | null = null): CallConflictState {
  return native?.callConflictState(callId ?? "") ?? { systemBusy: false, hasOwnCall: false };
}

/** The one-to-one calls that the phone shows outside the app. */
export function listNativeConnections(): NativeCallConnection[] {
  return native?.listConnections() ?? [];
}

export function endNativeConnections(callIds: readonly string[]): void {
  native?.endConnections(callIds);
}

/** Given once. */
export function consumeLaunchCall(): LaunchCall | null {
  return native?.getLaunchCall() ?? null;
}

/** The notification channel "calls", whose settings the native side owns. */
export function ensureCallNotificationChannel(): void {
  native?.ensureCallChannel();
}

/** Whether a call may fill the screen of a locked phone. */
export function canUseFullScreenIntent(): boolean {
  return native?.canUseFullScreenIntent() ?? true;
}

export function openFullScreenIntentSettings(): void {
  native?.openFullScreenIntentSettings();
}

export function readRinger(): Ringer {
  return native?.ringer() ?? "aloud";
}

/**
 * While this holds, a locked phone shows the app. It has to follow the call screen's focus, not its mounting, or
 * whatever lies above that screen can be seen as well.
 */
export function setCallScreenActive(shown: boolean): void {
  native?.setCallScreenActive(shown);
}

let pipWanted = false;
let openQuestions = 0;
const tellPip = () => native?.setPipEligible(pipWanted && openQuestions === 0);

export function setPipEligible(eligible: boolean): void {
  pipWanted = eligible;
  tellPip();
}

/**
 * For what the system asks the member about. Android before 12 takes such a question for the member leaving the app
 * and would shrink the call to a small picture behind it.
 */
export async function askWithoutPip<T>(question: () => Promise<T>): Promise<T> {
  openQuestions += 1;
  tellPip();
  try {
    return await question();
  } finally {
    openQuestions -= 1;
    tellPip();
  }
}

export function startGroupCallKeepAlive(callId: string): void {
  native?.startGroupCallKeepAlive(callId);
}

export function stopGroupCallKeepAlive(): void {
  native?.stopGroupCallKeepAlive();
}

function listen<Name extends keyof NativeEvents>(name: Name, listener: NativeEvents[Name]): () => void {
  const subscription = native?.addListener(name, listener);
  return () => subscription?.remove();
}

/** What the member does with a call outside the app, also with one that the app doesn't know yet. */
export function subscribeToNativeCallEvents(listeners: NativeCallListeners): () => void {
  const removals = [
    listen("answer", ({ callId }) => listeners.onAnswer(callId)),
    listen("end", ({ callId }) => listeners.onEnd(callId)),
    listen("decline", ({ callId }) => listeners.onDecline(callId)),
  ];
  return () => removals.forEach((remove) => remove());
}

const TRANSPORTS: readonly NetworkTransport[] = ["wifi", "cellular", "ethernet", "other", "none"];
const transportListeners = new Set<(transport: NetworkTransport) => void>();
let transport: NetworkTransport | null = null;
let stopWatching: (() => void) | null = null;

/** Tells the network that the phone is on, too: the native side names it to the first listener only. */
export function subscribeToNetworkTransportChanges(
  listener: (transport: NetworkTransport) => void,
): () => void {
  transportListeners.add(listener);
  stopWatching ??= listen("networkTransportChanged", (event) => {
    transport = TRANSPORTS.find((known) => known === event.transport) ?? "other";
    for (const tell of [...transportListeners]) tell(transport);
  });
  const known = transport;
  if (known !== null) queueMicrotask(() => transportListeners.has(listener) && listener(known));
  return () => {
    transportListeners.delete(listener);
    if (transportListeners.size > 0) return;
    stopWatching?.();
    stopWatching = null;
    transport = null;
  };
}

export function subscribeToPipModeChanges(listener: (inPip: boolean) => void): () => void {
  return listen("pipModeChanged", ({ inPip }) => listener(inPip));
}

/** Comes every few seconds while a group call is kept alive. */
export function subscribeToGroupCallTicks(listener: () => void): () => void {
  return listen("groupCallTick", () => listener());
}

/** Tells that `listNativeConnections` has something new to say, and of a call that will ring before it does. */
export function subscribeToNativeConnections(listener: () => void): () => void {
  return listen("callsChanged", listener);
}

/** Headphones were pulled out or switched off: what they played would now go on aloud. */
export function subscribeToHeadphonesGone(listener: () => void): () => void {
  return listen("headphonesGone", listener);
}

/** Keeps the phone's processor from sleeping for so long, with the screen off too. */
export function keepPhoneAwake(seconds: number): void {
  native?.stayAwake(seconds);
}
