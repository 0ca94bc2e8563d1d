/*
 * Holds rules newest first and matches them by path prefix and, where given, by method. `add`
 * checks every field before it touches the list, so a bad one leaves the rules as they were.
 * `take` only picks a rule and counts it down; acting on its delay, status or drop is left to the
 * caller.
 */
import { readFlag, readNumber, readText } from "./input";

type Rule = {
  method?: string;
  path: string;
  delayMs?: number;
  status?: number;
  message?: string;
  drop?: boolean;
  timesLeft: number;
};

/** Delays, failures and broken connections that were asked for. */
export class Rules {
  private rules: Rule[] = [];

  add(body: Record<string, unknown>): void {
    // Infinity minus 1 is still Infinity, so a rule without `times` lasts until `clear`.
    const rule: Rule = { path: readText(body.path, "path", 2000), timesLeft: Infinity };
    if (body.method !== undefined) rule.method = readText(body.method, "method", 10).toUpperCase();
    if (body.delayMs !== undefined) rule.delayMs = readNumber(body.delayMs, "delayMs", 0, 600_000);
    if (body.status !== undefined) rule.status = readNumber(body.status, "status", 200, 599);
    if (body.message !== undefined) rule.message = readText(body.message, "message", 2000);
    if (body.drop !== undefined) rule.drop = readFlag(body.drop, "drop");
    if (body.times !== undefined) rule.timesLeft = readNumber(body.times, "times", 1, 1_000_000);
    this.rules.unshift(rule);
  }

  clear(): void {
    this.rules = [];
  }

  /** The newest rule that fits the request; one of its times is then used up. */
  take(method: string, path: string): Rule | null {
    // With `times` 1, the first take leaves 0 and the next one passes on to an older rule.
    const rule = this.rules.find(
      (candidate) =>
        candidate.timesLeft > 0 &&
        (candidate.method === undefined || candidate.method === method) &&
        path.startsWith(candidate.path),
    );
    if (rule) rule.timesLeft -= 1;
    return rule ?? null;
  }
}
