import { messageAt } from "../fake-records";
import type { ChatReaction } from "../records";
import { detailOf, openFakeRoom, type FakeRoom } from "./fake-room";
import { createMessageCommands, type MessageCommands } from "./message-commands";

import { showAlert, type AlertRequest } from "@/shell/alert";

jest.mock("@/platform/app-state");
jest.mock("@/shell/alert", () => ({ showAlert: jest.fn() }));

const REACT = "POST /chat/messages/m1/reaction";
const told: ChatReaction[] = [
  { emoji: "👍", count: 1, mine: true },
  { emoji: "🔥", count: 2, mine: false },
];
const message = messageAt(1, { reactions: told });

let fake: FakeRoom;
let commands: MessageCommands;
let close: () => void;
let signIn = 1;
const reactions = () =>
  fake.room.messages.get()[0]?.reactions.map(({ emoji, count, mine }) => emoji + count + (mine ? "*" : ""));

/** To the question that was asked last. */
function agree() {
  const [request] = jest.mocked(showAlert).mock.lastCall ?? [];
  (request as AlertRequest).buttons?.find(({ style }) => style === "destructive")?.onPress?.();
}

beforeEach(async () => {
  jest.clearAllMocks();
  jest.spyOn(console, "warn").mockImplementation(() => undefined);
  fake = openFakeRoom();
  close = fake.room.open();
  commands = createMessageCommands(fake.room, fake.api, () => signIn);
  await fake.take("GET /chat/conversations/c1").answer(detailOf([message]));
});

afterEach(() => close());

test("a reaction shows at once; refused, exactly what was there comes back", async () => {
  void commands.react(message, "🔥");
  expect(reactions()).toEqual(["🔥3*"]);
  await fake.take(REACT).fail();
  expect(reactions()).toEqual(["👍1*", "🔥2"]);
  expect(showAlert).toHaveBeenCalledWith({
    title: "Не получилось",
    message: "Реакция не поставилась, попробуйте ещё раз",
  });

  void commands.react(message, "👍");
  await fake.take(REACT).answer({ reactions: [{ emoji: "🔥", count: 5, mine: false }] });
  expect(reactions()).toEqual(["🔥5"]);
});

test("a refused reaction undoes neither a later choice nor what others did meanwhile", async () => {
  void commands.react(message, "🔥");
  void commands.react(message, "🙏");
  await fake.take(REACT).fail();
  expect(reactions()).toEqual(["🔥2", "🙏1*"]);
  await fake.take(REACT).fail();
  expect(reactions()).toEqual(["👍1*", "🔥2"]);

  void commands.react(message, "🙏");
  const others = [...told, { emoji: "🌸", count: 1, mine: false }];
  fake.emit({ type: "reaction.set", conversationId: "c1", messageId: "m1", reactions: others });
  await fake.take(REACT).fail();
  expect(reactions()).toEqual(["👍1*", "🔥2", "🌸1"]);
});

test("the late answer to a reaction does not remove what others chose since", async () => {
  void commands.react(message, "👍");
  const others = [{ emoji: "🔥", count: 3, mine: false }];
  fake.emit({ type: "reaction.set", conversationId: "c1", messageId: "m1", reactions: others });
  await fake.take(REACT).answer({ reactions: [{ emoji: "🔥", count: 2, mine: false }] });
  expect(reactions()).toEqual(["🔥3"]);
});

test("what the event stream shows as done has not failed, though its answer was lost", async () => {
  const lost = new TypeError("Network request failed");
  void commands.react(message, "👍");
  const without = told.filter(({ mine }) => !mine);
  fake.emit({ type: "reaction.set", conversationId: "c1", messageId: "m1", reactions: without });
  await fake.take(REACT).fail(lost);
  expect(showAlert).not.toHaveBeenCalled();

  commands.remove(message);
  agree();
  fake.emit({ type: "message.deleted", conversationId: "c1", messageId: "m1" });
  await fake.take("DELETE /chat/messages/m1").fail(lost);
  expect(showAlert).toHaveBeenCalledTimes(1);
});

test("whoever signs in while a lost change is looked for hears nothing of it", async () => {
  void commands.react(message, "🔥");
  await fake.take(REACT).fail(new TypeError("Network request failed"));
  signIn += 1;
  await fake.take("GET /chat/conversations/c1").fail();
  expect(showAlert).not.toHaveBeenCalled();
});

test("a reaction refused during a full load is undone in what that load brings", async () => {
  fake.resync();
  void commands.react(message, "👍");
  await fake.take("GET /chat/conversations/c1").answer(detailOf([message]));
  expect(reactions()).toEqual(["🔥2"]);
  await fake.take(REACT).fail();
  expect(reactions()).toEqual(["👍1*", "🔥2"]);
});

test("a message is deleted after a question, and only once the server has done it", async () => {
  commands.remove(message);
  expect(fake.count("DELETE /chat/messages/m1")).toBe(0);
  agree();
  await fake.take("DELETE /chat/messages/m1").fail();
  expect(fake.room.messages.get()).toEqual([message]);
  expect(showAlert).toHaveBeenLastCalledWith({ title: "Не получилось", message: "Отказано" });

  commands.remove(message);
  agree();
  await fake.take("DELETE /chat/messages/m1").answer(undefined);
  expect(fake.room.messages.get()[0]).toMatchObject({ body: "", reactions: [] });
});
