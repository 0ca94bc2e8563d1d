import { createServer, type IncomingMessage, type ServerResponse } from "node:http";
import { resolve } from "node:path";

import { openAreas } from "./areas/all";
import type { Release } from "./areas/releases";
import { Communities } from "./communities";
import { Members } from "./members";
import { AppBuild } from "./server/app-files";
import { EventHub } from "./server/event-hub";
import { Exchange, readBody, Reply, withOrigin } from "./server/exchange";
import { Files } from "./server/files";
import { PortalError } from "./server/portal-error";
import { PushHub } from "./server/push-hub";
import { RequestLog } from "./server/request-log";
import { Routes } from "./server/routes";
import { Rules } from "./server/rules";
import { Tokens } from "./server/tokens";

export type PortalOptions = {
  /** 0, the default here, takes any free port. */
  port?: number;
  host?: string;
  /** The folder of the browser build; without one the portal answers the API alone. */
  app?: string | null;
  /** For measurements: so many more members who each chat with Anna, a room with so many messages, more music and blog posts. */
  members?: number;
  messages?: number;
  tracks?: number;
  posts?: number;
  /** What it publishes from the start, as /demo/state can change it later; the version that runs, here. */
  release?: Release;
  /** For tests: how long a call rings before it is missed. */
  ringMs?: number;
  /** For tests: after how long a silent participant is out of a group call. */
  absenceMs?: number;
};

export type RunningPortal = { origin: string; close: () => Promise<void> };

export type Seed = {
  kind: "full" | "empty";
  members: number;
  messages: number;
  tracks: number;
  posts: number;
};

/** What every area of the portal is built from. */
export class Portal {
  readonly routes = new Routes();
  readonly files = new Files();
  readonly members = new Members(this.files);
  readonly communities = new Communities();
  readonly tokens = new Tokens();
  readonly events = new EventHub();
  readonly pushes = new PushHub();
  readonly rules = new Rules();
  readonly requests = new RequestLog();
  /** What the switch /demo/state can force, by the name of its field. */
  readonly forces = new Map<string, (value: unknown) => void>();
  private readonly seeders: ((seed: Seed) => void)[] = [];
  private readonly stoppers: (() => void)[] = [];
  private readonly timers = new Set<NodeJS.Timeout>();

  /** Runs at the start and at every reset, in the order of the areas. */
  onSeed(seeder: (seed: Seed) => void): void {
    this.seeders.push(seeder);
  }

  /** Runs when the data is given up: at a reset and at the end. */
  onStop(stopper: () => void): void {
    this.stoppers.push(stopper);
  }

  /** Sign-ins and devices outlive a reset; open streams break, so that every window loads afresh. */
  seed(seed: Seed): void {
    this.stop();
    this.rules.clear();
    this.requests.clear();
    this.events.resume();
    this.members.reset(seed.members);
    this.communities.reset(seed.kind);
    for (const seeder of this.seeders) seeder(seed);
    this.events.break();
  }

  /** Does something later, unless the data is fresh by then. */
  later(delayMs: number, action: () => void): void {
    const timer = setTimeout(() => {
      this.timers.delete(timer);
      action();
    }, delayMs);
    this.timers.add(timer);
  }

  stop(): void {
    for (const timer of this.timers) clearTimeout(timer);
    this.timers.clear();
    for (const stopper of this.stoppers) stopper();
  }
}

/** Phones send a POST on a connection that has rested for up to 10 s, and never twice: it must still be open. */
const KEEP_ALIVE_MS = 30_000;

export async function startPortal(options: PortalOptions = {}): Promise<RunningPortal> {
  const portal = new Portal();
  const size = {
    members: options.members ?? 0,
    messages: options.messages ?? 0,
    tracks: options.tracks ?? 0,
    posts: options.posts ?? 0,
  };
  openAreas(portal, size, options);
  portal.seed({ kind: "full", ...size });
  const build = options.app ? new AppBuild(resolve(options.app)) : null;

  const server = createServer((request, response) => {
    void answer(portal, build, request, response);
  });
  server.keepAliveTimeout = KEEP_ALIVE_MS;
  const host = options.host ?? "127.0.0.1";
  await new Promise<void>((done, fail) => {
    server.once("error", fail);
    server.listen(options.port ?? 0, host, done);
  }).catch((error: unknown) => {
    portal.stop();
    throw error;
  });
  const address = server.address();
  const port = typeof address === "object" && address !== null ? address.port : options.port;
  return {
    origin: `http://${["127.0.0.1", "0.0.0.0"].includes(host) ? "localhost" : host}:${port}`,
    close: () =>
      new Promise((done) => {
        portal.stop();
        server.close(() => done());
        server.closeAllConnections();
      }),
  };
}

