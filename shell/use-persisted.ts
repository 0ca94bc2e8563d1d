import { useEffect, useSyncExternalStore } from "react";

import { useStore, type ReadableStore } from "./store";

type Persisted<T> = ReadableStore<T> & { isLoaded(): boolean; load(): Promise<T> };

/** The stored value, or the store's first one until it has been read; showing it starts the read. */
export function usePersisted<T>(store: Persisted<T>): T {
  useEffect(() => void store.load(), [store]);
  return useStore(store);
}

export function usePersistedLoaded<T>(store: Persisted<T>): boolean {
  useEffect(() => void store.load(), [store]);
  return useSyncExternalStore(store.subscribe, store.isLoaded, store.isLoaded);
}
