import { router, useIsFocused } from "expo-router";
import { useEffect, useState } from "react";

import { unionEntry } from "./entry";
import { hasCompleteUnionLocation } from "./home-location";
import { describeUnionError } from "./union-api";
import { useUnionApi } from "./use-union-api";

import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";

/** Puts the screen that the member needs in the place of this one. It stays only while that fails. */
export function useUnionEntry(): { error: string | null; retry: () => void } {
  const unionApi = useUnionApi();
  const focused = useIsFocused();
  const [attempt, setAttempt] = useState(0);
  const [error, setError] = useState<string | null>(null);
  const retry = () => setAttempt((former) => former + 1);
  useReloadWhenOnline(error !== null, retry);

  useEffect(() => {
    if (!focused) return;
    let overtaken = false;
    Promise.all([unionApi.account(), unionApi.profileState()]).then(
      ([account, { profile }]) => {
        if (overtaken) return;
        const hasLocation = hasCompleteUnionLocation(account);
        router.replace(unionEntry({ hasLocation, hasProfile: profile !== null }));
      },
      (failure: unknown) => {
        if (!overtaken) setError(describeUnionError(failure, "Не удалось открыть Знакомства."));
      },
    );
    return () => {
      overtaken = true;
      setError(null);
    };
  }, [unionApi, focused, attempt]);
  return { error, retry };
}
