import type { ChatApi } from "./chat-api";
import type { ChatCreateRequest } from "./records";

import { createOnceSender } from "@/shell/api/send-once";
import { createStore } from "@/shell/store";

/** A phone's clock may differ so much from the portal's. */
const CLOCK_DIFFERENCE_MS = 10 * 60_000;

type NewConversation = Exclude<ChatCreateRequest, { kind: "direct" }>;
type Order = { chat: Pick<ChatApi, "list" | "create">; request: NewConversation; askedAt: number };
type Made = { id: string };

/** Counts them: one may be made after its form has closed, with the member's chats in front again. */
export const conversationsMade = createStore(0);

const sameAs = ({ request }: Order) => JSON.stringify(request);

const sendOnce = createOnceSender<Order, Made>({
  send: ({ chat, request }) => chat.create(request),
  async look({ chat, request, askedAt }) {
    const { conversations } = await chat.list();
    const invitesOthers = request.kind === "group" && request.memberIds.length > 0;
    const isMade = (conversation: (typeof conversations)[number]) =>
      conversation.kind === request.kind &&
      conversation.title === request.title &&
      conversation.myRole === "owner" &&
      (conversation.membersCount > 1 || !invitesOthers) &&
      // Those who were invited may have written already.
      !(Date.parse(conversation.lastMessageAt ?? "") < askedAt - CLOCK_DIFFERENCE_MS);
    return conversations.find(isMade) ?? null;
  },
  isSame: (one, other) => sameAs(one) === sameAs(other),
});

let underWay: { request: string; made: Promise<Made> } | null = null;

/** Makes a group or a channel, none of them twice: not from a form that was left and filled in anew either. */
export function makeConversation(chat: Order["chat"], request: NewConversation): Promise<Made> {
  const order = { chat, request, askedAt: Date.now() };
  if (underWay?.request === sameAs(order)) return underWay.made;
  const made = sendOnce(order).finally(() => {
    if (underWay?.made === made) underWay = null;
  });
  underWay = { request: sameAs(order), made };
  made.then(
    () => conversationsMade.set(conversationsMade.get() + 1),
    () => undefined,
  );
  return made;
}
