import type { SupportApi, SupportThread } from "./support-api";
import { isFromSupport } from "./support-tickets";

import { createOnceSender } from "@/shell/api/send-once";

/** Answers the ticket as it stands with the reply in it. `shown` is what the member sees while they send. */
export type SendReply = (body: string, shown: SupportThread) => Promise<SupportThread>;

/** Sends a ticket's replies, none of them twice. */
export function createReplySender(support: Pick<SupportApi, "get" | "reply">, ticketId: string): SendReply {
  const sendOnce = createOnceSender<{ body: string; former: ReadonlySet<string> }, SupportThread>({
    send: ({ body }) => support.reply(ticketId, body),
    async look({ body, former }) {
      const ticket = await support.get(ticketId);
      const arrived = ticket.messages.some(
        (message) => !former.has(message.id) && !isFromSupport(message) && message.body.trim() === body,
      );
      return arrived ? ticket : null;
    },
    isSame: (one, other) => one.body === other.body,
  });
  return (body, shown) => sendOnce({ body, former: new Set(shown.messages.map(({ id }) => id)) });
}

/** By ticket. Its text outlives the screen as well, and may have arrived though the answer was lost. */
const senders = new Map<string, SendReply>();

export function replySenderOf(support: Pick<SupportApi, "get" | "reply">, ticketId: string): SendReply {
  const sender = senders.get(ticketId) ?? createReplySender(support, ticketId);
  senders.set(ticketId, sender);
  return (body, shown) =>
    sender(body, shown).catch((error: unknown) => {
      // The field gets its text back, though it may have been emptied meanwhile.
      senders.set(ticketId, sender);
      throw error;
    });
}

/** Whoever has emptied the field writes another reply, though it may say the same once more. */
export function beginReplyAnew(ticketId: string): void {
  senders.delete(ticketId);
}
