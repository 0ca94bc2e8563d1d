import { useEffect, useState } from "react";

import type { UnionApi } from "./union-api";

import { useInView } from "@/shell/use-app-in-front";

/** How many members wait for an answer, read each time the screen comes to the front. */
export function useIncomingPending(unionApi: UnionApi): number {
  const inView = useInView();
  const [pending, setPending] = useState(0);
  useEffect(() => {
    if (!inView) return;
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
  }, [unionApi, inView]);
  return pending;
}
