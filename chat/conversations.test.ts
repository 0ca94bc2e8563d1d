import type { ChatEvent } from "./chat-events";
import { createConversations } from "./conversations";
import { conversationOf, messageAt, timeAt } from "./fake-records";
import type { ChatConversation, ChatConversationsReply } from "./records";

import { NETWORK_ERROR_TEXT } from "@/shell/api/error-text";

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
  const conversations = createConversations();
  const load = () => {
    let answer: (reply: ChatConversationsReply) => void = () => undefined;
    let fail: (error: Error) => void = () => undefined;
    const reply = new Promise<ChatConversationsReply>((resolve, reject) => {
      answer = resolve;
      fail = reject;
    });
    const done = conversations.load(() => reply);
    return {
      answer: (list: ChatConversation[], requestsCount = 0) => {
        answer({ conversations: list, requestsCount });
        return done;
      },
      fail: () => {
        fail(new TypeError("Network request failed"));
        return done;
      },
    };
  };
  const apply = (...events: ChatEvent[]) => {
    for (const event of events) conversations.apply(event, "me");
  };
  const shown = () => conversations.get().list?.map(({ id, unreadCount }) => `${id} ${unreadCount}`);
  return { conversations, load, apply, shown };
}

beforeEach(() => jest.spyOn(console, "warn").mockImplementation(() => undefined));

test("an answer that arrives after a newer one changes nothing", async () => {
  const { conversations, load, shown } = setUp();
  const [focus, resync] = [load(), load()];
  await resync.answer([conversation("new", 5, 1)], 2);
  await focus.answer([conversation("old", 1)], 7);
  expect(shown()).toEqual(["new 1"]);
  expect(conversations.get()).toMatchObject({ requestsCount: 2, loading: false });
});

test("the first of two answers shows at once", async () => {
  const { conversations, load, shown } = setUp();
  const [focus, resync] = [load(), load()];
  await focus.answer([conversation("a", 1)]);
  expect(shown()).toEqual(["a 0"]);
  expect(conversations.get().loading).toBe(true);
  await resync.answer([conversation("b", 2)]);
  expect(shown()).toEqual(["b 0"]);
});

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
    if (loadedBefore) await load().answer([conversation("a", 5), conversation("b", 1)]);
    const reload = load();
    apply(...events);
    await reload.answer(answer);
    expect(shown()).toEqual(expected);
  }
});

test("events come late, too, after an answer that holds them", async () => {
  const { load, apply, shown } = setUp();
  await load().answer([conversation("a", 12, 2)]);
  apply(readAt("a", 10), written("a", 11), written("a", 12));
  expect(shown()).toEqual(["a 2"]);
});

test("a failed reload keeps the list; only the newest load's failure shows, until a load succeeds", async () => {
  const { conversations, load, shown } = setUp();
  await load().fail();
  expect(conversations.get()).toMatchObject({ list: null, error: NETWORK_ERROR_TEXT });

  const [former, latest] = [load(), load()];
  await latest.answer([conversation("a", 1)]);
  await former.fail();
  expect(conversations.get().error).toBeNull();

  await load().fail();
  expect(conversations.get()).toMatchObject({ error: NETWORK_ERROR_TEXT, loading: false });
  expect(shown()).toEqual(["a 0"]);
  await load().answer([]);
  expect(conversations.get()).toMatchObject({ list: [], error: null });
});

test("an event that changes nothing tells nobody", async () => {
  const { conversations, load, apply } = setUp();
  await load().answer([conversation("a", 1)]);
  const listener = jest.fn();
  conversations.subscribe(listener);
  apply(written("unknown", 3), readAt("a", 3));
  expect(listener).not.toHaveBeenCalled();
});
