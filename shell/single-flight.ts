/** While one run is pending, every caller gets that run; the next call after it settled starts a new one. */
export function singleFlight<T>(operation: () => Promise<T>): () => Promise<T> {
  let pending: Promise<T> | null = null;
  return () => {
    if (!pending) {
      const run = operation().finally(() => {
        if (pending === run) pending = null;
      });
      pending = run;
    }
    return pending;
  };
}
