import { addListener } from "../listeners";

const closings = new Set<() => void>();

/** Has the overlay closed with all others. The result ends that. */
export function closeWithOthers(close: () => void): () => void {
  return addListener(closings, close);
}

/**
 * Closes every dialog, sheet and menu, as the system's back action would. They are windows of their own: a call
 * would ring and open beneath them, and a locked phone would show them.
 */
export function closeOverlays(): void {
  for (const close of [...closings]) close();
}
