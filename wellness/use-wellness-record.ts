import { useEffect, useState } from "react";

import { describeScanError } from "./scan-errors";
import { createWellnessApi, type WellnessApi } from "./wellness-api";

import { logErrorDetails } from "@/shell/api/error-text";
import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";
import { createLoadedRecord } from "@/shell/loaded-record";
import { useSession } from "@/shell/session/session-context";
import { useStore } from "@/shell/store";

/** Loads with its screen, and again when the connection that it lacked is back. `source` names the screen in the log. */
export function useWellnessRecord<Data>(source: string, fetch: (wellness: WellnessApi) => Promise<Data>) {
  const { api } = useSession();
  const [record] = useState(() =>
    createLoadedRecord(
      () => fetch(createWellnessApi(api)),
      (error) => {
        logErrorDetails(source, error);
        return describeScanError(error);
      },
    ),
  );
  const [load] = useState(() => () => void record.load());
  const state = useStore(record);
  useEffect(load, [load]);
  useReloadWhenOnline(state.error?.retryable === true, load);
  return { ...state, load };
}
