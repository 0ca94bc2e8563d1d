import { useEffect } from "react";

import type { LoadedRecord, LoadedState } from "./loaded-record";
import { useStore } from "./store";

import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";

/** Loads it with the screen, and again when the connection that it lacked is back. */
export function useLoadedRecord<Data>(record: LoadedRecord<Data>): LoadedState<Data> {
  const state = useStore(record);
  useEffect(() => void record.load(), [record]);
  useReloadWhenOnline(state.error !== null, () => void record.load());
  return state;
}
