import { EventLines } from "./event-lines";
import type { Exchange } from "./exchange";
import { Reply } from "./exchange";

/** An event of the members' stream; its receiver sees it from their own side. */
export type PortalEvent = { type: string; [field: string]: unknown };

/** The event streams of the signed-in members, with the switches that disturb them. */
export class EventHub {
  private readonly streams = new Map<EventLines, string>();
  private readonly silenced = new Set<string>();
  private readonly skips = new Map<string, number>();

  open(exchange: Exchange, userId: string): Reply {
    return new Reply(200, {}, (response) => {
      const lines = new EventLines(response, exchange.origin, () => this.streams.delete(lines));
      lines.silent = this.silenced.has(userId) || this.silenced.has(EVERYONE);
      this.streams.set(lines, userId);
    });
  }

  isOnline(userId: string): boolean {
    return [...this.streams.values()].includes(userId);
  }

  /** The event is only put together for members who listen. */
  send(userId: string, event: () => PortalEvent): void {
    const streams = this.of(userId);
    if (streams.length === 0 || this.skipsNext(userId)) return;
    const sent = event();
    for (const lines of streams) lines.send("chat", sent);
  }

  break(userId = EVERYONE): void {
    for (const lines of this.of(userId)) lines.break();
  }

  silence(userId = EVERYONE): void {
    this.silenced.add(userId);
    for (const lines of this.of(userId)) lines.silent = true;
  }

  skip(count: number, userId = EVERYONE): void {
    this.skips.set(userId, count);
  }

  /** Ends silence and skipping; for one member or for everyone, the single ones included. */
  resume(userId = EVERYONE): void {
    if (userId === EVERYONE) {
      this.silenced.clear();
      this.skips.clear();
    }
    this.silenced.delete(userId);
    this.skips.delete(userId);
    for (const lines of this.of(userId)) lines.silent = false;
  }

  private of(userId: string): EventLines[] {
    return [...this.streams]
      .filter(([, owner]) => userId === EVERYONE || owner === userId)
      .map(([lines]) => lines);
  }

  private skipsNext(userId: string): boolean {
    const key = this.skips.has(userId) ? userId : EVERYONE;
    const left = this.skips.get(key) ?? 0;
    if (left <= 0) return false;
    this.skips.set(key, left - 1);
    return true;
  }
}

const EVERYONE = "*";
