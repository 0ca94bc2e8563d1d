import type { SupportApi, SupportThread } from "./support-api";
import { isFromSupport } from "./support-tickets";

import { isRefusal } from "@/shell/api/refusal";

/** Answers the ticket as it stands with the reply in it. `shown` is what the member sees while they send. */
export type SendReply = (body: string, shown: SupportThread) => Promise<SupportThread>;

/** Sends a ticket's replies. One whose answer was lost is looked for before it goes out again. */
export function createReplySender(support: Pick<SupportApi, "get" | "reply">, ticketId: string): SendReply {
  let doubtful: { body: string; former: ReadonlySet<string> } | null = null;

  return async (body, shown) => {
    const former = doubtful?.body === body ? doubtful.former : new Set(shown.messages.map(({ id }) => id));
    if (doubtful?.body === body) {
      const ticket = await support.get(ticketId);
      const arrived = ticket.messages.some(
        (message) => !former.has(message.id) && !isFromSupport(message) && message.body.trim() === body,
      );
      if (arrived) {
        doubtful = null;
        return ticket;
      }
    }
    try {
      const ticket = await support.reply(ticketId, body);
      doubtful = null;
      return ticket;
    } catch (error) {
      doubtful = isRefusal(error) ? null : { body, former };
      throw error;
    }
  };
}
