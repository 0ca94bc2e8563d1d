import type { ChatEvent } from "../chat-events";
import { conversationOf } from "../fake-records";
import type { ChatMessage, UserRef } from "../records";

/** Small, so that a short test has pages to read back. */
const PAGE = 10;

type Stored = Pick<ChatMessage, "id" | "author" | "body" | "createdAt" | "editedAt" | "deletedAt"> & {
  reactions: Map<string, string>;
};
type Reply = { status: number; body?: unknown };

/** For tests: a portal that keeps one direct conversation. */
export function createFakePortal(conversationId: string, members: readonly UserRef[]) {
  const messages: Stored[] = [];
  const lastReadAt = new Map<string, string>();
  const streams = new Map<(event: ChatEvent) => void, string>();
  const received: string[] = [];

  function view({ reactions, ...message }: Stored, viewerId: string): ChatMessage {
    const emojis = [...reactions.values()];
    return {
      ...message,
      conversationId,
      replyTo: null,
      attachments: [],
      reactions: [...new Set(emojis)].map((emoji) => ({
        emoji,
        count: emojis.filter((other) => other === emoji).length,
        mine: reactions.get(viewerId) === emoji,
      })),
      readByOthers: members.some(
        ({ id }) => id !== message.author.id && (lastReadAt.get(id) ?? "") >= message.createdAt,
      ),
    };
  }

  function tell(event: (viewerId: string) => ChatEvent): void {
    for (const [listener, viewerId] of streams) listener(event(viewerId));
  }

  /** Every message has a time of its own. */
  function now(): string {
    const newest = Date.parse(messages.at(-1)?.createdAt ?? "") || 0;
    return new Date(Math.max(Date.now(), newest + 1)).toISOString();
  }

  function detail(viewerId: string, before: string | null): Reply {
    const older = messages.filter(({ createdAt }) => before === null || createdAt < before);
    const page = older.slice(-PAGE).map((message) => view(message, viewerId));
    return {
      status: 200,
      body: { ...conversationOf({ id: conversationId }), messages: page, hasMore: older.length > PAGE },
    };
  }

  function post(author: UserRef, body: string): Reply {
    const message = { id: `m${messages.length + 1}`, author, body, createdAt: now(), reactions: new Map() };
    messages.push(message);
    received.push(body);
    tell((viewerId) => ({ type: "message.created", conversationId, message: view(message, viewerId) }));
    return { status: 201, body: view(message, author.id) };
  }

  function read(userId: string): Reply {
    const time = now();
    lastReadAt.set(userId, time);
    tell(() => ({ type: "read", conversationId, userId, lastReadAt: time }));
    return { status: 204 };
  }

  function changeMessage(message: Stored, what: string | undefined, me: UserRef, input: Fields): Reply {
    if (message.deletedAt) return { status: 409, body: { message: "Сообщение уже удалено" } };
    const messageId = message.id;
    if (what === "reaction") {
      const emoji = input.emoji ?? "";
      const isWithdrawn = message.reactions.get(me.id) === emoji;
      message.reactions.delete(me.id);
      if (!isWithdrawn) message.reactions.set(me.id, emoji);
      const reactions = (viewerId: string) => view(message, viewerId).reactions;
      tell((viewerId) => ({
        type: "reaction.set",
        conversationId,
        messageId,
        reactions: reactions(viewerId),
      }));
      return { status: 200, body: { reactions: reactions(me.id) } };
    }
    if (what === "edit") {
      Object.assign(message, { body: input.body, editedAt: now() });
      tell((viewerId) => ({ type: "message.updated", conversationId, message: view(message, viewerId) }));
      return { status: 200, body: view(message, me.id) };
    }
    Object.assign(message, { body: "", deletedAt: now() });
    message.reactions.clear();
    tell(() => ({ type: "message.deleted", conversationId, messageId }));
    return { status: 204 };
  }

  return {
    /** Every text that ever came, whatever became of its message. */
    received,
    /** The whole conversation as the member is to see it. */
    record: (viewerId: string) => messages.map((message) => view(message, viewerId)),
    /** The listener gets the member's events until the result is called. */
    connect(viewerId: string, listener: (event: ChatEvent) => void): () => void {
      streams.set(listener, viewerId);
      return () => streams.delete(listener);
    },
    answer(me: UserRef, method: string, path: string, input: Fields): Reply {
      const [, kind, id, what, before] =
        /^\/chat\/(\w+)\/([^/?]+)\/?(\w*)(?:\?before=(.+))?/.exec(path) ?? [];
      if (kind === "messages") {
        const message = messages.find((candidate) => candidate.id === id);
        return message ? changeMessage(message, what, me, input) : { status: 404 };
      }
      if (method === "GET") return detail(me.id, before ? decodeURIComponent(before) : null);
      if (what === "messages") return post(me, input.body ?? "");
      return what === "read" ? read(me.id) : { status: 204 };
    },
  };
}

type Fields = { [field: string]: string | undefined };

export type FakePortal = ReturnType<typeof createFakePortal>;
