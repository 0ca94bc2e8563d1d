import { OPENING_LIMIT_MS, openEventSource, SILENCE_LIMIT_MS } from "./event-source";

type Init = { headers: Record<string, string>; credentials: string; signal: AbortSignal };
const mockFetch = jest.fn<Promise<unknown>, [string, Init]>();
jest.mock("expo/fetch", () => ({ fetch: (url: string, init: Init) => mockFetch(url, init) }));

function answer(status: number, contentType: string) {
  let stream: ReadableStreamDefaultController<Uint8Array> | undefined;
  const body = new ReadableStream<Uint8Array>({ start: (controller) => void (stream = controller) });
  mockFetch.mockImplementation(async (_, { signal }) => {
    signal.addEventListener("abort", () => stream?.error(new Error("aborted")));
    return { ok: status < 300, status, headers: new Map([["content-type", contentType]]), body };
  });
  return {
    send: (bytes: Uint8Array) => stream?.enqueue(bytes),
    end: () => stream?.close(),
    fail: () => stream?.error(new Error("connection reset")),
  };
}

function open() {
  const reported: unknown[] = [];
  const connection = openEventSource(
    "https://api.test/chat/stream",
    { headers: { Authorization: "Bearer one" }, cookies: false },
    {
      onOpen: () => reported.push("open"),
      onEvent: (name, data) => reported.push([name, data]),
      onError: (status) => reported.push({ status }),
      onEnd: () => reported.push("end"),
    },
  );
  return { connection, reported };
}

const settle = () => new Promise((resolve) => setTimeout(resolve, 5));

test("reports events as they come, a letter cut in two included, and the clean end", async () => {
  const server = answer(200, "text/event-stream; charset=utf-8");
  const { reported } = open();
  await settle();
  const bytes = new TextEncoder().encode('event: chat\ndata: {"type":"Ж"}\n\n: still here\n\ndata: 1\n\n');
  const cut = bytes.indexOf(0xd0) + 1;
  server.send(bytes.subarray(0, cut));
  await settle();
  expect(reported).toEqual(["open"]);
  server.send(bytes.subarray(cut));
  await settle();
  server.end();
  await settle();
  expect(reported).toEqual(["open", ["chat", '{"type":"Ж"}'], ["message", "1"], "end"]);
  expect(mockFetch.mock.lastCall?.[1]).toMatchObject({
    headers: { Authorization: "Bearer one" },
    credentials: "omit",
  });
});

test("a break is an error without a status", async () => {
  const server = answer(200, "text/event-stream");
  const { reported } = open();
  await settle();
  server.fail();
  await settle();
  expect(reported).toEqual(["open", { status: null }]);
});

test.each([
  [401, "application/json"],
  [200, "text/html"],
])("an answer %i of %s is an error and its connection is given up", async (status, contentType) => {
  answer(status, contentType);
  const { reported } = open();
  await settle();
  expect(reported).toEqual([{ status }]);
  expect(mockFetch.mock.lastCall?.[1].signal.aborted).toBe(true);
});

test("closing breaks the connection and reports nothing more", async () => {
  const server = answer(200, "text/event-stream");
  const { connection, reported } = open();
  await settle();
  server.send(new TextEncoder().encode("data: 1\n\n"));
  connection.close();
  await settle();
  expect(reported).toEqual(["open"]);
  expect(mockFetch.mock.lastCall?.[1].signal.aborted).toBe(true);
});

test("a server that never answers counts as an error", () => {
  jest.useFakeTimers();
  mockFetch.mockReturnValue(new Promise(() => undefined));
  const { reported } = open();
  jest.advanceTimersByTime(OPENING_LIMIT_MS);
  expect(reported).toEqual([{ status: null }]);
  jest.useRealTimers();
});

test("signs of life that stop tell of a broken line", async () => {
  jest.useFakeTimers();
  const server = answer(200, "text/event-stream");
  const { reported } = open();
  const hear = (text: string) => {
    server.send(new TextEncoder().encode(text));
    return jest.advanceTimersByTimeAsync(SILENCE_LIMIT_MS - 1);
  };
  await jest.advanceTimersByTimeAsync(0);
  await hear(": hello\n\n");
  await hear("data: 1\n\n");
  await hear(": here\n\n");
  await hear("data: 2\n\n");
  expect(reported).toEqual(["open", ["message", "1"], ["message", "2"]]);
  await jest.advanceTimersByTimeAsync(1);
  expect(reported.at(-1)).toEqual({ status: null });
  jest.useRealTimers();
});
