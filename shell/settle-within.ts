export type Settled<T> = { ok: true; value: T } | { ok: false; error: unknown };

/**
 * Waits for an operation for at most `limitMs`; nothing when the time ran out first. Never fails: the
 * operation goes on, and its late outcome changes nothing.
 */
export function settleWithin<T>(operation: Promise<T>, limitMs: number): Promise<Settled<T> | undefined> {
  return new Promise((resolve) => {
    const timer = setTimeout(() => resolve(undefined), limitMs);
    const settle = (outcome: Settled<T>) => {
      clearTimeout(timer);
      resolve(outcome);
    };
    operation.then(
      (value) => settle({ ok: true, value }),
      (error: unknown) => settle({ ok: false, error }),
    );
  });
}
