import { AuthRequestError, createAuthApi, type AuthApi } from "./auth-api";
import { clearTokens, readTokens, writeTokens, type TokenPair } from "./token-store";

import { oneWindowAtATime } from "@/platform/one-window";
import { addListener } from "@/shell/listeners";
import { singleFlight } from "@/shell/single-flight";
import { appVariant } from "@/shell/variant/app-variant";

export type { TokenPair } from "./token-store";

export type RefreshResult =
  | { kind: "refreshed"; accessToken: string }
  /** The server couldn't be asked; the tokens stay. */
  | { kind: "unavailable" }
  /** There is no sign-in, or the server ended it; the tokens are gone. */
  | { kind: "rejected" };

type Listener = (pair: TokenPair | null) => void;

/** The one owner of the member's token pair in the process. */
export type TokenAuthority = {
  /** What is held at this moment; nothing before storage was first read. */
  peekAccessToken: () => string | null;
  getAccessToken: () => Promise<string | null>;
  /** Picks up what someone else stored meanwhile. */
  rereadAccessToken: () => Promise<string | null>;
  /** Buys a new pair. Everyone who asks at the same time shares one request and its result. Never fails. */
  refresh: () => Promise<RefreshResult>;
  adopt: (pair: TokenPair) => Promise<void>;
  drop: () => Promise<void>;
  /** Lets go of the pair, and leaves storage to whoever signs in there. */
  forget: () => void;
  hydrate: () => Promise<TokenPair | null>;
  /** Hears of every pair that is set. The result removes the listener. */
  subscribe: (listener: Listener) => () => void;
};

export function createTokenAuthority({
  authApi = createAuthApi(appVariant().apiOrigin),
}: { authApi?: AuthApi } = {}): TokenAuthority {
  let held: TokenPair | null = null;
  let hydrated = false;
  /** Raised by every change, so that an answer from before it can be told. */
  let changes = 0;
  /** While storage is behind, memory alone knows the pair. */
  let storage: "current" | "saving" | "behind" = "current";
  const listeners = new Set<Listener>();

  async function save(): Promise<void> {
    const change = changes;
    storage = "saving";
    try {
      await (held ? writeTokens(held) : clearTokens());
      if (change === changes) storage = "current";
    } catch (error) {
      if (change === changes) storage = "behind";
      throw error;
    }
  }

  const saveAgain = () => {
    if (storage === "behind") save().catch(() => undefined);
  };

  /** Memory changes at once, storage in its own time. */
  function set(pair: TokenPair | null): Promise<void> {
    held = pair;
    hydrated = true;
    changes += 1;
    return save();
  }

  /** A pair that was replaced while storage took it is no news any more. */
  const tell = (pair: TokenPair | null) => {
    if (held !== pair) return;
    for (const listener of [...listeners]) listener(pair);
  };

  async function setAndTell(pair: TokenPair | null): Promise<void> {
    await set(pair);
    tell(pair);
  }

  function forget(): void {
    held = null;
    hydrated = true;
    changes += 1;
    storage = "current";
    tell(null);
  }

  /** What storage holds, unless it can't be read or memory is ahead of it. */
  async function read(): Promise<TokenPair | null> {
    saveAgain();
    if (storage !== "current") return held;
    const change = changes;
    const stored = await readTokens();
    if (stored !== "unreadable" && change === changes) {
      held = stored;
      hydrated = true;
    }
    return held;
  }

  const currentResult = (): RefreshResult =>
    held ? { kind: "refreshed", accessToken: held.accessToken } : { kind: "rejected" };

  async function runRefresh(): Promise<RefreshResult> {
    const sent = await read();
    // Unreadable storage may still hold a sign-in.
    if (!sent) return hydrated ? { kind: "rejected" } : { kind: "unavailable" };

    const change = changes;
    const answer = await authApi.refresh(sent.refreshToken).catch((error: unknown) => {
      const refused = error instanceof AuthRequestError && (error.status === 401 || error.status === 403);
      return refused ? "refused" : "unavailable";
    });
    // A sign-in or sign-out meanwhile outdates the answer, whatever it is.
    if (change !== changes) return currentResult();
    if (answer === "unavailable") return { kind: "unavailable" };
    if (answer === "refused") {
      const stored = await read();
      if (change !== changes || (stored && stored.refreshToken !== sent.refreshToken)) return currentResult();
    }

    const pair =
      answer === "refused" ? null : { accessToken: answer.accessToken, refreshToken: answer.refreshToken };
    // The sent token is spent either way: storage that fails now must not bring it back.
    await set(pair).catch(() => undefined);
    tell(pair);
    return currentResult();
  }

  const hydrate = async () => {
    saveAgain();
    return hydrated ? held : read();
  };

  return {
    peekAccessToken: () => held?.accessToken ?? null,
    getAccessToken: async () => (await hydrate())?.accessToken ?? null,
    rereadAccessToken: async () => (await read())?.accessToken ?? null,
    // A refresh token works once: of two windows that sent the same one, the slower would end the sign-in of both.
    refresh: singleFlight(() => oneWindowAtATime("tk.refresh", runRefresh)),
    adopt: setAndTell,
    drop: () => setAndTell(null),
    forget,
    hydrate,
    subscribe: (listener) => addListener(listeners, listener),
  };
}

export const tokenAuthority = createTokenAuthority();