const COMMON_HEADERS = {
  Vary: "Accept",
  "Cache-Control": "no-store",
  "Access-Control-Allow-Origin": "*",
  "Access-Control-Allow-Methods": "GET, POST, PUT, PATCH, DELETE",
  "Access-Control-Allow-Headers": "Authorization, Content-Type, Accept",
  "Access-Control-Max-Age": "600",
};

async function answer(
  portal: Portal,
  build: AppBuild | null,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  for (const [name, value] of Object.entries(COMMON_HEADERS)) response.setHeader(name, value);
  const url = urlOf(request);
  try {
    const reply = await replyTo(portal, build, request, url);
    if (reply === "drop") request.socket.destroy();
    else send(response, reply, url.origin, request.method === "HEAD");
  } catch (error) {
    if (response.destroyed) return;
    if (!(error instanceof PortalError)) console.error(error);
    const [status, message] =
      error instanceof PortalError ? [error.status, error.message] : [500, "Ошибка на сервере"];
    send(response, json(status, { message }), url.origin, false);
  }
}

/** The address as the asker wrote it, so that files are found from a phone on the same network, too. */
function urlOf(request: IncomingMessage): URL {
  const host =
    /^[\w.-]+(:\d+)?$|^\[[\da-f:]+\](:\d+)?$/i.exec(request.headers.host ?? "")?.[0] ?? "localhost";
  const path = request.url?.startsWith("/") ? request.url : "/";
  return new URL(`http://${host}${path}`);
}

async function replyTo(
  portal: Portal,
  build: AppBuild | null,
  request: IncomingMessage,
  url: URL,
): Promise<Reply | "drop"> {
  const method = request.method === "HEAD" ? "GET" : (request.method ?? "GET");
  if (method === "OPTIONS") return new Reply(204, {});
  const found = portal.routes.find(method, url.pathname);

  if (method === "GET" && build && found?.route.access !== "page") {
    const wantsPage = request.headers.accept?.includes("text/html") ?? false;
    const file = build.file(url.pathname);
    if (file) return file;
    if (wantsPage) return build.page();
  }

  const isSwitch = url.pathname.startsWith("/demo/");
  const rule = isSwitch ? null : portal.rules.take(method, url.pathname + url.search);
  if (rule?.delayMs) await new Promise((done) => setTimeout(done, rule.delayMs));
  if (rule?.drop) return "drop";

  const exchange = new Exchange(method, url, request.headers, await readBody(request));
  const userId = memberOf(portal, request);
  if (!isSwitch) portal.requests.add(exchange, userId);
  if (rule?.status) return json(rule.status, { message: rule.message ?? "Так попросили проверить" });
  if (!found) throw new PortalError(404, "Такого адреса на портале нет");

  const { route, params } = found;
  exchange.params = params;
  const member = userId === null ? null : portal.members.find(userId);
  if (route.access !== "member") return toReply(await route.handle(exchange, member));
  if (!member) throw new PortalError(401, "Войдите заново");
  member.lastSeenAt = Date.now();
  return toReply(await route.handle(exchange, member));
}

function memberOf(portal: Portal, request: IncomingMessage): string | null {
  const token = /^Bearer (.+)$/i.exec(request.headers.authorization ?? "")?.[1];
  return token === undefined ? null : portal.tokens.memberOf(token);
}

function toReply(value: unknown): Reply {
  if (value instanceof Reply) return value;
  return value === undefined ? new Reply(204, {}) : json(200, value);
}

function json(status: number, value: unknown): Reply {
  return new Reply(status, { "Content-Type": "application/json; charset=utf-8" }, JSON.stringify(value));
}

function send(response: ServerResponse, reply: Reply, origin: string, headOnly: boolean): void {
  if (typeof reply.body === "function") {
    reply.body(response);
    return;
  }
  const body = typeof reply.body === "string" ? Buffer.from(withOrigin(reply.body, origin)) : reply.body;
  const length = reply.status === 204 ? {} : { "Content-Length": body.length };
  response.writeHead(reply.status, { ...reply.headers, ...length });
  response.end(headOnly ? undefined : body);
}
