import { useState } from "react";

import { isDeletionScheduled } from "./deletion";
import { createAccountDeletionApi, type AccountDeletionStatus } from "./deletion-api";
import { describeIdentitiesError } from "./identities-api";

import { LOOK_LIMIT_MS } from "@/shell/api/send-once";
import { createLoadedRecord, trackChange } from "@/shell/loaded-record";
import { useSession } from "@/shell/session/session-context";
import { settleWithin } from "@/shell/settle-within";
import { useLoadedRecord } from "@/shell/use-loaded-record";
import { useLateFailure } from "@/shell/use-late-failure";
import { useSingleAction } from "@/shell/use-single-action";

/** Asking for the account's deletion, and taking that back. */
export function useAccountDeletion() {
  const { api } = useSession();
  const [{ deletion, record }] = useState(() => {
    const client = createAccountDeletionApi(api);
    return { deletion: client, record: createLoadedRecord(client.status, describeIdentitiesError) };
  });
  const { data: status, error: loadError } = useLoadedRecord(record);
  const [confirming, setConfirming] = useState(false);
  /** `scheduled`: as the member wanted it. */
  const [failure, setFailure] = useState<{ scheduled: boolean; message: string } | null>(null);
  const isDone = status !== null && failure?.scheduled === isDeletionScheduled(status);
  const { busy, run } = useSingleAction();
  const tellLate = useLateFailure("Удаление аккаунта");

  const change = (scheduled: boolean, send: () => Promise<AccountDeletionStatus>) =>
    run(async () => {
      setFailure(null);
      try {
        record.take(await trackChange(send()));
      } catch (error) {
        // The answer alone may have been lost: an account that will be deleted must not look as if it stayed.
        await settleWithin(record.load(), LOOK_LIMIT_MS);
        const message = describeIdentitiesError(error);
        setFailure({ scheduled, message });
        const { data } = record.get();
        if (data === null || isDeletionScheduled(data) !== scheduled) tellLate(error, message);
      }
      // After a failure too: the error stands in the section, which the question would hide.
      setConfirming(false);
    });
  return {
    status,
    loadError,
    actionError: isDone ? null : (failure?.message ?? null),
    busy,
    confirming,
    ask: () => setConfirming(true),
    stopAsking: () => setConfirming(false),
    request: () => change(true, deletion.request),
    cancel: () => change(false, deletion.cancel),
  };
}
