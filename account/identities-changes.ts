import { describeIdentitiesError, type AccountProvider, type IdentitiesApi } from "./identities-api";
import { linkSuccessMessage, type LinkNotice } from "./identities-link";

import { LOOK_LIMIT_MS } from "@/shell/api/send-once";
import { trackChange } from "@/shell/loaded-record";
import { settleWithin } from "@/shell/settle-within";
import { createStore, type ReadableStore } from "@/shell/store";

export type IdentityChangesState = {
  /** Those that are being linked or removed, until the new list is there. */
  pending: ReadonlySet<AccountProvider>;
  /** `linked`: as the member wanted it. */
  failure: { provider: AccountProvider; linked: boolean; message: string } | null;
  notice: LinkNotice | null;
};

type Deps = {
  identities: Pick<IdentitiesApi, "unlink" | "linkTelegram">;
  reload: () => Promise<void>;
  /** What the way back from the linking page has to say. */
  notice: LinkNotice | null;
};

export type IdentityChanges = ReadableStore<IdentityChangesState> & {
  /** Gives what it failed with, once the list was loaded anew; null for nothing. */
  unlink: (provider: AccountProvider) => Promise<unknown>;
  linkTelegram: (initData: string) => void;
  /** `visit` ends when the member comes back without an outcome. */
  linkOnPage: (provider: AccountProvider, visit: () => Promise<unknown>) => void;
};

/** Adds and removes ways to sign in. Each is busy by itself, so two of them may change at once. */
export function createIdentityChanges({ identities, reload, notice }: Deps): IdentityChanges {
  const state = createStore<IdentityChangesState>({ pending: new Set(), failure: null, notice });
  const change = (part: Partial<IdentityChangesState>) => state.set({ ...state.get(), ...part });

  async function run(
    provider: AccountProvider,
    linked: boolean,
    request: () => Promise<unknown>,
    done: Partial<IdentityChangesState>,
  ): Promise<unknown> {
    const { pending } = state.get();
    if (pending.has(provider)) return null;
    change({ pending: new Set([...pending, provider]), failure: null });
    const error = await trackChange(request()).then(
      () => null,
      (failure: unknown) => failure,
    );
    if (error === null) change(done);
    // After a failure too: the answer alone may have been lost, or another window was first.
    const reloaded = reload();
    await (error === null ? reloaded : settleWithin(reloaded, LOOK_LIMIT_MS));
    const left = new Set(state.get().pending);
    left.delete(provider);
    change({ pending: left });
    // Not before: whoever had read it and left meanwhile would be told once more.
    if (error !== null) change({ failure: { provider, linked, message: describeIdentitiesError(error) } });
    return error;
  }

  return {
    get: state.get,
    subscribe: state.subscribe,
    unlink: (provider) => run(provider, false, () => identities.unlink(provider), { notice: null }),
    linkTelegram: (initData) =>
      void run("telegram", true, () => identities.linkTelegram(initData), {
        notice: { kind: "success", text: linkSuccessMessage("telegram") },
      }),
    linkOnPage: (provider, visit) => void run(provider, true, visit, {}),
  };
}
