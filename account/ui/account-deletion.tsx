import type { useAccountDeletion } from "../use-account-deletion";
import { DeletionSection } from "./deletion-section";

import { ConfirmDialog } from "@/shell/ui/confirm-dialog";

/** The section with the question before it. */
export function AccountDeletion({ deletion }: { deletion: ReturnType<typeof useAccountDeletion> }) {
  const { confirming, busy, ask, stopAsking, request, cancel } = deletion;
  return (
    <>
      <DeletionSection {...deletion} onRequest={ask} onCancel={cancel} />
      <ConfirmDialog
        visible={confirming}
        title="Удалить аккаунт?"
        message="Профиль скроется от других участников. Удаление станет окончательным через 14 дней — до этого момента его можно отменить здесь же."
        confirmLabel="Удалить"
        destructive
        busy={busy}
        onConfirm={request}
        onCancel={stopAsking}
      />
    </>
  );
}
