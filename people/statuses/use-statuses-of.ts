/*
 * Loads one person's statuses again whenever the person, the API, `reloads` or `afterFailure`
 * changes. Each answer is stored with the id it was asked for, and the render shows it only if
 * that id is still the current one.
 */
import { useEffect, useState } from "react";

import { authorWithStatuses } from "./status-rules";
import type { StatusApi, StatusAuthor } from "./statuses-api";

import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";

type StatusesOf = {
  /** Null without statuses, and until they are known. */
  author: StatusAuthor | null;
  reload: () => void;
};

/** What one person shows. A failed load says nothing of itself. */
export function useStatusesOf(
  statusApi: StatusApi,
  userId: string,
  { afterFailure }: { afterFailure: "keep" | "drop" },
): StatusesOf {
  const [known, setKnown] = useState<{ userId: string; author: StatusAuthor | null } | null>(null);
  const [reloads, setReloads] = useState(0);
  useEffect(() => {
    // Cleared by the cleanup, so an overtaken answer, or an overtaken failure under "drop",
    // changes nothing.
    let latest = true;
    const know = (author: StatusAuthor | null) => {
      if (latest) setKnown({ userId, author: authorWithStatuses(author) });
    };
    statusApi.ofUser(userId).then(know, () => {
      if (afterFailure === "drop") know(null);
    });
    return () => {
      latest = false;
    };
  }, [statusApi, userId, reloads, afterFailure]);
  // Without this check the first render after a change of `userId` would show the former person's
  // statuses.
  const author = known?.userId === userId ? known.author : null;
  const reload = () => setReloads((count) => count + 1);
  useReloadWhenOnline(author === null, reload);
  return { author, reload };
}
