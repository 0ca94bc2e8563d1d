import { settleWithin } from "./settle-within";
import { createStore, type ReadableStore } from "./store";

import type { KeyValueStorage } from "@/platform/secure-storage";

type Options<T> = {
  storage: Pick<KeyValueStorage, "getItem" | "setItem">;
  key: string;
  /** Held until the stored value has been read, and when it can't be read. */
  initial: T;
  parse: (text: string | null) => T;
  serialize: (value: T) => string;
};

export type PersistedStore<T> = ReadableStore<T> & {
  isLoaded(): boolean;
  /** Reads storage once in the store's life, however often it is called. Never fails. */
  load(): Promise<T>;
  /**
   * Applies a change on top of the stored value. An unchanged value (the same object) neither tells anyone
   * nor writes. Listeners hear of a change before it is written; a failed write is forgotten.
   */
  update(change: (current: T) => T): Promise<void>;
};

/** Screens wait for their stores: storage that is silent for longer counts as unreadable. */
const READ_LIMIT_MS = 5000;

export function createPersistedStore<T>({
  storage,
  key,
  initial,
  parse,
  serialize,
}: Options<T>): PersistedStore<T> {
  const state = createStore({ value: initial, loaded: false });
  let loading: Promise<T> | null = null;
  // Each write waits for the one before it: an older text must never land on top of a newer one.
  let written: Promise<void> = Promise.resolve();

  const read = async () => {
    const stored = await settleWithin(
      Promise.resolve().then(() => storage.getItem(key)),
      READ_LIMIT_MS,
    );
    const value = stored?.ok ? parse(stored.value) : initial;
    state.set({ value, loaded: true });
    return value;
  };
  const load = () => {
    loading ??= read();
    return state.get().loaded ? Promise.resolve(state.get().value) : loading;
  };

  return {
    get: () => state.get().value,
    isLoaded: () => state.get().loaded,
    subscribe: state.subscribe,
    load,
    async update(change) {
      await load();
      const value = change(state.get().value);
      if (Object.is(value, state.get().value)) return;
      state.set({ value, loaded: true });
      written = written.then(() => storage.setItem(key, serialize(value))).catch(() => undefined);
      await written;
    },
  };
}
