import { useEffect, useState, type PropsWithChildren } from "react";

import { createAuthApi } from "./auth-api";
import { createSession } from "./session";
import { SessionContext } from "./session-context";
import { tokenAuthority } from "./token-authority";
import { onTokensClearedElsewhere } from "./token-store";

import { onAppPhaseChange } from "@/platform/app-state";
import { openAuthSession } from "@/platform/browser";
import * as crypto from "@/platform/crypto";
import { tripMemory } from "@/platform/trip-memory";
import { probeConnectivity } from "@/shell/connectivity/use-connectivity";
import { unregisterDevice } from "@/shell/push/device-registration";
import { useStore } from "@/shell/store";
import { appAuthRedirect, appVariant } from "@/shell/variant/app-variant";

function openSession() {
  const { apiOrigin } = appVariant();
  return createSession({
    apiOrigin,
    authRedirect: appAuthRedirect,
    tokenAuthority,
    authApi: createAuthApi(apiOrigin),
    crypto,
    tripMemory,
    openAuthSession,
    probeConnectivity,
    onAppPhaseChange,
    onTokensClearedElsewhere,
    unregisterDevice,
  });
}

export function SessionProvider({ children }: PropsWithChildren) {
  const [session] = useState(openSession);
  useEffect(() => session.start(), [session]);
  return <SessionContext value={useStore(session)}>{children}</SessionContext>;
}
