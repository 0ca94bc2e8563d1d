/*
 * Drives the playback hook with fake timers and a faked API, and checks which status shows, how
 * its time runs and what the server and the screen are told. `play` writes views, changes and the
 * closing into one `calls` list, so the tests compare their order as well as their number. A test
 * acts through `run` and `pass`, which let React and pending promises settle before anything is
 * expected.
 */
import { act, renderHook } from "@testing-library/react-native";

import { authorOf, CLIP, fakeStatusApi, PHOTO, statusOf } from "./fake-statuses";
import type { StatusAuthor } from "./statuses-api";
import { useStatusPlayback } from "./use-status-playback";

import { ApiError } from "@/shell/api/api-client";

/**
 * The factory wraps it in a function because Jest lifts `jest.mock` above this line: the variable
 * is read only when an alert is shown, by which time it is set.
 */
const mockAlert = jest.fn();
jest.mock("@/shell/alert", () => ({ showAlert: (request: unknown) => mockAlert(request) }));

const [first, second] = [statusOf("1"), statusOf("2")];

function play(authors: readonly StatusAuthor[], initial: { held?: boolean; waitsForMember?: boolean } = {}) {
  const calls: string[] = [];
  const statusApi = fakeStatusApi();
  statusApi.view.mockImplementation(async (id) => void calls.push(`view ${id}`));
  // The props given to `rerender` replace the former ones, and whatever they leave out falls back
  // to false. `authors` stays the same array, so a rerender doesn't begin the status anew.
  const { result, rerender, unmount } = renderHook(
    (now: { held?: boolean; waitsForMember?: boolean }) =>
      useStatusPlayback({
        authors,
        startAuthor: 0,
        viewerId: "я",
        statusApi,
        held: false,
        waitsForMember: false,
        onClose: () => calls.push("close"),
        onChanged: () => calls.push("changed"),
        ...now,
      }),
    { initialProps: initial },
  );
  return {
    calls,
    statusApi,
    // Read afresh at each call: a result kept from an earlier render would step from an old
    // position.
    now: () => result.current,
    rerender,
    unmount,
    shown: () => result.current.status?.id,
    pass: (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms)),
    run: (action: () => void) => act(async () => action()),
  };
}

beforeEach(() => {
  jest.useFakeTimers();
  mockAlert.mockClear();
});
afterEach(() => jest.useRealTimers());

test("a text goes on by itself, and holding it stops its time", async () => {
  const { shown, pass, rerender, now, calls } = play([authorOf("анна", first, second)]);
  await pass(2200);
  rerender({ held: true });
  await pass(60_000);
  // 2200 of 5000 ms make 0.44, and the minute of holding adds nothing. Another 2700 ms reach 4900,
  // still short of the end; the next 200 ms pass it.
  expect(now().progress.get()).toBeCloseTo(0.44);
  rerender({ held: false });
  await pass(2700);
  expect(shown()).toBe("1");
  await pass(200);
  expect(shown()).toBe("2");
  await pass(5000);
  expect(calls).toEqual(["view 1", "view 2", "changed", "close"]);
});

test("a photo has its time from when it shows", async () => {
  const { shown, pass, run, now } = play([authorOf("анна", statusOf("1", { media: PHOTO }), second)]);
  await pass(60_000);
  expect(shown()).toBe("1");
  // Until this call the picture counts as not there and no timer runs, so the minute before it
  // costs the photo nothing.
  await run(() => now().showed());
  await pass(5000);
  expect(shown()).toBe("2");
});

test("with a screen reader nothing goes on by itself, and a view is told all the same", async () => {
  const clip = statusOf("2", { media: CLIP });
  const { shown, pass, run, now, calls } = play([authorOf("анна", first, clip)], { waitsForMember: true });
  await pass(60_000);
  expect(shown()).toBe("1");
  await run(() => now().step(1));
  // The end of a clip would otherwise step on, and here that would close the viewer, as the clip
  // is the last status.
  await run(() => now().clipEnded());
  expect(shown()).toBe("2");
  expect(calls).toEqual(["view 1", "view 2"]);
});

test("a step back at the very first begins it anew, and reports nothing twice", async () => {
  const { shown, pass, run, now, calls } = play([authorOf("анна", first, second)]);
  await pass(4000);
  // There is nothing before the first status, so it stays and its progress goes back to 0. In all
  // 8000 ms pass, more than the 5000 of a text, yet the second run has only had 4000.
  await run(() => now().step(-1));
  await pass(4000);
  expect(shown()).toBe("1");
  await run(() => now().step(1));
  await run(() => now().step(-1));
  expect(calls).toEqual(["view 1", "view 2"]);
});

test("whoever saw only their own statuses changed nothing", async () => {
  const { run, now, calls } = play([authorOf("я", first)]);
  // One's own status isn't reported as viewed, so there is no "changed" before "close". The second
  // call finds the session over and does nothing.
  await run(() => now().close());
  await run(() => now().close());
  expect(calls).toEqual(["close"]);
});

test("a view that arrives after the viewer has closed has the rings loaded once more", async () => {
  const { run, now, calls, statusApi } = play([authorOf("анна", first, second)]);
  let arrive = () => undefined as void;
  // Replaces the recording fake after the first view was told. The view of the second status
  // therefore hangs until `arrive`, and leaves no entry in `calls`.
  statusApi.view.mockReturnValue(new Promise((resolve) => (arrive = resolve)));
  await run(() => now().step(1));
  await run(() => now().close());
  expect(calls).toEqual(["view 1", "changed", "close"]);
  await run(arrive);
  expect(calls.at(-1)).toBe("changed");
});

describe("a deletion", () => {
  const settled = jest.fn();

  test("closes the viewer, and its failure shows there", async () => {
    const { run, now, calls, statusApi, pass } = play([authorOf("я", first, second)]);
    statusApi.remove.mockRejectedValueOnce(new ApiError(403, "Не сегодня", null));
    await run(() => now().remove(first, settled));
    expect(now().error).toBe("Не сегодня");
    await pass(400);
    // Its day is over, which shows only once it is asked for again.
    statusApi.remove.mockRejectedValueOnce(new TypeError("Network request failed"));
    // The lost connection makes the hook send the deletion again. The 404 to that second request
    // counts as deleted, so the viewer closes instead of showing an error.
    statusApi.remove.mockRejectedValueOnce(new ApiError(404, "Статуса больше нет", null));
    await run(() => now().remove(first, settled));
    expect(calls).toEqual(["changed", "close"]);
  });

  // Each row gives the error, the expected calls and the number of alerts. Closing comes first and
  // without "changed", as nothing has changed by then. A late success only has the statuses loaded
  // again; a late failure needs an alert, since the viewer that would show it is gone.
  test.each([
    ["succeeds", undefined, ["close", "changed"], 0],
    ["fails", new Error("Не сегодня"), ["close"], 1],
  ])(
    "that %s after the viewer has closed touches no other viewer",
    async (_case, error, expected, alerts) => {
      const { run, now, calls, statusApi, unmount } = play([authorOf("я", first)]);
      let settle = () => undefined as void;
      statusApi.remove.mockReturnValue(
        new Promise((resolve, reject) => (settle = () => (error ? reject(error) : resolve()))),
      );
      await run(() => now().remove(first, settled));
      await run(() => now().close());
      unmount();
      await run(settle);
      expect(calls).toEqual(expected);
      expect(mockAlert).toHaveBeenCalledTimes(alerts);
    },
  );
});
