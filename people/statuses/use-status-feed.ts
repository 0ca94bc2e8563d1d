import { useEffect, useState } from "react";

import type { StatusApi, StatusFeed } from "./statuses-api";

import { useInView } from "@/shell/use-app-in-front";

const EMPTY: StatusFeed = { mine: null, others: [] };

/**
 * The statuses of the member and of others, loaded whenever the screen comes into view and whenever `reloadKey`
 * changes meanwhile. A failed load changes nothing: the member can still write a status.
 */
export function useStatusFeed(statusApi: StatusApi, reloadKey: number): StatusFeed {
  const [feed, setFeed] = useState(EMPTY);
  const inView = useInView();
  useEffect(() => {
    if (!inView) return;
    let latest = true;
    statusApi.feed().then(
      (answer) => latest && setFeed(answer),
      () => undefined,
    );
    return () => {
      latest = false;
    };
  }, [inView, statusApi, reloadKey]);
  return feed;
}
