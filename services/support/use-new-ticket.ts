import { useRouter } from "expo-router";
import { useState } from "react";

import { deviceReportLines, deviceReportText, readDeviceFacts } from "./device-report";
import { createSupportApi, type CreateSupportTicketRequest, type SupportApi } from "./support-api";
import { checkSupportDraft, initialSupportDraft, type SupportDraft } from "./support-draft";
import { describeSupportError } from "./support-error";
import type { SupportOrigin } from "./support-origins";
import { ticketsMade } from "./use-support";

import { useSession } from "@/shell/session/session-context";
import { confirmTap } from "@/shell/ui/haptics";
import { createUnsent, useUnsent } from "@/shell/unsent";
import { useLateFailure } from "@/shell/use-late-failure";
import { useSingleAction } from "@/shell/use-single-action";
import { useWhenInFront } from "@/shell/use-when-in-front";

export type DraftField = "subject" | "message";
/** Without a field it is the sending that failed. */
export type DraftError = { field: DraftField | null; text: string };

/** The client remembers whether the answer was lost, so that the ticket isn't made twice. */
const unsentTicket = createUnsent<{ draft: SupportDraft; support: SupportApi }>();

/** The form of a new ticket. It gives way to the ticket once that is made. */
export function useNewTicket(origin: SupportOrigin | null) {
  const router = useRouter();
  const { api, user } = useSession();
  const unsent = useUnsent(unsentTicket, user?.id);
  const [support] = useState(() => unsent?.support ?? createSupportApi(api));
  const [report] = useState(() => deviceReportText(deviceReportLines(readDeviceFacts(), origin)));
  const [draft, setDraft] = useState(() => unsent?.draft ?? initialSupportDraft(origin));
  const [error, setError] = useState<DraftError | null>(null);
  const { busy, run } = useSingleAction();
  const whenInFront = useWhenInFront();
  const tellLate = useLateFailure("Обращение не отправлено");

  const send = async (request: CreateSupportTicketRequest) => {
    confirmTap();
    setError(null);
    try {
      const { id } = await support.create(request);
      ticketsMade.set(ticketsMade.get() + 1);
      whenInFront(() => {
        if (id !== null) router.replace({ pathname: "/support/[id]", params: { id } });
        // Without an origin the form was opened from the list.
        else if (origin === null) router.dismissTo("/support");
        else router.replace("/support");
      });
    } catch (failure) {
      const text = describeSupportError(failure, "create").message;
      setError({ field: null, text });
      if (tellLate(failure, text)) unsentTicket.keep(user?.id, { draft, support });
    }
  };

  return {
    draft,
    report,
    error,
    sending: busy,
    change(part: Partial<SupportDraft>) {
      setDraft((current) => ({ ...current, ...part }));
      setError(null);
    },
    /** The field that has to be mended first, if any. */
    submit(): DraftField | null {
      const check = checkSupportDraft(draft, report);
      if (check.ok) {
        run(() => send(check.request));
        return null;
      }
      setError({ field: check.field, text: check.error });
      return check.field;
    },
  };
}

export type NewTicket = ReturnType<typeof useNewTicket>;
