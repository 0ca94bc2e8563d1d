import type { AuthApi, AppTokens } from "./auth-api";
import { buildLoginUrl, createPkcePair, parseAuthRedirect, type PkceCrypto } from "./auth-redirect";
import { createRefreshTimer } from "./refresh-timer";
import type { SessionStatus, SessionValue } from "./session-context";
import { sessionUser, toSessionUser, type MemberReply, type SessionUser } from "./session-user";
import type { TokenAuthority, TokenPair } from "./token-authority";

import type { AppPhase } from "@/platform/app-state";
import type { AuthSessionResult } from "@/platform/browser";
import type { TripMemory } from "@/platform/trip-memory";
import { createApiClient, type ApiClient } from "@/shell/api/api-client";
import type { HttpOperation } from "@/shell/api/http";
import {
  NETWORK_PROBE_TIMEOUT_MS,
  PROFILE_RESTORE_TIMEOUT_MS,
  profileRestorePlan,
  type Connectivity,
} from "@/shell/connectivity/connectivity";
import { addListener } from "@/shell/listeners";
import { settleWithin } from "@/shell/settle-within";
import { singleFlight } from "@/shell/single-flight";
import { createStore, type ReadableStore } from "@/shell/store";

export type SessionServices = {
  apiOrigin: string;
  authRedirect: () => string;
  tokenAuthority: TokenAuthority;
  authApi: AuthApi;
  crypto: PkceCrypto;
  tripMemory: TripMemory;
  openAuthSession: (url: string, returnTo: string) => Promise<AuthSessionResult>;
  probeConnectivity: (limitMs: number) => Promise<Connectivity>;
  onAppPhaseChange: (listener: (phase: AppPhase) => void) => () => void;
  onTokensClearedElsewhere: (listener: () => void) => () => void;
  /** Never fails, and takes no longer than the limit. */
  unregisterDevice: (api: ApiClient, limitMs: number) => Promise<unknown>;
  http?: HttpOperation;
};

export type Session = ReadableStore<SessionValue> & {
  /** Restores the stored sign-in and keeps it fresh until the result is called. */
  start: () => () => void;
};

const VERIFIER_KEY = "tk.signInVerifier";
const SIGN_OUT_STEP_LIMIT_MS = 2000;

type TokenReaction = "ignore" | "reschedule" | "mark-signed" | "mark-guest";

export function reactToTokenChange(status: SessionStatus, hasPair: boolean): TokenReaction {
  if (status === "loading") return "ignore";
  if (hasPair) return status === "signed" ? "reschedule" : "mark-signed";
  return status === "signed" ? "mark-guest" : "ignore";
}

