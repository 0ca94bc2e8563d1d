/*
 * Checks what createSupportLoad shows when loads fail or an action overtakes them. openList keeps
 * each fetch open in `answers`, so a test decides when and how it ends and then reads the state
 * from get().
 */
import { createSupportLoad } from "./support-load";

function openList() {
  const answers: { succeed: (list: string) => void; fail: () => void }[] = [];
  const list = createSupportLoad(
    "test",
    () =>
      new Promise<string>((succeed, reject) =>
        answers.push({ succeed, fail: () => reject(new TypeError("Network request failed")) }),
      ),
  );
  // A timer fires after the waiting promise callbacks, so the state has taken in the answer by
  // then.
  const settle = () => new Promise((done) => setTimeout(done));
  return { list, answers, settle };
}

beforeEach(() => jest.spyOn(console, "warn").mockImplementation());

test("a load that began before an action brings nothing old back", async () => {
  const { list, answers, settle } = openList();
  list.load();
  // The load is number 1 and take raises the count to 2, so the late "without" no longer matches
  // and is dropped.
  list.take("with the reply");
  answers[0]?.succeed("without");
  await settle();
  expect(list.get()).toEqual({ data: "with the reply", error: null, running: null });
});

test("a load that fails leaves what is shown, and the next one clears the error", async () => {
  const { list, answers, settle } = openList();
  list.load();
  answers[0]?.succeed("first");
  await settle();
  list.refresh();
  expect(list.get()).toEqual({ data: "first", error: null, running: "refresh" });
  answers[1]?.fail();
  await settle();
  expect(list.get()).toMatchObject({ data: "first", error: { retryable: true }, running: null });
  // Starting a load changes only `running`; the error stays until data arrives.
  list.load();
  expect(list.get()).toMatchObject({ error: { retryable: true }, running: "load" });
  answers[2]?.succeed("second");
  await settle();
  expect(list.get()).toEqual({ data: "second", error: null, running: null });
});
