import type { ChatEvent } from "./chat-events";
import { createConversations } from "./conversations";
import { conversationOf, messageAt, timeAt } from "./fake-records";
import type { ChatConversation, ChatConversationsReply } from "./records";

import { createFakeStream } from "@/shell/live/fake-stream";

const conversation = (id: string, minute: number, unreadCount = 0) =>
  conversationOf({ id, unreadCount, lastMessage: messageAt(minute), lastMessageAt: timeAt(minute) });

const written = (conversationId: string, minute: number): ChatEvent => ({
  type: "message.created",
  conversationId,
  message: messageAt(minute),
});

const readAt = (conversationId: string, minute: number): ChatEvent => ({
  type: "read",
  conversationId,
  userId: "me",
  lastReadAt: timeAt(minute),
});

function setUp() {
  const stream = createFakeStream();
  const answers: ((list: ChatConversation[]) => void)[] = [];
  const list = () =>
    new Promise<ChatConversationsReply>((resolve) => {
      answers.push((conversations) => resolve({ conversations, requestsCount: 0 }));
    });
  const conversations = createConversations({ api: { list }, stream: stream.handle, myUserId: () => "me" });
  conversations.follow();
  return {
    conversations,
    load() {
      const done = conversations.load();
      return (...loaded: ChatConversation[]) => (answers.shift()?.(loaded), done);
    },
    apply: (...events: ChatEvent[]) => events.forEach(stream.emit),
    shown: () => conversations.get()?.list.map(({ id, unreadCount }) => `${id} ${unreadCount}`),
  };
}

test.each<[string, ChatEvent[], ChatConversation[], string[]]>([
  [
    "a message that the answer misses keeps its conversation up and counted",
    [written("b", 10)],
    [conversation("a", 5), conversation("b", 1)],
    ["b 1", "a 0"],
  ],
  [
    "messages that the answer holds are not counted twice",
    [written("b", 10), written("b", 11)],
    [conversation("b", 11, 2), conversation("a", 5)],
    ["b 2", "a 0"],
  ],
  [
    "a reading that the answer misses clears the badge",
    [readAt("a", 6)],
    [conversation("a", 5, 3), conversation("b", 1)],
    ["a 0", "b 0"],
  ],
  [
    "what came after the reading stays unread",
    [readAt("a", 6), written("a", 7)],
    [conversation("a", 7, 1), conversation("b", 1)],
    ["a 1", "b 0"],
  ],
  [
    "a conversation left meanwhile doesn't come back",
    [{ type: "conversation.removed", conversationId: "b" }],
    [conversation("a", 5), conversation("b", 1)],
    ["a 0"],
  ],
])("while a load runs: %s", async (_case, events, answer, expected) => {
  for (const loadedBefore of [true, false]) {
    const { load, apply, shown } = setUp();
    if (loadedBefore) await load()(conversation("a", 5), conversation("b", 1));
    const answerReload = load();
    apply(...events);
    await answerReload(...answer);
    expect(shown()).toEqual(expected);
  }
});

test("events come late, too, after an answer that holds them", async () => {
  const { load, apply, shown } = setUp();
  await load()(conversation("a", 12, 2));
  apply(readAt("a", 10), written("a", 11), written("a", 12));
  expect(shown()).toEqual(["a 2"]);
});

test("an event that changes nothing tells nobody", async () => {
  const { conversations, load, apply } = setUp();
  await load()(conversation("a", 1));
  const listener = jest.fn();
  conversations.subscribe(listener);
  apply(written("unknown", 3), readAt("a", 3));
  expect(listener).not.toHaveBeenCalled();
});
