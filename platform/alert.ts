import { useSyncExternalStore } from "react";

import type { AlertRequest } from "./alert-buttons";

export type { AlertButton, AlertRequest } from "./alert-buttons";

/** A dialog that the app draws itself, one after the other. */
export type PendingAlert = { request: AlertRequest; close: () => void };

let queue: readonly PendingAlert[] = [];
const listeners = new Set<() => void>();

function replaceQueue(next: readonly PendingAlert[]): void {
  queue = next;
  for (const listener of [...listeners]) listener();
}

/**
 * The phone's own dialog would give way to the next one unread, never come when the app is behind others, and lie
 * above a call that rings.
 */
export function showAlert(request: AlertRequest): void {
  const pending: PendingAlert = {
    request,
    close: () => replaceQueue(queue.filter((other) => other !== pending)),
  };
  replaceQueue([...queue, pending]);
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

export function usePendingAlert(): PendingAlert | null {
  return useSyncExternalStore(subscribe, () => queue[0] ?? null);
}
