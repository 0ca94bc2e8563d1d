import { loadCallMark, storeCallMark } from "@/platform/call-mark";

/**
 * The call that this device takes part in, and the number of the last offer or answer it took. Without it nobody
 * could tell after a restart whether a running call was held here or on another phone of the member.
 */
export type CallMark = {
  callId: string;
  lastSeq: number;
  /** What the member had turned off must not come on by a start of the app. */
  muted?: boolean;
  cameraOff?: boolean;
};

export type CallMarkStore = { get(): CallMark | null; set(mark: CallMark | null): void };

const markText = ({ callId, lastSeq, muted, cameraOff }: CallMark) =>
  `${lastSeq}${muted ? "m" : ""}${cameraOff ? "c" : ""} ${callId}`;

function createCallMark(key: string): CallMarkStore {
  let held: CallMark | null | undefined;

  function readStored(): CallMark | null {
    try {
      const [, lastSeq, muted, cameraOff, callId] = /^(\d+)(m?)(c?) (.+)$/s.exec(loadCallMark(key)) ?? [];
      if (callId === undefined) return null;
      return { callId, lastSeq: Number(lastSeq), muted: muted === "m", cameraOff: cameraOff === "c" };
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
        storeCallMark(key, mark ? markText(mark) : "");
      } catch {
        // It holds until the app ends.
      }
    },
  };
}

export const callMark = createCallMark("tk.callMark");
export const groupCallMark = createCallMark("tk.groupCallMark");
