import { createChatApi } from "../chat-api";
import { createComposer } from "../composer/composer";
import { createOutbox, type Outbox } from "../composer/outbox";
import { ANNA, IVAN } from "../fake-records";
import type { ChatAttachmentInput, ChatMessage, UserRef } from "../records";
import { createChatRoom } from "./chat-room";
import { createBadLine, PORTAL_ORIGIN } from "./fake-bad-line";
import { chanceOf, type Chance } from "./fake-chance";
import { createFakePortal, type FakePortal } from "./fake-chat-portal";
import { createMessageCommands } from "./message-commands";
import { isPendingMessage } from "./room-messages";

import { showAlert } from "@/shell/alert";
import { createApiClient } from "@/shell/api/api-client";
import { createStore } from "@/shell/store";

jest.mock("@/platform/app-state");
jest.mock("@/platform/clipboard", () => ({ copyText: jest.fn() }));
jest.mock("@/shell/ui/haptics", () => ({ confirmTap: jest.fn() }));
jest.mock("@/shell/alert", () => ({ showAlert: jest.fn() }));

/** To repeat a failure: SEED=17 npx jest two-phones */
const SEEDS = process.env.SEED ? [Number(process.env.SEED)] : Array.from({ length: 200 }, (_, seed) => seed);
const ACTIONS = 30;
const CONVERSATION = "c1";

/** Runs the clock, and between its timers whatever waits for an answer. */
async function pass(ms: number): Promise<void> {
  let isOver = false;
  setTimeout(() => (isOver = true), ms);
  await new Promise(setImmediate);
  while (!isOver && jest.getTimerCount() > 0) {
    jest.advanceTimersToNextTimer();
    await new Promise(setImmediate);
  }
}

function createEmptyTray() {
  const tray = createStore<{ ready: ChatAttachmentInput[]; waiting: []; uploads: [] }>({
    ready: [],
    waiting: [],
    uploads: [],
  });
  const nothing = () => undefined;
  return { ...tray, take: () => [], giveBack: nothing, removeAt: nothing, dispose: nothing };
}

function openRoom(me: UserRef, line: ReturnType<typeof createBadLine>, outbox: Outbox) {
  const client = createApiClient({
    baseUrl: PORTAL_ORIGIN,
    session: { getAccessToken: async () => me.id, refresh: async () => ({ kind: "unavailable" }) },
    fetchImpl: line.http,
  });
  const api = createChatApi(client);
  const viewer = createStore<UserRef | null>(me);
  const room = createChatRoom({ conversationId: CONVERSATION, api, stream: line.stream, viewer });
  const composer = createComposer({
    ...outbox,
    room,
    api,
    viewer,
    reloadViewer: async () => undefined,
    signInMark: () => me,
  });
  const stops = [room.open(), composer.open(), room.focus()];
  return {
    room,
    composer,
    commands: createMessageCommands(room, api, () => 1),
    close: () => stops.map((stop) => stop()),
  };
}

/** A member with a phone, who does something now and then. */
function createMember(portal: FakePortal, me: UserRef, chance: Chance) {
  const { upTo, in100 } = chance;
  const line = createBadLine(portal, me, chance);
  const written: string[] = [];
  const outbox = createOutbox(createEmptyTray());
  let screen = openRoom(me, line, outbox);

  const pick = (messages: readonly ChatMessage[]) => messages[upTo(messages.length - 1)];
  function write(text: string): void {
    written.push(text);
    screen.composer.type(text);
    screen.composer.submit();
    if (in100(30)) screen.composer.submit();
  }

  function act(count: number): void {
    const { room, composer, commands } = screen;
    if (in100(8)) line.breakStream();
    if (in100(5)) {
      screen.close();
      screen = openRoom(me, line, outbox);
    } else if (room.conversation.get()) {
      const messages = room.messages
        .get()
        .filter((message) => !isPendingMessage(message) && !message.deletedAt);
      const any = pick(messages);
      const own = pick(messages.filter(({ author }) => author.id === me.id));
      const { editing, draft, unsent } = composer.get();
      if (editing) return in100(50) ? composer.submit() : composer.cancelEdit();
      if (draft) return composer.submit();
      if (unsent[0]) return composer.restoreUnsent(unsent[0].id);
      if (any && in100(15)) return void commands.react(any, in100(50) ? "🙏" : "🔥");
      if (own && in100(10)) return commands.remove(own);
      if (own && in100(10)) {
        composer.edit(own);
        return composer.type(`правка ${count}`);
      }
      if (in100(20)) {
        room.setReadingBack(in100(60));
        return void room.loadOlder();
      }
      for (const part of in100(40) ? ["а", "б", "в"] : ["г"]) {
        write(in100(30) ? `${me.name} да.` : `${me.name} ${count}${part}.`);
      }
    }
  }

  /** One step on the way to send what came back; false once there is nothing left. */
  function sendRest(): boolean {
    const { composer } = screen;
    const { editing, draft, unsent } = composer.get();
    const [first] = unsent;
    if (editing) composer.cancelEdit();
    else if (draft) composer.submit();
    else if (first?.edited) composer.forgetUnsent(first.id);
    else if (first) composer.restoreUnsent(first.id);
    else return false;
    return true;
  }

  return { me, act, sendRest, written, line, screen: () => screen };
}

/** A message as its bubble shows it to the member. */
const bubbleFor = (me: UserRef) => (message: ChatMessage) =>
  [
    message.id,
    message.deletedAt ? "(удалено)" : message.body,
    ...message.reactions.map(({ emoji, count, mine }) => emoji + count + (mine ? "*" : "")),
    message.author.id === me.id && message.readByOthers ? "прочитано" : "",
  ].join(" ");

async function run(seed: number): Promise<void> {
  const chance = chanceOf(seed);
  const portal = createFakePortal(CONVERSATION, [ANNA, IVAN]);
  const members = [ANNA, IVAN].map((me) => createMember(portal, me, chance));
  jest.mocked(showAlert).mockImplementation(({ buttons }) => {
    buttons?.find(({ style }) => style === "destructive")?.onPress?.();
  });

  for (let count = 0; count < ACTIONS; count++) {
    for (const { act } of members) if (chance.in100(60)) act(count);
    await pass(chance.upTo(2000));
  }
  for (const { line } of members) line.mend();
  await pass(180_000);
  for (const { sendRest } of members) while (sendRest()) await pass(10_000);

  for (const { me, written, screen } of members) {
    const record = portal.record(me.id).map(bubbleFor(me));
    const shown = screen().room.messages.get().map(bubbleFor(me));
    expect(shown.length).toBeGreaterThanOrEqual(Math.min(10, record.length));
    expect(shown).toEqual(record.slice(-shown.length));
    expect(portal.received.filter((text) => text.startsWith(me.name)).sort()).toEqual(written.sort());
    screen().close();
  }
}

test("both phones end with what the portal has, and no text is lost or doubled", async () => {
  jest.useFakeTimers({ now: 0, doNotFake: ["setImmediate", "nextTick", "queueMicrotask"] });
  jest.spyOn(console, "warn").mockImplementation(() => undefined);
  for (const seed of SEEDS) {
    try {
      await run(seed);
    } catch (error) {
      throw new Error(`SEED=${seed}: ${error instanceof Error ? error.message : String(error)}`);
    }
    jest.clearAllTimers();
  }
}, 60_000);
