import { addListener } from "../listeners";
import { createStore, type ReadableStore } from "../store";

const closings = new Set<() => void>();
const count = createStore(0);

/** How many are open. */
export const openOverlays: ReadableStore<number> = count;

/** Has the open overlay closed with all others. The result says that it is no longer open. */
export function closeWithOthers(close: () => void): () => void {
  const stop = addListener(closings, close);
  count.set(closings.size);
  return () => {
    stop();
    count.set(closings.size);
  };
}

/**
 * Closes every dialog, sheet and menu, as the system's back action would. They are windows of their own: a call
 * would ring and open beneath them, and a locked phone would show them.
 */
export function closeOverlays(): void {
  for (const close of [...closings]) close();
}
