import type { ServerResponse } from "node:http";

import { withOrigin } from "./exchange";

const HEARTBEAT_MS = 20_000;

/** One open stream of server-sent events. */
export class EventLines {
  private readonly heartbeat: NodeJS.Timeout;
  silent = false;

  constructor(
    private readonly response: ServerResponse,
    private readonly origin: string,
    onClose: () => void,
  ) {
    response.writeHead(200, { "Content-Type": "text/event-stream; charset=utf-8" });
    response.write(": open\n\n");
    this.heartbeat = setInterval(() => {
      if (!this.silent) response.write(": here\n\n");
    }, HEARTBEAT_MS);
    response.on("close", () => {
      clearInterval(this.heartbeat);
      onClose();
    });
  }

  send(name: string, data: unknown): void {
    if (this.silent) return;
    this.response.write(`event: ${name}\ndata: ${withOrigin(JSON.stringify(data), this.origin)}\n\n`);
  }

  break(): void {
    this.response.destroy();
  }
}
