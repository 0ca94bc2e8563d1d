import { useState } from "react";

import { useWorkResource } from "./use-work-resource";
import { createWorkApi } from "./work-api";

import { screenErrorText } from "@/shell/api/error-text";
import { ensureDone } from "@/shell/api/send-once";
import { useSession } from "@/shell/session/session-context";
import { useLateFailure } from "@/shell/use-late-failure";
import { useSingleAction } from "@/shell/use-single-action";

/** For one invitation: another one opens anew. */
export function useWorkInvitation(token: string) {
  const { api } = useSession();
  const { data: invitation, error } = useWorkResource(
    (work, signal) => work.invitation(token, signal),
    "Не получилось открыть приглашение",
  );
  const { busy: accepting, run } = useSingleAction();
  const tellLate = useLateFailure("Приглашение не принято");
  const [accepted, setAccepted] = useState(false);
  const [refusal, setRefusal] = useState<string | null>(null);

  const accept = () =>
    run(async () => {
      setRefusal(null);
      const work = createWorkApi(api);
      const joined = ensureDone(work.join(token), async () => (await work.invitation(token)).alreadyMember);
      await joined.then(
        () => setAccepted(true),
        (failure: unknown) => {
          const message = screenErrorText("work", failure, "Не получилось принять приглашение");
          setRefusal(message);
          tellLate(failure, message);
        },
      );
    });

  return {
    invitation,
    isOpen: accepted || invitation?.alreadyMember === true,
    accepting,
    error: refusal ?? error,
    accept,
  };
}
