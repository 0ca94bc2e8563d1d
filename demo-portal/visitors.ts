/*
 * Acts as members of a running portal over HTTP. `visit` signs in one visitor per id, hands them
 * to the callback and closes their streams when it ends, even by an error. A visitor sends
 * requests with the access token from its login, while two open streams fill its `events` and
 * `pushes` in the background.
 */
import { get, type IncomingHttpHeaders, type IncomingMessage, request as sendRequest } from "node:http";

import type { ChatMessage } from "@/chat/records";

import type { RunningPortal } from "./portal";
import type { Push } from "./server/push-hub";
import type { AppTokens } from "./server/tokens";

type Answer<Body> = { status: number; body: Body; headers: IncomingHttpHeaders };
type Event = {
  type: string;
  message?: ChatMessage;
  reactions?: { mine: boolean }[];
  [field: string]: unknown;
};

/** The app's test environment has a fetch of its own, which reaches no server. */
export async function request<Body = { message: string }>(
  { origin }: RunningPortal,
  method: string,
  path: string,
  body?: unknown,
  headers: Record<string, string> = {},
): Promise<Answer<Body>> {
  const reply = await new Promise<IncomingMessage>((done, fail) => {
    // Anything that doesn't start with a slash is taken as a full URL. `agent: false` gives the
    // request a connection of its own instead of a pooled one.
    const sent = sendRequest(
      path.startsWith("/") ? origin + path : path,
      { method, headers, agent: false },
      done,
    );
    sent.on("error", fail);
    // JSON.stringify(undefined) is undefined, so a request without a body sends none.
    sent.end(typeof body === "string" ? body : JSON.stringify(body));
  });
  const chunks: Buffer[] = [];
  for await (const chunk of reply) chunks.push(Buffer.from(chunk));
  const text = Buffer.concat(chunks).toString("utf8");
  const isJson = reply.headers["content-type"]?.startsWith("application/json");
  return { status: reply.statusCode ?? 0, body: isJson ? JSON.parse(text) : text, headers: reply.headers };
}

/** A signed-in member with an open event stream, and a device that takes pushes. */
export class Visitor {
  readonly events: Event[] = [];
  readonly pushes: Push[] = [];
  private readonly streams: IncomingMessage[] = [];

  private constructor(
    private readonly portal: RunningPortal,
    private readonly authorization: string,
  ) {}

  /**
   * The steps run in turn: the login yields the token that the others send, and the device is
   * registered before its push stream opens.
   */
  static async enter(portal: RunningPortal, id: string): Promise<Visitor> {
    const login = { email: `${id}@talinkora.test`, password: "any" };
    const { body } = await request<AppTokens>(portal, "POST", "/auth/app/dev-login", login);
    const visitor = new Visitor(portal, `Bearer ${body.accessToken}`);
    await visitor.listen("/chat/stream", (event: Event) => visitor.events.push(event));
    await visitor.send("POST", "/notifications/devices", { token: `phone-of-${id}` });
    await visitor.listen(`/demo/pushes?token=phone-of-${id}`, (push: Push) => visitor.pushes.push(push));
    return visitor;
  }

  send<Body = { message: string }>(
    method: string,
    path: string,
    body?: unknown,
    headers = {},
  ): Promise<Answer<Body>> {
    return request<Body>(this.portal, method, path, body, { Authorization: this.authorization, ...headers });
  }

  /**
   * Polls every 10 ms for up to 3 seconds. It searches from the first event, so one that came
   * before the call counts, and a repeated call returns the same event again.
   */
  async hear(type: string): Promise<Event> {
    for (const startedAt = Date.now(); Date.now() - startedAt < 3000;) {
      const event = this.events.find((candidate) => candidate.type === type);
      if (event) return event;
      await new Promise((done) => setTimeout(done, 10));
    }
    throw new Error(`Heard no ${type}, only ${this.events.map((event) => event.type).join(", ")}`);
  }

  leave(): void {
    for (const stream of this.streams) stream.destroy();
  }

  private async listen<Data>(path: string, onData: (data: Data) => void): Promise<void> {
    const headers = { Authorization: this.authorization };
    // Resolves when the response headers arrive, since the body of a stream stays open.
    const stream = await new Promise<IncomingMessage>((done) =>
      get(this.portal.origin + path, { headers, agent: false }, done),
    );
    // `setEncoding` keeps a character whole when its bytes are split between chunks. The empty
    // handler is there because an error event without a listener would be thrown.
    this.streams.push(stream.setEncoding("utf8").on("error", () => undefined));
    let text = "";
    stream.on("data", (part) => {
      const blocks = (text + part).split("\n\n");
      // A chunk can end inside a block, so the piece after the last blank line waits for the next
      // chunk.
      text = blocks.pop() ?? "";
      for (const block of blocks) {
        const data = /^event: \w+\ndata: (.*)$/.exec(block)?.[1];
        if (data) onData(JSON.parse(data));
      }
    });
  }
}

export async function visit(
  portal: RunningPortal,
  ids: string[],
  act: (...visitors: Visitor[]) => Promise<void>,
): Promise<void> {
  const visitors = await Promise.all(ids.map((id) => Visitor.enter(portal, id)));
  try {
    await act(...visitors);
  } finally {
    for (const visitor of visitors) visitor.leave();
  }
}
