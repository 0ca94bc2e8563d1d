import { isRefusal } from "@/shell/api/refusal";

/** Waits that all end with what they belong to: nothing of a call ticks on after it. */
export type Pauses = {
  readonly ended: boolean;
  wait(ms: number): Promise<void>;
  /** The operation's outcome; a failure when it takes longer. */
  within<T>(ms: number, operation: Promise<T>): Promise<T>;
  /** Cuts every wait short, also those to come. */
  end(): void;
};

export function createPauses(): Pauses {
  const running = new Map<ReturnType<typeof setTimeout>, () => void>();
  let ended = false;

  /** The result takes it back. */
  function after(ms: number, act: () => void): () => void {
    if (ended) {
      act();
      return () => {};
    }
    const timer = setTimeout(() => {
      running.delete(timer);
      act();
    }, ms);
    running.set(timer, act);
    return () => {
      clearTimeout(timer);
      running.delete(timer);
    };
  }

  return {
    get ended() {
      return ended;
    },
    wait: (ms) => new Promise((resolve) => void after(ms, resolve)),
    within: (ms, operation) =>
      new Promise((resolve, reject) => {
        const cancel = after(ms, () => reject(tookTooLong()));
        operation.then(resolve, reject).finally(cancel);
      }),
    end() {
      ended = true;
      const acts = [...running.values()];
      for (const timer of running.keys()) clearTimeout(timer);
      running.clear();
      for (const act of acts) act();
    },
  };
}

function tookTooLong(): Error {
  const error = new Error("Request timed out");
  error.name = "TimeoutError";
  return error;
}

const ATTEMPT_LIMIT_MS = 6000;
const RETRY_DELAYS_MS = [300, 900, 2000];

/**
 * Asks the server again when no answer comes, but not when it refuses. Fails as the last attempt did: after four of
 * them, or, for something that `goesOn`, only when the waits have ended.
 */
export async function insist<T>(
  pauses: Pauses,
  request: () => Promise<T>,
  { goesOn = false } = {},
): Promise<T> {
  for (let attempt = 0; ; attempt += 1) {
    try {
      return await pauses.within(ATTEMPT_LIMIT_MS, request());
    } catch (error) {
      const delay = RETRY_DELAYS_MS[attempt] ?? (goesOn ? 2000 : undefined);
      if (delay === undefined || isRefusal(error)) throw error;
      await pauses.wait(delay);
      if (pauses.ended) throw error;
    }
  }
}
