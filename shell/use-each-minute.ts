import { useSyncExternalStore } from "react";

const listeners = new Set<() => void>();
let timer: ReturnType<typeof setInterval> | undefined;

function everyMinute(listener: () => void): () => void {
  listeners.add(listener);
  timer ??= setInterval(() => {
    for (const tell of [...listeners]) tell();
  }, 60_000);
  return () => {
    listeners.delete(listener);
    if (listeners.size > 0) return;
    clearInterval(timer);
    timer = undefined;
  };
}

/**
 * A text or a flag that depends on the time now. It is read again each minute, and the component is drawn
 * again only when it has changed.
 */
export function useEachMinute<T extends string | number | boolean>(read: () => T): T {
  return useSyncExternalStore(everyMinute, read, read);
}
