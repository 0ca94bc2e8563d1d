/*
 * Carries out what happens in conversations: posting, reading, opening direct ones, and moving a
 * request between strangers along. The stored conversation is changed in place, and where members
 * are to hear of it the store sends the events. A request starts as a draft, becomes pending with
 * the first message and is null once accepted; a block can turn it back or decline it. Posting
 * also sends pushes and then calls onPosted, unless the message is quiet.
 */
import { randomUUID } from "node:crypto";

import { attachmentLabel } from "@/chat/chat-formatting";

import type { Portal } from "../../portal";
import { PortalError } from "../../server/portal-error";
import type { Notifications } from "../notifications";
import {
  type ConversationStore,
  isRequestTo,
  newConversation,
  newMembership,
  type StoredConversation,
  type StoredMessage,
} from "./conversation-store";

export type Chat = {
  store: ConversationStore;
  post: (conversation: StoredConversation, authorId: string, message: NewMessage) => StoredMessage;
  markRead: (conversation: StoredConversation, userId: string) => void;
  /** The direct conversation of two members; between strangers it starts as a request. */
  openDirect: (userId: string, otherId: string) => StoredConversation;
  acceptRequest: (conversation: StoredConversation) => void;
  /** From now on the two write to each other without asking. */
  acquaint: (userId: string, otherId: string) => void;
  /** Closes or opens the direct conversation of two members, as one of them has blocked the other or no longer does. */
  followBlocks: (userId: string, otherId: string) => void;
};

type NewMessage = Partial<Pick<StoredMessage, "body" | "replyToId" | "attachments">> & {
  /** No push tells of it, and nobody answers. */
  isQuiet?: boolean;
};

