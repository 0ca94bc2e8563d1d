import { createStore, type ReadableStore } from "./store";

export type LoadedState<Data, Failure = string> = {
  /** None until a first load succeeds; kept while later ones run or fail. */
  data: Data | null;
  /** Stays until a load succeeds. */
  error: Failure | null;
  loading: boolean;
};

export type LoadedRecord<Data, Failure = string> = ReadableStore<LoadedState<Data, Failure>> & {
  /** Ends with the answer, whatever it is. */
  load: () => Promise<void>;
  /** Shows what an action has answered. A load still on its way is older. */
  take: (data: Data) => void;
};

const changesUnderWay = new Set<Promise<unknown>>();

/**
 * For a change of what records show. Its screen may close before it ends, and what the next one loads may still lack
 * it: a record made meanwhile loads again afterwards.
 */
export function trackChange<Answer>(change: Promise<Answer>): Promise<Answer> {
  const ended = change.then(
    () => void changesUnderWay.delete(ended),
    () => void changesUnderWay.delete(ended),
  );
  changesUnderWay.add(ended);
  return change;
}

/** What a screen shows of the portal's. Only the newest load counts. */
export function createLoadedRecord<Data, Failure = string>(
  fetch: () => Promise<Data>,
  describeError: (error: unknown) => Failure,
): LoadedRecord<Data, Failure> {
  const state = createStore<LoadedState<Data, Failure>>({ data: null, error: null, loading: false });
  const former = new Set(changesUnderWay);
  let newest = 0;

  const take = (data: Data) => {
    newest += 1;
    state.set({ data, error: null, loading: false });
  };
  const start = async () => {
    const current = ++newest;
    state.set({ ...state.get(), loading: true });
    try {
      const data = await fetch();
      if (current === newest) take(data);
    } catch (error) {
      if (current === newest) state.set({ ...state.get(), error: describeError(error), loading: false });
    }
  };
  return {
    get: state.get,
    subscribe: state.subscribe,
    take,
    load() {
      for (const ended of former) void ended.then(start);
      former.clear();
      return start();
    },
  };
}
