import { createLoadedRecord, trackChange } from "./loaded-record";

function setUp() {
  const answers: { resolve: (value: string) => void; reject: (error: Error) => void }[] = [];
  const fetch = () => new Promise<string>((resolve, reject) => answers.push({ resolve, reject }));
  return { answers, record: createLoadedRecord(fetch, (error) => `Сбой: ${String(error)}`) };
}

test("only the newest load counts, and a failed one takes nothing away", async () => {
  const { answers, record } = setUp();
  const loads = [record.load(), record.load()];
  answers[1]?.resolve("new");
  answers[0]?.resolve("old");
  await Promise.all(loads);
  expect(record.get()).toEqual({ data: "new", error: null, loading: false });

  const failing = record.load();
  answers[2]?.reject(new Error("x"));
  await failing;
  expect(record.get()).toEqual({ data: "new", error: "Сбой: Error: x", loading: false });

  const mending = record.load();
  expect(record.get()).toEqual({ data: "new", error: "Сбой: Error: x", loading: true });
  answers[3]?.resolve("newest");
  await mending;
  expect(record.get()).toEqual({ data: "newest", error: null, loading: false });
});

test("a load that was on its way undoes nothing that an action has answered", async () => {
  const { answers, record } = setUp();
  const load = record.load();
  record.take("changed");
  answers[0]?.resolve("before");
  await load;
  expect(record.get()).toEqual({ data: "changed", error: null, loading: false });
});

test("a change that a closed screen has sent shows on the next one, however late it ends", async () => {
  let end = () => {};
  void trackChange(new Promise<void>((resolve) => (end = resolve)));
  const { answers, record } = setUp();
  const load = record.load();
  answers[0]?.resolve("before");
  await load;
  expect(record.get().data).toBe("before");

  end();
  await new Promise(setImmediate);
  answers[1]?.resolve("after");
  await new Promise(setImmediate);
  expect(record.get()).toEqual({ data: "after", error: null, loading: false });
});
