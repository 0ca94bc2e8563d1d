import { createStore, useStore } from "@/shell/store";

/** Unread notifications of the inbox, as last heard from the server. Chat messages are not among them. */
const count = createStore(0);

export const unreadCount = count.get;
export const subscribeUnreadCount = count.subscribe;

/** Anything but a finite number counts as none. */
export function setUnreadCount(value: unknown): void {
  count.set(typeof value === "number" && Number.isFinite(value) ? Math.max(0, Math.trunc(value)) : 0);
}

export function decreaseUnreadCount(by = 1): void {
  setUnreadCount(unreadCount() - by);
}

export function useUnreadCount(): number {
  return useStore(count);
}
