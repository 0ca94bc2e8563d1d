/*
 * Plays through the chat stream's reconnects, token renewal and event delivery without a network
 * or a real clock. The event source is replaced by one that records each connection, and a test
 * acts as the server by calling that connection's reports. signIn starts a stream on these fakes
 * and returns its handles; delayOfNext moves the fake clock until another connection appears. The
 * recorded connections and phase listeners are shared, so they are emptied before each test.
 */
import { createChatStream, streamBackoffMs, type ChatStreamEvent } from "./chat-stream";

import type { AppPhase } from "@/platform/app-state";
import type { EventSourceReports } from "@/platform/event-source";
import type { RefreshResult } from "@/shell/session/token-authority";

type Connection = { url: string; authorization?: string; reports: EventSourceReports; closed: boolean };
/**
 * The mock prefix lets the hoisted jest.mock factory refer to this array, which is touched only
 * when a stream opens.
 */
const mockConnections: Connection[] = [];
jest.mock("@/platform/event-source", () => ({
  openEventSource(
    url: string,
    request: { headers: { Authorization?: string } },
    reports: EventSourceReports,
  ) {
    const connection = { url, authorization: request.headers.Authorization, reports, closed: false };
    mockConnections.push(connection);
    return { close: () => void (connection.closed = true) };
  },
}));

const mockApp = { phase: "active" as AppPhase, listeners: new Set<(phase: AppPhase) => void>() };
jest.mock("@/platform/app-state", () => ({
  currentAppPhase: () => mockApp.phase,
  onAppPhaseChange(listener: (phase: AppPhase) => void) {
    mockApp.listeners.add(listener);
    return () => mockApp.listeners.delete(listener);
  },
}));

function become(phase: AppPhase) {
  mockApp.phase = phase;
  for (const listener of mockApp.listeners) listener(phase);
}

beforeEach(() => {
  jest.useFakeTimers();
  mockConnections.length = 0;
  mockApp.phase = "active";
  // Not every test stops its stream; one left over would otherwise hear the next test's phase
  // changes and open connections in it.
  mockApp.listeners.clear();
});

function signIn() {
  const session = { token: "one" as string | null, refresh: (_: RefreshResult) => undefined as void };
  const stream = createChatStream();
  const events: ChatStreamEvent[] = [];
  const resync = jest.fn();
  stream.subscribe((event) => events.push(event));
  stream.onResync(resync);
  const stop = stream.start({
    apiOrigin: "https://api.test",
    cookieSession: false,
    getAccessToken: () => session.token,
    // Stays pending until the test settles it through finishRefresh, so that things can happen
    // while the refresh is under way.
    refreshAccessToken: () => new Promise((resolve) => (session.refresh = resolve)),
  });
  const last = () => {
    const connection = mockConnections.at(-1);
    if (!connection) throw new Error("nothing was opened");
    return connection;
  };
  const finishRefresh = async (result: RefreshResult) => {
    session.refresh(result);
    // Moving by zero keeps the clock still but lets the promise callbacks behind the refresh run.
    await jest.advanceTimersByTimeAsync(0);
  };
  return { session, stream, events, resync, stop, last, finishRefresh };
}

/** How long the engine waits before the next connection; null when none comes. */
function delayOfNext(): number | null {
  const before = mockConnections.length;
  // Looks before each step of 500 ms, so a wait of 1000 is found on the third look and one between
  // steps is rounded up. The span goes past the longest backoff, 15 seconds.
  for (let waited = 0; waited <= 20_000; waited += 500) {
    if (mockConnections.length > before) return waited;
    jest.advanceTimersByTime(500);
  }
  return null;
}

test("the first opening is no resync, a later one is", () => {
  const { stream, resync, last } = signIn();
  const firstOpen = jest.fn();
  stream.onFirstOpen(firstOpen);
  expect(last()).toMatchObject({ url: "https://api.test/chat/stream", authorization: "Bearer one" });
  last().reports.onOpen();
  expect(resync).not.toHaveBeenCalled();
  expect(firstOpen).toHaveBeenCalledTimes(1);
  jest.advanceTimersByTime(600_000);
  expect(mockConnections.map(({ closed }) => closed)).toEqual([true, false]);
  last().reports.onOpen();
  expect(resync).toHaveBeenCalledTimes(1);
  expect(firstOpen).toHaveBeenCalledTimes(1);
});

test("a stream that the server ends in good order is opened again after a second", () => {
  const { resync, last } = signIn();
  last().reports.onOpen();
  last().reports.onEnd();
  expect(delayOfNext()).toBe(1000);
  last().reports.onOpen();
  expect(resync).toHaveBeenCalledTimes(1);
});

