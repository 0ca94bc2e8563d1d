import { describeSupportError, type SupportErrorText } from "./support-error";

import { logErrorDetails } from "@/shell/api/error-text";
import { createStore, type ReadableStore } from "@/shell/store";

export type SupportLoadState<Data> = {
  /** None until a first load succeeds; kept while later ones run or fail. */
  data: Data | null;
  error: SupportErrorText | null;
  running: "load" | "refresh" | null;
};

export type SupportLoad<Data> = ReadableStore<SupportLoadState<Data>> & {
  load: () => void;
  /** The same, with the indicator of a pull. */
  refresh: () => void;
  /** Shows what an action has answered. A load still on its way is older. */
  take: (data: Data) => void;
};

/** What one of the support screens shows. Only the newest load counts. */
export function createSupportLoad<Data>(source: string, fetch: () => Promise<Data>): SupportLoad<Data> {
  const state = createStore<SupportLoadState<Data>>({ data: null, error: null, running: null });
  let newest = 0;

  const take = (data: Data) => {
    newest += 1;
    state.set({ data, error: null, running: null });
  };
  const start = async (running: "load" | "refresh") => {
    const current = ++newest;
    state.set({ ...state.get(), running });
    try {
      const data = await fetch();
      if (current === newest) take(data);
    } catch (failure) {
      if (current !== newest) return;
      logErrorDetails(source, failure);
      state.set({ ...state.get(), error: describeSupportError(failure, "load"), running: null });
    }
  };
  return {
    get: state.get,
    subscribe: state.subscribe,
    load: () => void start("load"),
    refresh: () => void start("refresh"),
    take,
  };
}
