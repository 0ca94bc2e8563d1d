import { useFocusEffect } from "expo-router";
import { useEffect, useState } from "react";

import { createSupportApi, type SupportThread } from "./support-api";
import { describeSupportError } from "./support-error";
import { createSupportLoad, type SupportLoad } from "./support-load";
import { createReplySender } from "./ticket-reply";

import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";
import { useSession } from "@/shell/session/session-context";
import { createStore, useStore } from "@/shell/store";
import { useLateFailure } from "@/shell/use-late-failure";

/** Counts them: one may be made after its form has closed, with the list in front again. */
export const ticketsMade = createStore(0);

/** The member's tickets. */
export function useSupportTickets() {
  const { api } = useSession();
  const [tickets] = useState(() => createSupportLoad("app/support", createSupportApi(api).listMine));
  useEffect(() => ticketsMade.subscribe(tickets.load), [tickets]);
  return { ...useKeptFresh(tickets), refresh: tickets.refresh };
}

/** One ticket with its thread. The screen is keyed by the id. */
export function useSupportTicket(ticketId: string) {
  const { api } = useSession();
  const [{ thread, sendReply }] = useState(() => {
    const support = createSupportApi(api);
    return {
      thread: createSupportLoad("app/support/[id]", () => support.get(ticketId)),
      sendReply: createReplySender(support, ticketId),
    };
  });
  const { data: ticket, ...load } = useKeptFresh(thread);
  const tellLate = useLateFailure("Ответ не отправлен");

  /** Null once the reply is in the thread, otherwise why it isn't. */
  const reply = (body: string, shown: SupportThread): Promise<string | null> =>
    sendReply(body, shown).then(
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

/** Loads whenever the screen comes to the front, and again when the connection that it lacked is back. */
function useKeptFresh<Data>(source: SupportLoad<Data>) {
  const { data, error, running } = useStore(source);
  useFocusEffect(source.load);
  useReloadWhenOnline(error !== null, source.load);
  return { data, error, loading: running !== null, refreshing: running === "refresh", load: source.load };
}
