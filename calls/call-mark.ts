import { loadCallMark, storeCallMark } from "@/platform/call-mark";

/**
 * The call that this device takes part in, and the number of the last offer or answer it took. Without it nobody
 * could tell after a restart whether a running call was held here or on another phone of the member.
 */
export type CallMark = { callId: string; lastSeq: number };

export type CallMarkStore = { get(): CallMark | null; set(mark: CallMark | null): void };

function createCallMark(key: string): CallMarkStore {
  let held: CallMark | null | undefined;

  function readStored(): CallMark | null {
    try {
      const [, lastSeq, callId] = /^(\d+) (.+)$/s.exec(loadCallMark(key)) ?? [];
      return callId === undefined ? null : { callId, lastSeq: Number(lastSeq) };
    } catch {
      return null;
    }
  }

  function get(): CallMark | null {
    if (held === undefined) held = readStored();
    return held;
  }

  return {
    get,
    set(mark) {
      if (mark === null && get() === null) return;
      held = mark;
      try {
        storeCallMark(key, mark ? `${mark.lastSeq} ${mark.callId}` : "");
      } catch {
        // It holds until the app ends.
      }
    },
  };
}

export const callMark = createCallMark("tk.callMark");
export const groupCallMark = createCallMark("tk.groupCallMark");
