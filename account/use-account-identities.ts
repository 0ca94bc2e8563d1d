import { useLocalSearchParams, useRouter } from "expo-router";
import { useEffect, useState } from "react";

import { buildProviderRows, type ProviderRow } from "./identities";
import { createIdentitiesApi, describeIdentitiesError } from "./identities-api";
import { createIdentityChanges, type IdentityChangesState } from "./identities-changes";
import { buildLinkUrl, LINK_RETURN_PATH, linkNotice, readLinkQuery } from "./identities-link";
import { telegramLaunch } from "./telegram-launch";

import { openAuthSession } from "@/platform/browser";
import { webAuthReturn } from "@/platform/build-config";
import { createLoadedRecord } from "@/shell/loaded-record";
import { useSession } from "@/shell/session/session-context";
import { useStore } from "@/shell/store";
import { withQuery } from "@/shell/url";
import { useLateFailure } from "@/shell/use-late-failure";
import { useLoadedRecord } from "@/shell/use-loaded-record";

/** The ways to sign in, and what the account screen does with them. */
export function useAccountIdentities() {
  const { api, apiOrigin } = useSession();
  const notice = useLinkReturn();
  const [{ list, changes }] = useState(() => {
    const identities = createIdentitiesApi(api);
    const list = createLoadedRecord(identities.list, describeIdentitiesError);
    return { list, changes: createIdentityChanges({ identities, reload: list.load, notice }) };
  });
  const { data, error, loading } = useLoadedRecord(list);
  const { pending, failure, notice: shownNotice } = useStore(changes);
  const tellLate = useLateFailure("Способ входа не отвязан");
  const rows = data && buildProviderRows(data);

  const unlink = async ({ provider }: ProviderRow) => {
    const unlinkFailure = await changes.unlink(provider);
    // The answer alone may have been lost.
    const isLinked = list.get().data?.identities.some((identity) => identity.provider === provider) ?? true;
    if (unlinkFailure !== null && isLinked) tellLate(unlinkFailure, describeIdentitiesError(unlinkFailure));
  };
  const link = ({ provider }: ProviderRow) => {
    if (provider === "telegram") {
      if (telegramLaunch) changes.linkTelegram(telegramLaunch.initData);
      return;
    }
    const ownPage = webAuthReturn();
    if (ownPage === null) return;
    const { origin } = new URL(ownPage);
    changes.linkOnPage(provider, () =>
      openAuthSession(buildLinkUrl(apiOrigin, provider, origin), origin + LINK_RETURN_PATH),
    );
  };
  return {
    rows,
    placeholderEmail: data?.placeholderEmail ?? false,
    error,
    loading,
    load: () => void list.load(),
    pending,
    changeError: changeErrorText(failure, rows ?? [], error),
    notice: shownNotice,
    link,
    unlink: (row: ProviderRow) => void unlink(row),
  };
}

/** Nothing of what has happened after all, or what is already said beside the button that loads the list again. */
function changeErrorText(
  failure: IdentityChangesState["failure"],
  rows: readonly ProviderRow[],
  loadError: string | null,
): string | null {
  if (failure === null || failure.message === loadError) return null;
  const row = rows.find(({ provider }) => provider === failure.provider);
  return row?.linked === failure.linked ? null : failure.message;
}

/** What the linking page came back with. Only a browser goes there; any app could send a phone such an address. */
function useLinkReturn() {
  const router = useRouter();
  const { linked, linkError } = useLocalSearchParams<{ linked?: string; linkError?: string }>();
  const returned =
    webAuthReturn() === null ? null : linkNotice(readLinkQuery(withQuery("", { linked, linkError })));
  const inAddress = returned !== null;
  // Said once: a reload of the page or a step back must not bring it again.
  useEffect(() => {
    if (inAddress) router.setParams({ linked: undefined, linkError: undefined });
  }, [inAddress, router]);
  return returned;
}
