import { useEffect, useRef, useState } from "react";

import {
  decideStartupView,
  FIRST_PROFILE_RETRY_MS,
  PROFILE_RESTORE_TIMEOUT_MS,
  PROFILE_RETRY_MS,
  shouldAutoRetryRestore,
  shouldReloadProfile,
  STARTUP_STALL_MS,
  type Connectivity,
  type StartupView,
} from "@/shell/connectivity/connectivity";
import { useConnectivity, useConnectivityChange } from "@/shell/connectivity/use-connectivity";
import { useSession } from "@/shell/session/session-context";
import { settleWithin } from "@/shell/settle-within";
import { singleFlight } from "@/shell/single-flight";

type Startup = { view: StartupView; connectivity: Connectivity; retrying: boolean; retry: () => void };

/** What the member sees while the stored sign-in is restored, and what is tried again on reconnection. */
export function useStartup(): Startup {
  const { status, user, reloadUser, retryRestore } = useSession();
  const connectivity = useConnectivity();
  const [startedAt] = useState(() => performance.now());
  const [loadingForMs, setLoadingForMs] = useState(0);
  const [retrying, setRetrying] = useState(false);
  const retryReset = useRef<ReturnType<typeof setTimeout>>(undefined);

  useEffect(() => {
    if (status !== "loading") return;
    const timer = setTimeout(
      () => setLoadingForMs(STARTUP_STALL_MS),
      startedAt + STARTUP_STALL_MS - performance.now(),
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

  const view = decideStartupView({ status, loadingForMs });
  const hasUser = user !== null;
  // One that takes longer is lost, and must not hold up the next.
  const [askForUser] = useState(() =>
    singleFlight(() => settleWithin(reloadUser(), PROFILE_RESTORE_TIMEOUT_MS)),
  );
  useConnectivityChange((previous, current) => {
    if (shouldAutoRetryRestore({ view, previous, current })) retry();
    if (shouldReloadProfile({ status, hasUser, previous, current })) void askForUser();
  });

  // A weak connection may fail the member's record without ever being lost. Until it comes, nothing tells the
  // member's own messages from others', and no call rings.
  const missesUser = status === "signed" && !hasUser && connectivity !== "offline";
  useEffect(() => {
    if (!missesUser) return;
    const ask = () => {
      timer = setTimeout(ask, PROFILE_RETRY_MS);
      void askForUser();
    };
    let timer = setTimeout(ask, FIRST_PROFILE_RETRY_MS);
    return () => clearTimeout(timer);
  }, [missesUser, askForUser]);

  return { view, connectivity, retrying, retry };
}
