import { useEffect, useState } from "react";

import { createSupportApi, type SupportThread } from "./support-api";
import { describeSupportError, type SupportErrorText } from "./support-error";
import { replySenderOf } from "./ticket-reply";

import { logErrorDetails } from "@/shell/api/error-text";
import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";
import { createLoadedRecord, type LoadedRecord } from "@/shell/loaded-record";
import { useSession } from "@/shell/session/session-context";
import { createStore, useStore } from "@/shell/store";
import { useInView } from "@/shell/use-app-in-front";
import { useLateFailure } from "@/shell/use-late-failure";

/** Counts them: one may be made after its form has closed, with the list in front again. */
export const ticketsMade = createStore(0);

/** The member's tickets. */
export function useSupportTickets() {
  const { api } = useSession();
  const [tickets] = useState(() => loadedFrom("app/support", createSupportApi(api).listMine));
  const [refreshing, setRefreshing] = useState(false);
  useEffect(() => ticketsMade.subscribe(() => void tickets.load()), [tickets]);
  const refresh = () => {
    setRefreshing(true);
    void tickets.load().finally(() => setRefreshing(false));
  };
  return { ...useKeptFresh(tickets), refreshing, refresh };
}

/** One ticket with its thread. The screen is keyed by the id. */
export function useSupportTicket(ticketId: string) {
  const { api } = useSession();
  const [{ thread, support }] = useState(() => {
    const support = createSupportApi(api);
    return { thread: loadedFrom("app/support/[id]", () => support.get(ticketId)), support };
  });
  const { data: ticket, ...load } = useKeptFresh(thread);
  const tellLate = useLateFailure("Ответ не отправлен");

  /** Null once the reply is in the thread, otherwise why it isn't. */
  const reply = (body: string, shown: SupportThread): Promise<string | null> =>
    replySenderOf(support, ticketId)(body, shown).then(
      (answered) => {
        thread.take(answered);
        return null;
      },
      (error: unknown) => {
        const { message } = describeSupportError(error, "reply");
        tellLate(error, message);
        return message;
      },
    );
  return { ...load, ticket, reply };
}

type SupportRecord<Data> = LoadedRecord<Data, SupportErrorText>;

function loadedFrom<Data>(source: string, fetch: () => Promise<Data>): SupportRecord<Data> {
  return createLoadedRecord(fetch, (failure) => {
    logErrorDetails(source, failure);
    return describeSupportError(failure, "load");
  });
}

/** Loads whenever the screen comes to the front, and again when the connection that it lacked is back. */
function useKeptFresh<Data>(record: SupportRecord<Data>) {
  const state = useStore(record);
  const [load] = useState(() => () => void record.load());
  const inView = useInView();
  useEffect(() => {
    if (inView) load();
  }, [inView, load]);
  useReloadWhenOnline(state.error !== null, load);
  return { ...state, load };
}
