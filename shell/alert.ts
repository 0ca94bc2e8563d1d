import { createStore, partOf, useStore } from "./store";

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

const queue = createStore<readonly PendingAlert[]>([]);
let count = 0;

/**
 * Drawn by the app, one after the other. The phone's own dialog would give way to the next one unread, never come
 * when the app is behind others, and lie above a call that rings.
 */
export function showAlert(request: AlertRequest): void {
  const id = ++count;
  const close = () => queue.set(queue.get().filter((pending) => pending.id !== id));
  queue.set([...queue.get(), { id, request, close }]);
}

/** For when somebody else may hold the phone: the news may quote what the former member wrote. */
export function forgetAlerts(): void {
  queue.set([]);
}

/** The one that is due. */
export function usePendingAlert(newsWaits: boolean): PendingAlert | null {
  return useStore(
    partOf(queue, (pending) => {
      const askedFor = pending.find(({ request }) => request.isAskedFor);
      return askedFor ?? (newsWaits ? undefined : pending[0]) ?? null;
    }),
  );
}
