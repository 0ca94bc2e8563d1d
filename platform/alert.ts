import { useSyncExternalStore } from "react";

export type AlertButton = {
  text: string;
  style?: "default" | "cancel" | "destructive";
  onPress?: () => void;
};
export type AlertRequest = {
  title: string;
  message?: string;
  buttons?: readonly AlertButton[];
  /** The member has just pressed for it, so it comes at once, even over a call. All others are news, which can wait. */
  isAskedFor?: boolean;
};

export type PendingAlert = { id: number; request: AlertRequest; close: () => void };

let queue: readonly PendingAlert[] = [];
let count = 0;
const listeners = new Set<() => void>();

function replaceQueue(next: readonly PendingAlert[]): void {
  queue = next;
  for (const listener of [...listeners]) listener();
}

/**
 * Drawn by the app, one after the other. The phone's own dialog would give way to the next one unread, never come
 * when the app is behind others, and lie above a call that rings.
 */
export function showAlert(request: AlertRequest): void {
  const id = ++count;
  const close = () => replaceQueue(queue.filter((pending) => pending.id !== id));
  replaceQueue([...queue, { id, request, close }]);
}

/** For when somebody else may hold the phone: the news may quote what the former member wrote. */
export function forgetAlerts(): void {
  replaceQueue([]);
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

/** The one that is due. */
export function usePendingAlert(newsWaits: boolean): PendingAlert | null {
  return useSyncExternalStore(subscribe, () => {
    const askedFor = queue.find(({ request }) => request.isAskedFor);
    return askedFor ?? (newsWaits ? undefined : queue[0]) ?? null;
  });
}