/** What happens in conversations, whoever does it: a member through the API or the portal itself. */
export function createChat(
  portal: Portal,
  store: ConversationStore,
  notifications: Notifications,
  onPosted: (conversation: StoredConversation, message: StoredMessage) => void,
): Chat {
  const acceptRequest = (conversation: StoredConversation) => {
    // Cleared before the event goes out: sendChanged leaves out whoever a pending request is
    // addressed to, and they would not hear of their own acceptance.
    conversation.request = null;
    store.sendChanged(conversation);
  };
  return {
    store,
    // Doesn't ask whether the author may write; that has to be settled before the call.
    post(conversation, authorId, { body = "", replyToId = null, attachments = [], isQuiet = false }) {
      const message: StoredMessage = {
        id: randomUUID(),
        authorId,
        body,
        replyToId,
        attachments,
        createdAt: nextTime(conversation),
        editedAt: null,
        deletedAt: null,
        forwardedFrom: null,
        reactions: new Map(),
      };
      // The request as it was before this message. A draft becomes pending in the author's name,
      // any other is lifted. The old value is kept because after lifting, conversation.request no
      // longer shows that there was a change to tell of.
      const { request } = conversation;
      // Whoever declined a stranger and then writes has changed their mind.
      if (request)
        conversation.request = request.status === "draft" ? { fromId: authorId, status: "pending" } : null;
      conversation.messages.push(message);
      // Has to come before sendMessage, which skips hidden members: the other side of a new direct
      // conversation would miss the first message.
      for (const member of conversation.members.values()) member.hidden = false;
      store.sendMessage("message.created", conversation, message);
      // The receiver of a request that has just become pending is left out of this event; the
      // message itself has reached them above.
      if (request) store.sendChanged(conversation);
      if (isQuiet) return message;
      pushMessage(portal, notifications, conversation, message);
      onPosted(conversation, message);
      return message;
    },
    markRead(conversation, userId) {
      const me = conversation.members.get(userId);
      if (!me) return;
      // Takes the later of the clock and the last message, since nextTime can date a message
      // slightly ahead of the clock and it would stay unread. ISO times in UTC sort as text in the
      // order of time.
      const lastReadAt = [new Date().toISOString(), conversation.messages.at(-1)?.createdAt ?? ""]
        .sort()
        .at(-1);
      me.lastReadAt = lastReadAt ?? "";
      // While a request is open, just the reader's own pages are told, so its sender can't see
      // that it was read.
      const told = conversation.request ? [userId] : conversation.members.keys();
      store.send(conversation, told, () => ({
        type: "read",
        conversationId: conversation.id,
        userId,
        lastReadAt: me.lastReadAt,
      }));
    },
    openDirect(userId, otherId) {
      const known = store.findDirect(userId, otherId);
      if (known) {
        const me = known.members.get(userId);
        // Brings the conversation back for whoever opens it. The other side's flag stays as it is.
        if (me) me.hidden = false;
        return known;
      }
      // Asked for new conversations alone. A known one has been returned by now even if the two
      // are apart, and canWrite goes by its isBlocked.
      if (portal.members.areApart(userId, otherId)) {
        throw new PortalError(403, "Этому участнику нельзя написать");
      }
      // The other side begins hidden, so an opened but empty conversation shows just for the
      // member who opened it. The first post reveals it.
      const conversation = newConversation(
        "direct",
        "",
        new Map([
          [userId, newMembership("member")],
          [otherId, { ...newMembership("member"), hidden: true }],
        ]),
      );
      if (!portal.members.areAcquainted(userId, otherId)) {
        conversation.request = { fromId: userId, status: "draft" };
      }
      store.add(conversation);
      return conversation;
    },
    acceptRequest,
    acquaint(userId, otherId) {
      portal.members.acquaint(userId, otherId);
      const conversation = store.findDirect(userId, otherId);
      if (conversation?.request) acceptRequest(conversation);
    },
    followBlocks(userId, otherId) {
      const conversation = store.findDirect(userId, otherId);
      if (!conversation) return;
      // Worked out afresh, not flipped, so the same method serves for blocking and unblocking and
      // may run twice without harm.
      conversation.isBlocked = portal.members.areApart(userId, otherId);
      const { request } = conversation;
      // The one a pending request waits for, if there is one. A draft or a declined request gives
      // undefined, and its status stays as it is.
      const asked = [userId, otherId].find((id) => isRequestTo(conversation, id));
      const place = asked === undefined ? undefined : conversation.members.get(asked);
      if (conversation.isBlocked && request && asked !== undefined && place) {
        // The removal must go out before hidden is set, because send passes over hidden members.
        store.sendRemoved(conversation, [asked]);
        place.hidden = true;
        // With the asked member as userId the request counts as declined, and its sender can't
        // write any more. With the sender as userId it falls back to a draft, which the next
        // message makes pending again.
        request.status = asked === userId ? "declined" : "draft";
      }
      store.sendChanged(conversation);
    },
  };
}

/** Pages are cut by time, so two messages of a conversation never share theirs. */
function nextTime({ messages }: StoredConversation): string {
  // If the last message is dated 10:00:00.005 and the clock still says 10:00:00.003, the new one
  // gets 10:00:00.006. Without earlier messages last is 0 and the clock decides.
  const last = Date.parse(messages.at(-1)?.createdAt ?? "") || 0;
  return new Date(Math.max(Date.now(), last + 1)).toISOString();
}

/**
 * Runs after post has settled the request, so a stranger's first message already counts as one and
 * its push leads to the list of requests. The author and members who muted the conversation get
 * nothing.
 */
function pushMessage(
  portal: Portal,
  notifications: Notifications,
  conversation: StoredConversation,
  { authorId, body, attachments }: StoredMessage,
): void {
  const author = portal.members.ref(authorId).name;
  // A message without words is described by its first attachment.
  const text = body || attachmentLabel(attachments[0]?.kind ?? "");
  const isDirect = conversation.kind === "direct";
  for (const [userId, { muted }] of conversation.members) {
    if (userId === authorId || muted) continue;
    const notification = isRequestTo(conversation, userId)
      ? { title: "Запрос на переписку", body: `${author}: ${text}` }
      : { title: isDirect ? author : conversation.title, body: isDirect ? text : `${author}: ${text}` };
    const url = isRequestTo(conversation, userId) ? "/chat/requests" : `/chat/${conversation.id}`;
    notifications.push(userId, "chat", { notification, data: { url } });
  }
}
