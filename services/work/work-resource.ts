import { screenErrorText } from "@/shell/api/error-text";
import { createStore, type ReadableStore } from "@/shell/store";

export type WorkResourceState<T> = { data: T | null; error: string | null };

export type WorkResource<T> = ReadableStore<WorkResourceState<T>> & {
  /** Gives up the request that is under way, and what was shown. */
  reload: () => void;
  stop: () => void;
};

/** What one page of the work service shows. Only the newest request counts; `failure` is said of a wordless one. */
export function createWorkResource<T>(
  fetch: (signal: AbortSignal) => Promise<T>,
  failure: string,
): WorkResource<T> {
  const state = createStore<WorkResourceState<T>>({ data: null, error: null });
  let current = new AbortController();

  async function load({ signal }: AbortController): Promise<void> {
    try {
      const data = await fetch(signal);
      if (!signal.aborted) state.set({ data, error: null });
    } catch (error) {
      if (signal.aborted) return;
      state.set({ data: null, error: screenErrorText("work", error, failure) });
    }
  }

  return {
    get: state.get,
    subscribe: state.subscribe,
    reload() {
      current.abort();
      current = new AbortController();
      state.set({ data: null, error: null });
      void load(current);
    },
    stop: () => current.abort(),
  };
}
