import { useState } from "react";

import { describeUnionError } from "../union-api";
import { useUnionApi } from "../use-union-api";
import { reportComment, type ReportReason } from "./report";

import { confirmTap } from "@/shell/ui/haptics";
import { useLateFailure } from "@/shell/use-late-failure";
import { useSingleAction } from "@/shell/use-single-action";

/** A complaint about another member: written, sent once, thanked for. */
export function useReport(userId: string) {
  const unionApi = useUnionApi();
  const [reason, setReason] = useState<ReportReason>("spam");
  const [comment, setComment] = useState("");
  const [error, setError] = useState<string | null>(null);
  const [accepted, setAccepted] = useState(false);
  const { busy, run } = useSingleAction();
  const tellLate = useLateFailure("Жалоба не отправлена");

  const send = async () => {
    confirmTap();
    setError(null);
    try {
      await unionApi.report(userId, { reason, comment: reportComment(comment) });
      setAccepted(true);
    } catch (failure) {
      const text = describeUnionError(failure, "Не удалось отправить жалобу.");
      setError(text);
      tellLate(failure, text);
    }
  };
  return {
    reason,
    setReason,
    comment,
    setComment,
    error,
    sending: busy,
    sent: accepted,
    send: () => run(send),
  };
}

export type Report = ReturnType<typeof useReport>;
