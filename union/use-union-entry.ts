import { router, useIsFocused, useLocalSearchParams } from "expo-router";
import { useEffect, useState } from "react";

import { unionEntry } from "./entry";
import { hasCompleteUnionLocation } from "./home-location";
import { describeUnionError } from "./union-api";
import { useUnionApi } from "./use-union-api";

import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";

const FAILED = "Не удалось открыть Знакомства.";

/** Puts the screen that the member needs in the place of this one. It stays only while that fails. */
export function useUnionEntry(): { error: string | null; retry: () => void } {
  const unionApi = useUnionApi();
  const focused = useIsFocused();
  // For the feed, which this screen had led to, the portal knows no such member.
  const isSentBack = useLocalSearchParams<{ from?: string }>().from === "feed";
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
        const route = unionEntry({ hasLocation, hasProfile: profile !== null });
        if (route !== "/union/recommendations") router.replace(route);
        // Only the member sends herself there once more: the two screens would go on for ever.
        else if (isSentBack && attempt === 0) setError(FAILED);
        else router.replace(`${route}?from=entry`);
      },
      (failure: unknown) => {
        if (!overtaken) setError(describeUnionError(failure, FAILED));
      },
    );
    return () => {
      overtaken = true;
      setError(null);
    };
  }, [unionApi, focused, attempt, isSentBack]);
  return { error, retry };
}