/** The member's sign-in, from the restore at start to the sign-out. */
export function createSession(services: SessionServices): Session {
  const { apiOrigin, tokenAuthority, authApi, tripMemory } = services;
  const refreshTimer = createRefreshTimer(tokenAuthority.refresh);
  const beforeSignOut = new Set<() => unknown>();
  let signInMark = 0;
  let restores = 0;
  let userLoads = 0;
  let shownUserLoad = 0;

  const api = createApiClient({
    baseUrl: apiOrigin,
    session: {
      getAccessToken: tokenAuthority.getAccessToken,
      refresh: tokenAuthority.refresh,
      signInMark: () => signInMark,
    },
    onSessionExpired: () => void endSignIn(),
    fetchImpl: services.http,
  });

  const value = createStore<SessionValue>({
    status: "loading",
    user: null,
    api,
    apiOrigin,
    cookieSession: false,
    loginError: null,
    getAccessToken: tokenAuthority.peekAccessToken,
    refreshAccessToken: tokenAuthority.refresh,
    signIn,
    completeSignIn,
    signInDev: async (email, password) => beginSignIn(await authApi.devLogin(email, password)),
    signOut: singleFlight(signOut),
    registerBeforeSignOut: (hook) => addListener(beforeSignOut, hook),
    signInMark: () => signInMark,
    reloadUser,
    takeUser,
    retryRestore: () => void restore(),
  });

  function show(status: SessionStatus, user: SessionUser | null) {
    const shown = value.get();
    if (shown.status !== status || shown.user !== user) value.set({ ...shown, status, user });
  }

  async function restore(): Promise<void> {
    const run = ++restores;
    refreshTimer.stop();
    const pair = await tokenAuthority.hydrate();
    if (run !== restores) return;
    if (!pair) return show("guest", null);

    refreshTimer.schedule(pair.accessToken);
    const plan = profileRestorePlan(await services.probeConnectivity(NETWORK_PROBE_TIMEOUT_MS));
    if (run !== restores) return;
    const loading = reloadUser();
    if (plan === "wait") await settleWithin(loading, PROFILE_RESTORE_TIMEOUT_MS);
    else loading.catch(() => undefined);
    if (run !== restores || value.get().status !== "loading") return;
    // Without an answer the member enters all the same, unless the server has ended the sign-in meanwhile.
    show(tokenAuthority.peekAccessToken() === null ? "guest" : "signed", null);
  }

  async function reloadUser(): Promise<void> {
    const signIn = signInMark;
    const load = ++userLoads;
    const user = await api.request("/users/me", { reply: sessionUser });
    // A late answer neither undoes a sign-out, nor shows one member to the next, nor replaces a newer answer.
    if (signIn !== signInMark || tokenAuthority.peekAccessToken() === null || load < shownUserLoad) return;
    shownUserLoad = load;
    show("signed", user);
  }

  function takeUser(member: MemberReply): void {
    const { status, user } = value.get();
    if (status !== "signed" || user?.id !== member.id) return;
    // The loads still on their way may have been answered before the change.
    shownUserLoad = ++userLoads;
    show("signed", toSessionUser(member));
  }

  function onPairChange(pair: TokenPair | null) {
    const { status, user } = value.get();
    const reaction = reactToTokenChange(status, pair !== null);
    if (reaction === "ignore") return;
    if (pair) {
      refreshTimer.schedule(pair.accessToken);
      show("signed", user);
    } else {
      refreshTimer.stop();
      show("guest", null);
    }
  }

  async function beginSignIn({ accessToken, refreshToken }: AppTokens): Promise<void> {
    signInMark += 1;
    // Storage that fails now is asked again with the next request; the member is signed in all the same.
    await tokenAuthority.adopt({ accessToken, refreshToken }).catch(() => undefined);
    await reloadUser();
  }

  /** Memory and screens let go at once, so that nothing can come between them and a new sign-in. */
  async function endSignIn(): Promise<void> {
    refreshTimer.stop();
    const cleared = tokenAuthority.drop();
    show("guest", null);
    // Storage that would not clear is asked once more.
    await cleared.catch(() => tokenAuthority.hydrate());
  }

  async function signIn(provider: "google" | "yandex"): Promise<void> {
    const { verifier, challenge } = await createPkcePair(services.crypto);
    tripMemory.set(VERIFIER_KEY, verifier);
    const redirect = services.authRedirect();
    const url = buildLoginUrl(apiOrigin, provider, challenge, redirect);
    const result = await services.openAuthSession(url, redirect).catch((error: unknown) => {
      throw new Error("Браузер не открылся. Проверьте, что он есть на телефоне: вход идёт через него.", {
        cause: error,
      });
    });
    if (result.kind === "returned") await completeSignIn(result.url);
  }

  async function completeSignIn(address: string): Promise<void> {
    const verifier = tripMemory.get(VERIFIER_KEY);
    if (verifier === null) return;
    const redirect = parseAuthRedirect(address, services.authRedirect());
    if (redirect.kind === "invalid") return;
    // Forgotten before the exchange: the browser's answer and the return screen both come here with one return.
    tripMemory.set(VERIFIER_KEY, null);
    if (redirect.kind === "error") throw new Error(redirect.message);
    await beginSignIn(await authApi.exchangeCode(redirect.code, verifier));
  }

  async function signOut(): Promise<void> {
    const hooks = [...beforeSignOut].map(async (hook) => hook());
    await settleWithin(Promise.allSettled(hooks), SIGN_OUT_STEP_LIMIT_MS);
    await services.unregisterDevice(api, SIGN_OUT_STEP_LIMIT_MS);
    // Taken only now: a 401 on the way here has replaced the pair.
    const pair = await tokenAuthority.hydrate();
    if (pair) authApi.logout(pair.refreshToken).catch(() => undefined);
    signInMark += 1;
    await endSignIn();
  }

  /** Another window of the browser has signed the member out, and somebody else may be signing in there. */
  function followSignOut(): void {
    signInMark += 1;
    tokenAuthority.forget();
  }

  return {
    get: value.get,
    subscribe: value.subscribe,
    start() {
      const stopListening = [
        tokenAuthority.subscribe(onPairChange),
        services.onAppPhaseChange(refreshTimer.onAppPhase),
        services.onTokensClearedElsewhere(followSignOut),
      ];
      void restore();
      return () => {
        restores += 1;
        refreshTimer.stop();
        for (const stop of stopListening) stop();
      };
    },
  };
}
