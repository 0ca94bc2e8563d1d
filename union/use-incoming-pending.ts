import { useIsFocused } from "expo-router";
import { useEffect, useState } from "react";

import type { UnionApi } from "./union-api";

/** How many members wait for an answer, read each time the screen comes to the front. */
export function useIncomingPending(unionApi: UnionApi): number {
  const focused = useIsFocused();
  const [pending, setPending] = useState(0);
  useEffect(() => {
    if (!focused) return;
    let left = false;
    unionApi.connectionCounts().then(
      ({ incomingPending }) => {
        if (!left) setPending(incomingPending);
      },
      () => undefined,
    );
    return () => {
      left = true;
    };
  }, [unionApi, focused]);
  return pending;
}
