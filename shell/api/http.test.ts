/*
 * Drives sendHttp with a fake XMLHttpRequest and fake timers, so that silence, progress, failure
 * and abort happen when a test says so. The helper send starts a request and returns its outcome
 * as one string together with the fake behind it, on which the test then fires events.
 */
import { sendHttp } from "./http";

/** A request whose line the test works by hand. */
class FakeXhr extends EventTarget {
  static last: FakeXhr;
  upload = new EventTarget();
  status = 200;
  responseText = "готово";
  open = jest.fn();
  setRequestHeader = jest.fn();
  send = jest.fn();
  abort = jest.fn();
  constructor() {
    super();
    FakeXhr.last = this;
  }
}

const original = global.XMLHttpRequest;
// The timers have to be fake before a request starts, since sendHttp sets its silence timer at
// once.
beforeEach(() => {
  jest.useFakeTimers();
  Object.assign(global, { XMLHttpRequest: FakeXhr });
});
afterEach(() => {
  jest.useRealTimers();
  global.XMLHttpRequest = original;
});

function send(body?: FormData | string, signal?: AbortSignal) {
  // Success and failure both become text, so a rejection is handled from the start and can be
  // awaited later.
  const outcome = sendHttp("https://api.test", {
    method: "POST",
    headers: {},
    body,
    signal,
    credentials: "omit",
  }).then(
    async (reply) => `${reply.status} ${await reply.text()}`,
    (error: Error) => `${error.name}: ${error.message}`,
  );
  // The request object is created synchronously inside sendHttp, so the latest fake already
  // belongs to this call.
  return { outcome, line: FakeXhr.last };
}

test("a request without an answer ends after 30 seconds", async () => {
  const { outcome, line } = send();
  jest.advanceTimersByTime(30_000);
  expect(await outcome).toBe("TimeoutError: Request timed out");
  expect(line.abort).toHaveBeenCalled();
});

test.each([
  ["a file", new FormData()],
  ["a picture inside JSON", "A".repeat(100_000)],
])("the upload of %s may take as long as its bytes move", async (_name, body) => {
  const { outcome, line } = send(body);
  // Twenty waits of 29 seconds add up to 580, far beyond any limit, but each progress event starts
  // the timer again. The 60 seconds after them would break the 30 second limit and fit within the
  // 90 of an upload. The string counts as one because it is exactly 100,000 characters long.
  for (let part = 0; part < 20; part++) {
    jest.advanceTimersByTime(29_000);
    line.upload.dispatchEvent(new Event("progress"));
  }
  // The last of them are still on their way when the phone has reported them sent.
  jest.advanceTimersByTime(60_000);
  line.dispatchEvent(new Event("load"));
  expect(await outcome).toBe("200 готово");
  // A finished request must leave no silence timer behind.
  expect(jest.getTimerCount()).toBe(0);
});

test("a lost connection and an abort fail under the names that the error texts know", async () => {
  const lost = send();
  lost.line.dispatchEvent(new Event("error"));
  expect(await lost.outcome).toBe("TypeError: Network request failed");

  const controller = new AbortController();
  const aborted = send(undefined, controller.signal);
  controller.abort();
  expect(await aborted.outcome).toBe("AbortError: Aborted");
  expect(aborted.line.abort).toHaveBeenCalled();
  // A signal aborted beforehand fires no event any more, so sendHttp has to check it before it
  // opens the request.
  expect(await send(undefined, controller.signal).outcome).toBe("AbortError: Aborted");
});
