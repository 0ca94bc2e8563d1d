/*
 * Serves the read-only lists of the chat (own conversations, people, communities for channels,
 * public rooms, message search) and the handling of message requests. isRequestTo draws the line
 * between the two halves: a conversation that is still a request to the caller is left out of the
 * main list and the search, and shows up under the requests instead. Accepting or declining
 * changes that state. The lists are computed from the store on each call, and anything that
 * depends on the viewer goes through store.view with the caller's id.
 */
import type { ChannelCommunity, ChatConversationsReply, ChatRequest, DiscoverItem } from "@/chat/records";

import type { Portal } from "../../portal";
import { PortalError } from "../../server/portal-error";
import type { Chat } from "./chat-actions";
import { companionOf, isRequestTo } from "./conversation-store";

const SEARCH_LEAST = 3;
const SEARCH_MOST = 20;

export function listRoutes({ routes, members, communities }: Portal, { store }: Chat): void {
  routes.member("GET /chat/conversations", (_exchange, { id }): ChatConversationsReply => {
    const mine = store.of(id);
    // Requests are left out of the list but still counted: with 12 conversations of which 3 are
    // requests, 9 are shown and requestsCount is 3.
    const shown = mine.filter((conversation) => !isRequestTo(conversation, id));
    return {
      conversations: shown.map((conversation) => store.view(conversation, id)),
      requestsCount: mine.length - shown.length,
    };
  });

  routes.member("GET /chat/people", (_exchange, { id }) => ({
    people: store
      .companionsOf(id)
      .filter((companionId) => members.get(companionId).pendingDeletionAt === null)
      .map((companionId) => members.ref(companionId)),
  }));

  // Lists the communities where the caller is owner or admin, the roles that creating a channel
  // asks for. Communities that aren't active are included too, with their status, although a
  // channel can't be opened in them yet.
  routes.member(
    "GET /chat/channel-communities",
    (_exchange, { id }): { communities: ChannelCommunity[] } => ({
      communities: communities
        .of(id)
        .filter((community) => ["owner", "admin"].includes(community.members.get(id) ?? ""))
        .map((community) => ({
          community: { id: community.id, name: community.name, status: community.status },
          channels: store
            .all()
            .filter(({ kind, communityId }) => kind === "channel" && communityId === community.id)
            .map(({ title }) => ({ title })),
        })),
    }),
  );

  routes.member("GET /chat/discover", ({ query }, { id }): { items: DiscoverItem[] } => {
    const communityId = query.get("communityId");
    // A missing query becomes an empty string, which every title includes, so without q the word
    // filter lets all public rooms through.
    const words = (query.get("q") ?? "").trim().toLowerCase();
    return {
      items: store.all().flatMap((conversation): DiscoverItem[] => {
        const { kind, visibility, official, title } = conversation;
        // Returning an empty array drops the conversation from flatMap's result. The cheap tests
        // run first, so store.view is called just for rooms that will be listed.
        if (kind === "direct" || official || visibility !== "public") return [];
        if (communityId && conversation.communityId !== communityId) return [];
        if (!title.toLowerCase().includes(words)) return [];
        const { avatarUrl, membersCount } = store.view(conversation, id);
        return [
          {
            conversation: { id: conversation.id, kind, title, avatarUrl, membersCount },
            joined: conversation.members.has(id),
          },
        ];
      }),
    };
  });

  routes.member("GET /chat/search", ({ query }, { id }) => {
    const words = (query.get("q") ?? "").trim().toLowerCase();
    // Measured after trimming, so spaces don't help to reach the minimum. It also keeps deleted
    // messages out of the hits, because their body is emptied and can't contain three characters.
    if (words.length < SEARCH_LEAST)
      throw new PortalError(400, `Для поиска нужно хотя бы ${SEARCH_LEAST} буквы`);
    // Starts from the caller's own conversations, so messages from rooms they aren't in can't
    // appear. ISO timestamps sort correctly as text; sorting newest first before the cut keeps the
    // 20 latest hits over all rooms, not 20 from the first room.
    const hits = store
      .of(id)
      .filter((conversation) => !isRequestTo(conversation, id))
      .flatMap((conversation) =>
        conversation.messages
          .filter(({ body }) => body.toLowerCase().includes(words))
          .map((message) => ({ conversation, message })),
      )
      .sort((one, other) => (one.message.createdAt < other.message.createdAt ? 1 : -1))
      .slice(0, SEARCH_MOST);
    return {
      hits: hits.map(({ conversation, message }) => ({
        conversation: { id: conversation.id, title: store.view(conversation, id).title },
        message: { body: message.body, author: { name: members.ref(message.authorId).name } },
      })),
    };
  });
}

export function requestRoutes(
  { routes, members, communities }: Portal,
  { store, acceptRequest }: Chat,
): void {
  routes.member("GET /chat/requests", (_exchange, { id: userId }): { requests: ChatRequest[] } => ({
    requests: store
      .of(userId)
      .filter((conversation) => isRequestTo(conversation, userId))
      .map((conversation) => {
        // The sender is taken as the other person in the direct conversation, seen from the
        // caller.
        const from = members.get(companionOf(conversation, userId));
        const [first] = conversation.messages;
        // A request without messages still gets a row: the message is null and the date falls back
        // to when the sender joined. An empty date would sort last. Low trust needs both signs at
        // once, no avatar and no community.
        return {
          conversation: { id: conversation.id },
          from: members.ref(from.id),
          message: first ? { body: first.body } : null,
          createdAt: first?.createdAt ?? conversation.members.get(from.id)?.joinedAt ?? "",
          lowTrust: from.avatar === null && communities.of(from.id).length === 0,
        };
      })
      .sort((one, other) => (one.createdAt < other.createdAt ? 1 : -1)),
  }));

  routes.member("POST /chat/conversations/{id}/accept", (exchange, { id: userId }) => {
    const { conversation } = store.enter(exchange.param("id"), userId);
    // Accepting something that is no longer a request does nothing and reports no error, so a
    // double tap is harmless, unlike declining, which answers 409.
    if (isRequestTo(conversation, userId)) acceptRequest(conversation);
  });

  routes.member("POST /chat/conversations/{id}/decline", (exchange, { id: userId }) => {
    const { conversation, me } = store.enter(exchange.param("id"), userId);
    if (!isRequestTo(conversation, userId) || !conversation.request) {
      throw new PortalError(409, "На этот запрос уже ответили");
    }
    conversation.request.status = "declined";
    // Addressed to the person who declined alone, so the sender gets no event about the refusal.
    // Hiding is likewise set on the caller's own membership and leaves the sender's untouched.
    store.sendRemoved(conversation, [userId]);
    me.hidden = true;
  });
}
