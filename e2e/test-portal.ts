import { setTimeout } from "node:timers/promises";

import type { RunningPortal } from "@/demo-portal/portal";
import { isRecord } from "@/demo-portal/server/exchange";

type SentRequest = { path: string; query: Record<string, string>; userId: string | null; body: unknown };
export type Method = "GET" | "POST" | "PUT" | "PATCH" | "DELETE";

/** A busy machine takes its time. */
export const TIMEOUT_MS = 20_000;

/** A portal for one test, and what others do there meanwhile. */
export class TestPortal {
  constructor(private readonly portal: RunningPortal) {}

  get origin(): string {
    return this.portal.origin;
  }

  close(): Promise<void> {
    return this.portal.close();
  }

  /** What another member does meanwhile, without a window: a request to the portal in their name. */
  async as(name: string, method: Method, path: string, body?: unknown): Promise<unknown> {
    const tokens = await this.signIn(name);
    return this.send(method, path, body, { Authorization: `Bearer ${tokens["tk.accessToken"]}` });
  }

  /** The portal's switches: `demo("/demo/push", { userId: "anna", … })`. */
  demo(path: `/demo/${string}`, body: unknown = {}): Promise<unknown> {
    return this.send("POST", path, body);
  }

  /** The last request of this kind that the app has sent, once it has. */
  async request(method: Method, path: string): Promise<SentRequest> {
    const query = new URLSearchParams({ method, path });
    for (const startedAt = Date.now(); Date.now() - startedAt < TIMEOUT_MS; await setTimeout(100)) {
      const reply = await this.send("GET", `/demo/requests?${query}`);
      const sent: SentRequest[] = isRecord(reply) && Array.isArray(reply.requests) ? reply.requests : [];
      const last = sent.at(-1);
      if (last) return last;
    }
    throw new Error(`The app sent no ${method} ${path}`);
  }

  /** A seeded member's sign-in, as the app stores it. */
  async signIn(name: string) {
    const body = { email: `${name}@talinkora.test`, password: "any" };
    const tokens = await this.send("POST", "/auth/app/dev-login", body);
    const text = (key: string) => (isRecord(tokens) ? String(tokens[key]) : "");
    return { "tk.accessToken": text("accessToken"), "tk.refreshToken": text("refreshToken") };
  }

  private async send(method: Method, path: string, body?: unknown, headers = {}): Promise<unknown> {
    const response = await fetch(this.origin + path, {
      method,
      headers: { Accept: "application/json", "Content-Type": "application/json", ...headers },
      body: body === undefined ? undefined : JSON.stringify(body),
    });
    const text = await response.text();
    if (!response.ok) throw new Error(`${method} ${path}: ${response.status} ${text}`);
    return text === "" ? null : JSON.parse(text);
  }
}
