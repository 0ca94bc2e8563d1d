import { isStaleConnection } from "./busy-rule";

import {
  endNativeConnections,
  listNativeConnections,
  type NativeCallConnection,
} from "@/platform/calls-native";

const stateOf = (callId: string) =>
  listNativeConnections().find((connection) => connection.callId === callId)?.state;

/** The phone rings for this call outside the app: a second ringtone inside it would be one too many. */
export function isRingingOutsideApp(callId: string): boolean {
  return stateOf(callId) === "ringing";
}

/** A call rings outside the app or was just answered there, and the app may not know of it yet. */
export function isPhoneRinging(): boolean {
  return listNativeConnections().some(({ state }) => state === "ringing" || state === "answered");
}

/** The member took this call on this very phone. */
export function isAnsweredHere(callId: string): boolean {
  const state = stateOf(callId);
  return state !== undefined && state !== "ringing" && state !== "disconnected";
}

type Comparison = {
  connections: readonly NativeCallConnection[];
  serverActiveCallId: string | null;
  localCallId: string | null;
  /** How long the server took to name its call: what began since may be news to it. */
  requestElapsedMs: number;
};

/** The calls that the phone still shows although neither the server nor the app knows them any more. */
export function selectConnectionsToEnd({
  connections,
  serverActiveCallId,
  localCallId,
  requestElapsedMs,
}: Comparison): string[] {
  return connections
    .filter(({ callId }) => callId !== serverActiveCallId && callId !== localCallId)
    .filter((connection) => isStaleConnection(connection) || connection.ageMs >= requestElapsedMs)
    .map(({ callId }) => callId);
}

/** Ends those calls outside the app, and names them. */
export function reconcileNativeConnections(
  serverActiveCallId: string | null,
  localCallId: string | null,
  requestElapsedMs: number,
): string[] {
  try {
    const connections = listNativeConnections();
    const ended = selectConnectionsToEnd({ connections, serverActiveCallId, localCallId, requestElapsedMs });
    if (ended.length > 0) {
      console.warn("[calls] гасим соединения, которых нет на сервере", ended);
      endNativeConnections(ended);
    }
    return ended;
  } catch (error) {
    console.warn("[calls] сверка нативных соединений не удалась", error);
    return [];
  }
}
