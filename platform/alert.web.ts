import { useSyncExternalStore } from "react";

import type { AlertRequest, PendingAlert } from "./alert";

let queue: readonly PendingAlert[] = [];
const listeners = new Set<() => void>();

function replaceQueue(next: readonly PendingAlert[]): void {
  queue = next;
  for (const listener of [...listeners]) listener();
}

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
