import { createFakeStream } from "./fake-stream";
import { createLiveState, type Change, type LiveState } from "./live-state";

import type { AppPhase } from "@/platform/app-state";
import type { DeviceNetworkState } from "@/platform/network-state";
import { ApiError } from "@/shell/api/api-client";

jest.mock("@/platform/app-state");
const { changeAppPhase } = jest.requireMock<{ changeAppPhase: (phase: AppPhase) => void }>(
  "@/platform/app-state",
);
let mockTell: (state: DeviceNetworkState) => void;
jest.mock("@/platform/network-state", () => ({
  readNetworkState: async () => ({ isConnected: true }),
  onNetworkStateChange: (listener: typeof mockTell) => {
    mockTell = listener;
  },
}));

type Note = { id: string; text: string };
type Answer = { give: (...notes: string[]) => Promise<void>; fail: (error?: Error) => Promise<void> };

/** "a:1" is the note "a" with the text "1". */
const noteOf = (text: string): Note => ({ id: text.slice(0, 1), text: text.slice(2) });

function put(note: Note): Change<readonly Note[]> {
  return (notes) =>
    notes.some(({ id }) => id === note.id)
      ? notes.map((held) => (held.id === note.id ? note : held))
      : [...notes, note];
}

let notes: LiveState<readonly Note[]>;
let stop: () => void;
let waiting: Answer[];
const stream = createFakeStream();
const { resync } = stream;
const happen = (text: string) => stream.emit({ type: "put", text });
const shown = () =>
  notes
    .get()
    ?.map(({ id, text }) => `${id}:${text}`)
    .join(" ");

/** The oldest request that still waits. */
function next(): Answer {
  const [first] = waiting.splice(0, 1);
  if (!first) throw new Error("Nothing was asked for");
  return first;
}

function ask(): Promise<readonly Note[]> {
  return new Promise((resolve, reject) => {
    const settle = () => jest.advanceTimersByTimeAsync(0);
    waiting.push({
      give: (...texts) => (resolve(texts.map(noteOf)), settle()),
      fail: (error = new TypeError("Network request failed")) => (reject(error), settle()),
    });
  });
}

const write = (text: string, preview?: string) =>
  notes.act({
    request: ask,
    answer: ([reply]) => put(reply ?? noteOf(text)),
    ...(preview && { preview: put(noteOf(preview)) }),
  });

beforeEach(() => {
  jest.useFakeTimers();
  waiting = [];
  notes = createLiveState({
    stream: stream.handle,
    fetch: ask,
    receive: ({ type, text }) => (type === "put" ? put(noteOf(String(text))) : null),
    errorText: (error) => (error instanceof Error ? error.message : ""),
  });
  stop = notes.follow();
});

afterEach(() => {
  stop();
  expect(jest.getTimerCount()).toBe(0);
  jest.useRealTimers();
});

test("what happens while a load runs is played again over its answer, the first one's too", async () => {
  void notes.load();
  happen("b:2");
  expect(notes.get()).toBeNull();
  await next().give("a:1", "b:1");
  expect(shown()).toBe("a:1 b:2");
});

test("an answer that a later one has overtaken changes nothing, and one whose successor fails still counts", async () => {
  void notes.load();
  resync();
  const [first, second] = [next(), next()];
  await second.give("a:2");
  await first.give("a:1");
  expect(shown()).toBe("a:2");

  resync();
  resync();
  const [third, fourth] = [next(), next()];
  await fourth.fail();
  await third.give("a:3");
  expect(shown()).toBe("a:3");
  await jest.advanceTimersByTimeAsync(2000);
  await next().give("a:4");
  expect(shown()).toBe("a:4");
});

test("a failed load is told and tried again after growing pauses, until the state is no longer followed", async () => {
  void notes.load();
  for (const pause of [2000, 4000, 8000, 16_000, 32_000, 60_000, 60_000]) {
    await next().fail();
    expect(notes.failure.get()).toEqual({ message: "Network request failed", retrying: false });
    await jest.advanceTimersByTimeAsync(pause - 1);
    expect(waiting).toHaveLength(0);
    await jest.advanceTimersByTimeAsync(1);
    expect(notes.failure.get()?.retrying).toBe(true);
  }
  await next().give("a:1");
  expect(notes.failure.get()).toBeNull();

  resync();
  await next().fail();
  await jest.advanceTimersByTimeAsync(2000);
  const late = next();
  stop();
  await late.fail();
  await jest.advanceTimersByTimeAsync(60_000);
  expect(waiting).toHaveLength(0);
});

