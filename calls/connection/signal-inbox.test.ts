/*
 * Plays out catch-ups against a fake server under fake timers. A fetch stays open until the test
 * answers it, so signals of the stream can be slipped in meanwhile; the order of the calls is the
 * scenario.
 */
import { createPauses } from "../engine/pauses";
import { createSignalInbox } from "./signal-inbox";

type Signal = { seq?: number; text: string };
const numbered = (...numbers: number[]): Signal[] => numbers.map((seq) => ({ seq, text: `№ ${seq}` }));

function openInbox({ lastSeq = 0, isBehind = false } = {}) {
  const taken: string[] = [];
  const asked: number[] = [];
  const answers: ((signals: Signal[] | null) => void)[] = [];
  const pauses = createPauses();
  const inbox = createSignalInbox<Signal>({
    lastSeq,
    isBehind,
    pauses,
    deliver: ({ text }) => taken.push(text),
    fetchAfter(seq) {
      asked.push(seq);
      return new Promise((resolve, reject) =>
        answers.push((signals) => (signals ? resolve(signals) : reject(new Error("offline")))),
      );
    },
  });
  // Settles the oldest open fetch, and null makes it fail. The 500 ms equal the first retry wait,
  // so after a first failure the next fetch is open on return.
  const answer = async (signals: Signal[] | null) => {
    answers.shift()?.(signals);
    await jest.advanceTimersByTimeAsync(500);
  };
  return { inbox, taken, asked, answer, pauses };
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => expect(jest.getTimerCount()).toBe(0));

test("what the stream brings during a catch-up waits for what was missed, also when that fails at first", async () => {
  const { inbox, taken, asked, answer } = openInbox();
  numbered(1, 2).forEach(inbox.receive);
  void inbox.catchUp();
  // Taken at once, 5 would raise the last number, and the fetched 3 and 4 would be refused. Held,
  // it comes after the fetched 5 and is dropped as a repeat.
  numbered(5, 6).forEach(inbox.receive);
  await answer(null);
  expect(taken).toEqual(["№ 1", "№ 2"]);
  await answer(numbered(3, 4, 5));
  expect(taken).toEqual(["№ 1", "№ 2", "№ 3", "№ 4", "№ 5", "№ 6"]);
  numbered(6, 7).forEach(inbox.receive);
  expect([taken.at(-1), asked]).toEqual(["№ 7", [2, 2]]);
});

test("a catch-up asked for while one runs brings what has come since", async () => {
  const { inbox, taken, asked, answer } = openInbox();
  void inbox.catchUp();
  void inbox.catchUp();
  // The second request causes another fetch, now after 1. It brings 3 as well, so the held 3 is
  // not delivered again.
  numbered(3).forEach(inbox.receive);
  await answer(numbered(1));
  expect(taken).toEqual(["№ 1"]);
  await answer(numbered(2, 3));
  expect([taken, asked]).toEqual([
    ["№ 1", "№ 2", "№ 3"],
    [0, 1],
  ]);
});

test("one that is behind hands nothing on before its first catch-up, and nothing of before ever", async () => {
  const { inbox, taken, answer } = openInbox({ lastSeq: 4, isBehind: true });
  [...numbered(4, 6), { text: "without a number" }].forEach(inbox.receive);
  expect(taken).toEqual([]);
  void inbox.catchUp();
  await answer(numbered(5));
  expect(taken).toEqual(["№ 5", "№ 6", "without a number"]);
});

test("a server that doesn't answer is asked again, but not after the end", async () => {
  const { inbox, taken, asked, answer, pauses } = openInbox();
  void inbox.catchUp();
  // 6000 ms until the fetch is given up plus the first wait of 500 ms: the second fetch has just
  // begun.
  await jest.advanceTimersByTimeAsync(6500);
  expect(asked).toHaveLength(2);
  pauses.end();
  await answer(numbered(1));
  await answer(numbered(1));
  expect([taken, asked.length]).toEqual([[], 2]);
});
