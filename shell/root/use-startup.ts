import { useEffect, useRef, useState } from "react";

import {
  decideStartupView,
  PROFILE_RETRY_MS,
  shouldAutoRetryRestore,
  shouldReloadProfile,
  STARTUP_STALL_MS,
  type Connectivity,
  type StartupView,
} from "@/shell/connectivity/connectivity";
import { useConnectivity, useConnectivityChange } from "@/shell/connectivity/use-connectivity";
import { useSession } from "@/shell/session/session-context";

type Startup = { view: StartupView; connectivity: Connectivity; retrying: boolean; retry: () => void };

/** What the member sees while the stored sign-in is restored, and what is tried again on reconnection. */
export function useStartup(): Startup {
  const { status, user, reloadUser, retryRestore } = useSession();
  const connectivity = useConnectivity();
  const [startedAt] = useState(() => Date.now());
  const [stalledAt, setStalledAt] = useState(startedAt);
  const [retrying, setRetrying] = useState(false);
  const retryReset = useRef<ReturnType<typeof setTimeout>>(undefined);

  useEffect(() => {
    if (status !== "loading") return;
    const stalledFrom = startedAt + STARTUP_STALL_MS;
    // A timer may fire a moment early; the clock counts as having reached the limit all the same.
    const timer = setTimeout(
      () => setStalledAt(Math.max(Date.now(), stalledFrom)),
      Math.max(0, stalledFrom - Date.now()),
    );
    return () => clearTimeout(timer);
  }, [status, startedAt]);

  useEffect(() => () => clearTimeout(retryReset.current), []);

  const retry = () => {
    clearTimeout(retryReset.current);
    setRetrying(true);
    retryRestore();
    retryReset.current = setTimeout(() => setRetrying(false), STARTUP_STALL_MS);
  };

  const view = decideStartupView({ status, loadingForMs: stalledAt - startedAt });
  const hasUser = user !== null;
  useConnectivityChange((previous, current) => {
    if (shouldAutoRetryRestore({ view, previous, current })) retry();
    if (shouldReloadProfile({ status, hasUser, previous, current })) reloadUser().catch(() => undefined);
  });

  // A weak connection may fail the member's record without ever being lost. Until it comes, nothing tells the
  // member's own messages from others'.
  const missesUser = status === "signed" && !hasUser && connectivity !== "offline";
  useEffect(() => {
    if (!missesUser) return;
    const timer = setInterval(() => void reloadUser().catch(() => undefined), PROFILE_RETRY_MS);
    return () => clearInterval(timer);
  }, [missesUser, reloadUser]);

  return { view, connectivity, retrying, retry };
}
