import { useSyncExternalStore } from "react";

import { addListener } from "./listeners";

export type ReadableStore<T> = {
  get(): T;
  /** The listener is held once however often it is added; the result removes it. */
  subscribe(listener: () => void): () => void;
};

export type Store<T> = ReadableStore<T> & {
  /** Tells the listeners only when the value changes. */
  set(value: T): void;
};

export function createStore<T>(initial: T): Store<T> {
  let value = initial;
  const listeners = new Set<() => void>();
  return {
    get: () => value,
    set(next) {
      if (Object.is(next, value)) return;
      value = next;
      for (const listener of [...listeners]) listener();
    },
    subscribe: (listener) => addListener(listeners, listener),
  };
}

/** What `pick` finds in the value: whoever reads it is drawn again only when that has changed. */
export function partOf<T, Part>(store: ReadableStore<T>, pick: (value: T) => Part): ReadableStore<Part> {
  return { get: () => pick(store.get()), subscribe: store.subscribe };
}

export function useStore<T>(store: ReadableStore<T>): T {
  return useSyncExternalStore(store.subscribe, store.get, store.get);
}
