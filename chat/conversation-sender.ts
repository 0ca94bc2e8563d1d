import type { ChatApi } from "./chat-api";
import type { ChatConversation, ChatCreateRequest } from "./records";

import { createOnceSender } from "@/shell/api/send-once";
import { createStore } from "@/shell/store";

/** A phone's clock may differ so much from the portal's. */
const CLOCK_DIFFERENCE_MS = 10 * 60_000;

type NewConversation = Exclude<ChatCreateRequest, { kind: "direct" }>;
type Order = { chat: Pick<ChatApi, "list" | "detail" | "create">; request: NewConversation; askedAt: number };
type Made = { id: string };

/** Counts them: one may be made after its form has closed, with the member's chats in front again. */
export const conversationsMade = createStore(0);

/** Of these it is known what asked for them: none stands for another one alike. */
const accountedFor = new Set<string>();

const contentOf = ({ request }: Order) => JSON.stringify(request);

const sendOnce = createOnceSender<Order, Made>({
  send: ({ chat, request }) => chat.create(request),
  async look({ chat, request, askedAt }) {
    const { conversations } = await chat.list();
    const alike = conversations.filter(
      ({ id, kind, title, myRole }) =>
        kind === request.kind && title === request.title && myRole === "owner" && !accountedFor.has(id),
    );
    const details = await Promise.all(alike.map(({ id }) => chat.detail(id)));
    const chosen = request.kind === "group" ? request.memberIds : [];
    /** Its owner has been there from the start. */
    const isMade = ({ members }: ChatConversation) =>
      members?.some(
        ({ role, joinedAt }) => role === "owner" && Date.parse(joinedAt) > askedAt - CLOCK_DIFFERENCE_MS,
      ) && chosen.every((userId) => members.some(({ user }) => user.id === userId));
    return details.find(isMade) ?? null;
  },
  isSame: (one, other) => contentOf(one) === contentOf(other),
});

let underWay: { content: string; made: Promise<Made> } | null = null;

/** Makes a group or a channel, none of them twice: not from a form that was left and filled in anew either. */
export function makeConversation(chat: Order["chat"], request: NewConversation): Promise<Made> {
  const order = { chat, request, askedAt: Date.now() };
  if (underWay?.content === contentOf(order)) return underWay.made;
  const made = sendOnce(order).finally(() => {
    if (underWay?.made === made) underWay = null;
  });
  underWay = { content: contentOf(order), made };
  made.then(
    ({ id }) => {
      accountedFor.add(id);
      conversationsMade.set(conversationsMade.get() + 1);
    },
    () => undefined,
  );
  return made;
}
