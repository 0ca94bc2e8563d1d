/*
 * Drives the store of sign-in changes through overlapping, failing and slow requests. Each test
 * starts a change, settles its request by hand and moves the fake clock, then compares what the
 * store holds at that moment.
 */
import { createIdentityChanges } from "./identities-changes";

import { ApiError } from "@/shell/api/api-client";

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

function setUp() {
  const answers = new Map<string, { resolve: () => void; reject: (error: unknown) => void }>();
  const unlink = jest.fn(
    (provider: string) =>
      new Promise<void>((resolve, reject) => {
        // The change calls this before its first await, so the entry is there as soon as
        // `changes.unlink` returns.
        answers.set(provider, { resolve, reject });
      }),
  );
  const reload = jest.fn(async () => undefined);
  const notice = { kind: "success", text: "Google привязан к аккаунту." } as const;
  const changes = createIdentityChanges({
    identities: { unlink, linkTelegram: async () => undefined },
    reload,
    notice,
  });
  // Pending becomes a list in the order the changes began, to be compared with plain arrays.
  const state = () => ({ ...changes.get(), pending: [...changes.get().pending] });
  return { answers, unlink, reload, notice, changes, state };
}

test("two ways to sign in change at once, each busy until its own end", async () => {
  const { answers, unlink, reload, notice, changes, state } = setUp();
  void changes.unlink("google");
  // Dropped: the first call has already put google among the pending ones, so three calls make two
  // requests.
  void changes.unlink("google");
  void changes.unlink("yandex");
  expect(unlink).toHaveBeenCalledTimes(2);

  answers.get("yandex")?.reject(new ApiError(409, "Это последний способ входа", null));
  await jest.advanceTimersByTimeAsync(1000);
  const failure = { provider: "yandex", linked: false, message: "Это последний способ входа" };
  // Yandex failed, so the notice stays; only a success replaces it.
  expect(state()).toEqual({ pending: ["google"], failure, notice });
  // The answer alone may have been lost.
  expect(reload).toHaveBeenCalledTimes(1);

  answers.get("google")?.resolve();
  await jest.advanceTimersByTimeAsync(0);
  // The failure is still yandex's, since only the start of another change or a new failure touches
  // it.
  expect(state()).toEqual({ pending: [], failure, notice: null });
  expect(reload).toHaveBeenCalledTimes(2);
});

test("a failure is told once the list has shown that it is one", async () => {
  const { answers, reload, changes, state } = setUp();
  // Slower than the request: at two seconds the list is still loading, so google stays busy and
  // nothing is told.
  reload.mockImplementation(() => new Promise((resolve) => setTimeout(resolve, 3000)));
  const told = changes.unlink("google");
  const error = new ApiError(409, "Портал занят", null);
  answers.get("google")?.reject(error);
  await jest.advanceTimersByTimeAsync(2000);
  expect(state()).toMatchObject({ pending: ["google"], failure: null });
  await jest.advanceTimersByTimeAsync(1000);
  expect(state()).toMatchObject({ pending: [], failure: { message: "Портал занят" } });
  // The promise resolves with the very error and doesn't reject, so callers must look at the
  // value.
  expect(await told).toBe(error);
});

test("a linked Telegram is announced", async () => {
  const { changes, state } = setUp();
  changes.linkTelegram("launch");
  await jest.advanceTimersByTimeAsync(1000);
  expect(state().notice).toEqual({ kind: "success", text: "Telegram привязан к аккаунту." });
});