test("what the server refuses is not asked for again by itself", async () => {
  void notes.load();
  await next().fail(new ApiError(403, "Вы не участвуете в этой беседе", undefined));
  expect(notes.failure.get()?.message).toBe("Вы не участвуете в этой беседе");
  await jest.advanceTimersByTimeAsync(60_000);
  expect(waiting).toHaveLength(0);
});

test("a failed load is tried again at once when the device comes online, and not in the background", async () => {
  mockTell({ isConnected: false });
  void notes.load();
  await next().fail();
  mockTell({ isConnected: true });
  expect(waiting).toHaveLength(1);
  await next().fail();
  changeAppPhase("background");
  await jest.advanceTimersByTimeAsync(60_000);
  expect(waiting).toHaveLength(0);
  changeAppPhase("active");
});

test("the stream's first opening loads anew what was loaded; a first answer on its way comes first", async () => {
  stream.open();
  expect(waiting).toHaveLength(0);
  void notes.load();
  stream.open();
  expect(waiting).toHaveLength(1);
  await next().give("a:1");
  expect(shown()).toBe("a:1");
  await next().give("a:1", "b:1");
  expect(shown()).toBe("a:1 b:1");
  stream.open();
  expect(waiting).toHaveLength(1);
});

test("the answer to the member's own doing does not undo what came after the request", async () => {
  void notes.load();
  await next().give("a:1", "b:1");
  void write("a:mine");
  happen("a:later");
  await next().give("a:mine");
  expect(shown()).toBe("a:later b:1");

  void write("b:mine");
  resync();
  const [answer, load] = [next(), next()];
  await answer.give("b:mine");
  await load.give("a:later", "b:1");
  expect(shown()).toBe("a:later b:mine");
});

test("an answer is played again neither over what came after it nor over and over", async () => {
  void notes.load();
  await next().give("a:1", "b:1");
  void write("a:mine");
  happen("a:2");
  happen("a:3");
  void write("b:mine");
  await next().give("a:mine");
  await next().give("b:mine");
  expect(shown()).toBe("a:3 b:mine");

  let played = 0;
  for (let count = 0; count < 30; count++) {
    void notes.act({ request: ask, answer: () => (state) => ((played += 1), state) });
  }
  while (waiting.length > 0) await next().give();
  expect(played).toBeLessThanOrEqual(30 * 30);
});

test("whether an answer is older than what was loaded meanwhile, the server is asked", async () => {
  void notes.load();
  await next().give("a:1");
  void write("a:2");
  resync();
  const [answer, load] = [next(), next()];
  await load.give("a:3");
  await answer.give("a:2");
  await next().give("a:3");
  expect(shown()).toBe("a:3");
});

test("a preview shows over whatever happens, and goes with its request alone", async () => {
  void notes.load();
  await next().give("a:1");
  const refused = write("a:2", "a:2");
  void write("b:1", "b:…");
  expect(shown()).toBe("a:2 b:…");
  resync();
  const [first, second, load] = [next(), next(), next()];
  await load.give("a:1", "c:1");
  expect(shown()).toBe("a:2 c:1 b:…");
  void first.fail();
  await expect(refused).rejects.toThrow("Network request failed");
  expect(shown()).toBe("a:1 c:1 b:…");
  await second.give("b:1");
  expect(shown()).toBe("a:1 c:1 b:1");
  await next().give("a:1", "c:1", "b:1");
});

test("what a load brings unchanged stays the same, wherever it stands", async () => {
  void notes.load();
  await next().give("a:1", "b:1");
  const before = notes.get();
  const [a, b] = before ?? [];
  resync();
  await next().give("a:1", "b:1");
  expect(notes.get()).toBe(before);
  resync();
  await next().give("c:1", "b:1", "a:2");
  expect(notes.get()?.[1]).toBe(b);
  expect(notes.get()?.[2]).not.toBe(a);
});
