import { addListener } from "@/shell/listeners";
import type { ChatStreamEvent, ChatStreamHandle } from "@/shell/stream/chat-stream-context";

/** For tests: an event stream that brings what it is told to. */
export function createFakeStream() {
  const listeners = new Set<(event: ChatStreamEvent) => void>();
  const resyncs = new Set<() => void>();
  const firstOpens = new Set<() => void>();
  const handle: ChatStreamHandle = {
    subscribe: (listener) => addListener(listeners, listener),
    onResync: (listener) => addListener(resyncs, listener),
    onFirstOpen: (listener) => addListener(firstOpens, listener),
  };
  return {
    handle,
    emit: (event: ChatStreamEvent) => listeners.forEach((listener) => listener(event)),
    resync: () => resyncs.forEach((listener) => listener()),
    open: () => firstOpens.forEach((listener) => listener()),
  };
}
