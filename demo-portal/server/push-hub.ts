import { EventLines } from "./event-lines";
import type { Exchange } from "./exchange";
import { Reply } from "./exchange";

export type Push = {
  notification?: { title?: string; body?: string };
  data: Record<string, string>;
};

/** Hands pushes to the browsers that listen with a device token, in place of a push service. */
export class PushHub {
  private readonly devices = new Map<string, string>();
  private readonly listeners = new Map<EventLines, string>();

  register(token: string, userId: string): void {
    this.devices.set(token, userId);
  }

  /** A member can take only their own device away. */
  unregister(token: string, userId: string): void {
    if (this.devices.get(token) === userId) this.devices.delete(token);
  }

  devicesOf(userId: string): number {
    return [...this.devices.values()].filter((owner) => owner === userId).length;
  }

  listen(exchange: Exchange, token: string): Reply {
    return new Reply(200, {}, (response) => {
      const lines = new EventLines(response, exchange.origin, () => this.listeners.delete(lines));
      this.listeners.set(lines, token);
    });
  }

  send(userId: string, push: Push): void {
    for (const [lines, token] of this.listeners) {
      if (this.devices.get(token) === userId) lines.send("push", push);
    }
  }

  close(): void {
    for (const lines of this.listeners.keys()) lines.break();
  }
}
