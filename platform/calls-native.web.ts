import type {
  CallConflictState,
  CallEndReason,
  IncomingNativeCall,
  LaunchCall,
  NativeCallConnection,
  NativeCallKind,
  NativeCallListeners,
  NetworkTransport,
  Ringer,
} from "./calls-native";

/** A page can show no call outside itself. It knows which network it is on, and its own group call. */
export function hasSystemCallInterface(): boolean {
  return false;
}

export async function showIncomingCall(_call: IncomingNativeCall): Promise<void> {}

export async function clearNativeCall(_callId: string, _reason: CallEndReason): Promise<void> {}

export async function placeOutgoingCall(
  _callId: string,
  _companionName: string,
  _kind: NativeCallKind,
): Promise<void> {}

export async function startOngoingCall(
  _callId: string,
  _companionName: string,
  _kind: NativeCallKind,
): Promise<void> {}

let isInGroupCall = false;

export function getCallConflictState(_callId: string | null = null): CallConflictState {
  return { systemBusy: false, hasOwnCall: isInGroupCall };
}

export function listNativeConnections(): NativeCallConnection[] {
  return [];
}

export function endNativeConnections(_callIds: readonly string[]): void {}

export function consumeLaunchCall(): LaunchCall | null {
  return null;
}

export function ensureCallNotificationChannel(): void {}

export function canUseFullScreenIntent(): boolean {
  return true;
}

export function openFullScreenIntentSettings(): void {}

export function readRinger(): Ringer {
  return "aloud";
}

export function setCallScreenActive(_shown: boolean): void {}

export function setPipEligible(_eligible: boolean): void {}

export async function askWithoutPip<T>(question: () => Promise<T>): Promise<T> {
  return question();
}

export function startGroupCallKeepAlive(_callId: string): void {
  isInGroupCall = true;
}

export function stopGroupCallKeepAlive(): void {
  isInGroupCall = false;
}

const nothingToRemove = () => undefined;

export function subscribeToNativeCallEvents(_listeners: NativeCallListeners): () => void {
  return nothingToRemove;
}

/** Chrome on phones names the network; other browsers only tell whether there is one. */
type NetworkInformation = EventTarget & { type?: string };

const TRANSPORTS: readonly NetworkTransport[] = ["wifi", "cellular", "ethernet", "none"];

function connection(): NetworkInformation | undefined {
  const { navigator }: { navigator: Navigator & { connection?: NetworkInformation } } = window;
  return navigator.connection;
}

function currentTransport(): NetworkTransport {
  if (!window.navigator.onLine) return "none";
  const type = connection()?.type;
  return TRANSPORTS.find((known) => known === type) ?? "other";
}

export function subscribeToNetworkTransportChanges(
  listener: (transport: NetworkTransport) => void,
): () => void {
  let last: NetworkTransport | null = null;
  let isOver = false;
  const tell = () => {
    const transport = currentTransport();
    if (isOver || transport === last) return;
    last = transport;
    listener(transport);
  };
  const network = connection();
  window.addEventListener("online", tell);
  window.addEventListener("offline", tell);
  network?.addEventListener("change", tell);
  queueMicrotask(tell);
  return () => {
    isOver = true;
    window.removeEventListener("online", tell);
    window.removeEventListener("offline", tell);
    network?.removeEventListener("change", tell);
  };
}

export function subscribeToPipModeChanges(_listener: (inPip: boolean) => void): () => void {
  return nothingToRemove;
}

export function subscribeToGroupCallTicks(_listener: () => void): () => void {
  return nothingToRemove;
}

export function subscribeToNativeConnections(_listener: () => void): () => void {
  return nothingToRemove;
}

export function subscribeToHeadphonesGone(_listener: () => void): () => void {
  return nothingToRemove;
}

export function keepPhoneAwake(_seconds: number): void {}
