import { useEffect, useEffectEvent, useRef, useState } from "react";

import {
  decideStartupView,
  shouldAutoRetryRestore,
  shouldReloadProfile,
  STARTUP_STALL_MS,
  type Connectivity,
  type StartupView,
} from "@/shell/connectivity/connectivity";
import { useConnectivity, usePreviousConnectivity } from "@/shell/connectivity/use-connectivity";
import { useSession } from "@/shell/session/session-context";

type Startup = { view: StartupView; connectivity: Connectivity; retrying: boolean; retry: () => void };

/** What the member sees while the stored sign-in is restored, and what is tried again on reconnection. */
export function useStartup(): Startup {
  const { status, user, reloadUser, retryRestore } = useSession();
  const connectivity = useConnectivity();
  const previous = usePreviousConnectivity(connectivity);
  const [startedAt] = useState(() => Date.now());
  const [stalledAt, setStalledAt] = useState(startedAt);
  const [retrying, setRetrying] = useState(false);
  const retryReset = useRef<ReturnType<typeof setTimeout>>(undefined);

  useEffect(() => {
    if (status !== "loading") return;
    const stalledFrom = startedAt + STARTUP_STALL_MS;
    // A timer may fire a moment early; the clock counts as having reached the limit all the same.
    const timer = setTimeout(() => setStalledAt(Math.max(Date.now(), stalledFrom)), Math.max(0, stalledFrom - Date.now()));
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
  const tryAgainOnReconnect = useEffectEvent(() => {
    if (shouldAutoRetryRestore({ view, previous, current: connectivity })) retry();
    if (shouldReloadProfile({ status, hasUser, previous, current: connectivity })) reloadUser().catch(() => undefined);
  });
  useEffect(() => tryAgainOnReconnect(), [previous, connectivity, view, status, hasUser]);

  return { view, connectivity, retrying, retry };
}