test("failures in a row wait longer and longer, an opening starts anew", () => {
  const { last } = signIn();
  const delays = Array.from({ length: 6 }, () => {
    last().reports.onError(null);
    return delayOfNext();
  });
  // The wait doubles from one second; the fifth, which would be 16,000, is held to 15,000.
  expect(delays).toEqual([1000, 2000, 4000, 8000, 15_000, 15_000]);
  last().reports.onOpen();
  last().reports.onError(503);
  expect(delayOfNext()).toBe(1000);
  // An odd count still gives a usable wait: -1 the first step, 1.9 the second, infinity the cap.
  expect([-1, 1.9, Number.POSITIVE_INFINITY].map(streamBackoffMs)).toEqual([1000, 2000, 15_000]);
});

test("nothing connects in the background; the return reloads at once and when the stream is open", () => {
  const { resync, last } = signIn();
  last().reports.onOpen();
  last().reports.onError(null);
  become("background");
  expect(delayOfNext()).toBeNull();
  become("active");
  expect(mockConnections).toHaveLength(2);
  // Counted before the new connection has opened: this is the reload at once, and the opening
  // below adds the second.
  expect(resync).toHaveBeenCalledTimes(1);
  last().reports.onOpen();
  expect(resync).toHaveBeenCalledTimes(2);
  become("active");
  // A repeated active replaces even a connection that is open.
  expect(mockConnections.map(({ closed }) => closed)).toEqual([true, true, false]);
});

test("held open, the stream lives on in the background until the last holder lets go", () => {
  const { stream, last } = signIn();
  last().reports.onOpen();
  const letGo = stream.keepOpen();
  const letGoToo = stream.keepOpen();
  become("background");
  expect(last().closed).toBe(false);
  last().reports.onError(null);
  expect(delayOfNext()).toBe(1000);
  last().reports.onOpen();
  letGo();
  // Letting go twice counts once; otherwise this call would use up the second holder's claim.
  letGo();
  expect(last().closed).toBe(false);
  letGoToo();
  expect(last().closed).toBe(true);
  expect(jest.getTimerCount()).toBe(0);
  expect(delayOfNext()).toBeNull();

  const opened = mockConnections.length;
  // The app is still in the background, so the hold alone opens the connection, and a second hold
  // shares it.
  stream.keepOpen();
  expect(mockConnections).toHaveLength(opened + 1);
  stream.keepOpen();
  expect(mockConnections).toHaveLength(opened + 1);
});

test("a refused token is renewed and the new one sent", async () => {
  const { session, last, finishRefresh } = signIn();
  last().reports.onError(401);
  expect(delayOfNext()).toBeNull();
  // Changed before the refresh resolves, as the token authority sets the new pair before it
  // answers.
  session.token = "two";
  await finishRefresh({ kind: "refreshed", accessToken: "two" });
  expect(delayOfNext()).toBe(1000);
  expect(last().authorization).toBe("Bearer two");
});

test("a refused refresh leaves the stream closed", async () => {
  const { last, finishRefresh } = signIn();
  last().reports.onError(401);
  await finishRefresh({ kind: "rejected" });
  expect(last().closed).toBe(true);
  expect(jest.getTimerCount()).toBe(0);
});

test.each([
  ["the app went to the background", () => become("background")],
  ["the member signed out", null],
])("a refresh that ends after %s opens nothing", async (_, leave) => {
  const { last, finishRefresh, stop } = signIn();
  last().reports.onError(401);
  (leave ?? stop)();
  await finishRefresh({ kind: "refreshed", accessToken: "two" });
  expect(delayOfNext()).toBeNull();
  expect(jest.getTimerCount()).toBe(0);
});

test("signing out closes the stream; the listeners hear the next one", () => {
  const { stream, stop, last, events } = signIn();
  last().reports.onOpen();
  stop();
  expect(last().closed).toBe(true);
  become("active");
  expect(mockConnections).toHaveLength(1);
  stream.start({
    apiOrigin: "https://api.test",
    cookieSession: false,
    getAccessToken: () => "next",
    refreshAccessToken: async () => ({ kind: "unavailable" }),
  });
  last().reports.onEvent("chat", '{"type":"typing"}');
  // The listener was added before the first start and not again, so subscriptions outlive a stop.
  expect(events).toEqual([{ type: "typing" }]);
});

test("only whole chat events are delivered, to every listener, whatever another one does", () => {
  const warn = jest.spyOn(console, "warn").mockImplementation();
  const { stream, last } = signIn();
  const heard = jest.fn();
  const removed = jest.fn();
  // Added first, so heard gets its event only if this throw doesn't end the delivery to the
  // others.
  stream.subscribe(() => {
    throw new Error("broken");
  });
  stream.subscribe(heard);
  stream.subscribe(heard);
  stream.subscribe(removed)();
  const { onEvent } = last().reports;
  // Empty or broken JSON, values that are no plain object and a type that is no string are all
  // dropped.
  for (const data of ["", "{", "null", "[]", '{"type":1}']) onEvent("chat", data);
  onEvent("message", '{"type":"typing"}');
  expect(heard).not.toHaveBeenCalled();
  onEvent("chat", '{"type":"call.ringing"}');
  expect(heard).toHaveBeenCalledTimes(1);
  expect(removed).not.toHaveBeenCalled();
  warn.mockRestore();
});
