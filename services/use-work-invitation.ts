import { useState } from "react";

import { useWorkResource } from "./use-work-resource";
import { createWorkApi } from "./work-api";

import { failureText } from "@/shell/api/error-text";
import { useSession } from "@/shell/session/session-context";
import { useSingleAction } from "@/shell/use-single-action";

/** For one invitation: another one opens anew. */
export function useWorkInvitation(token: string) {
  const { api } = useSession();
  const { data: invitation, error } = useWorkResource(
    (work, signal) => work.invitation(token, signal),
    "Не получилось открыть приглашение",
  );
  const { busy: accepting, run } = useSingleAction();
  const [accepted, setAccepted] = useState(false);
  const [refusal, setRefusal] = useState<string | null>(null);

  const accept = () =>
    run(async () => {
      setRefusal(null);
      const joined = createWorkApi(api).join(token);
      const failure = await failureText("work", joined, "Не получилось принять приглашение");
      setRefusal(failure);
      setAccepted(failure === null);
    });

  return {
    invitation,
    isOpen: accepted || invitation?.alreadyMember === true,
    accepting,
    error: refusal ?? error,
    accept,
  };
}
