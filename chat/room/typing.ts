import { createStore, type ReadableStore } from "@/shell/store";

const SHOWN_MS = 5000;
const PING_GAP_MS = 3000;

/** Who is writing at the moment, until a while after the last sign of it. */
export function createTypingLine(): ReadableStore<string | null> & { show: (name: string | null) => void } {
  const line = createStore<string | null>(null);
  let timer: ReturnType<typeof setTimeout> | undefined;
  return {
    get: line.get,
    subscribe: line.subscribe,
    show(name) {
      clearTimeout(timer);
      line.set(name);
      if (name !== null) timer = setTimeout(() => line.set(null), SHOWN_MS);
    },
  };
}

/** Tells the others that the member is writing, but not at every letter. */
export function createTypingPing(ping: () => Promise<unknown>): (text: string) => void {
  let pingedAt = -Infinity;
  return (text) => {
    if (text.trim() === "" || performance.now() - pingedAt <= PING_GAP_MS) return;
    pingedAt = performance.now();
    ping().catch(() => undefined);
  };
}
