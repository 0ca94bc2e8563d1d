import type { Portal, Seed } from "../portal";
import { isRecord } from "../server/exchange";
import { readNumber, readOneOf, readText } from "../server/input";
import { PortalError } from "../server/portal-error";

/** The switches under /demo, which need no token. */
export function switchesArea(portal: Portal, size: Omit<Seed, "kind">): void {
  const { routes, events, pushes, rules, tokens } = portal;

  routes.page("GET /demo/pushes", (exchange) =>
    pushes.listen(exchange, readText(exchange.query.get("token"), "token", 500)),
  );

  routes.page("POST /demo/reset", (exchange) => {
    const { seed = "full" } = exchange.json();
    portal.seed({ kind: readOneOf(seed, "seed", ["full", "empty"]), ...size });
  });

  routes.page("POST /demo/rules", (exchange) => rules.add(exchange.json()));
  routes.page("DELETE /demo/rules", () => rules.clear());

  routes.page("GET /demo/requests", ({ query }) => ({
    requests: portal.requests.find(query.get("path"), query.get("method")),
  }));

  routes.page("POST /demo/stream", (exchange) => {
    const body = exchange.json();
    const userId = readMemberId(body.userId);
    switch (readOneOf(body.action, "action", ["break", "silence", "resume", "skip"])) {
      case "break":
        return events.break(userId);
      case "silence":
        return events.silence(userId);
      case "resume":
        return events.resume(userId);
      case "skip":
        return events.skip(readNumber(body.count ?? 1, "count", 1, 1_000_000), userId);
    }
  });

  routes.page("POST /demo/tokens", (exchange) => {
    const body = exchange.json();
    const userId = readMemberId(body.userId);
    if (readOneOf(body.action, "action", ["expire", "revoke"]) === "expire") tokens.expireAccess(userId);
    else tokens.revokeAll(userId);
  });

  routes.page("POST /demo/state", (exchange) => {
    for (const [name, value] of Object.entries(exchange.json())) {
      const force = portal.forces.get(name);
      if (!force) throw new PortalError(400, `${name}: такого состояния нет`);
      force(value);
    }
  });

  routes.page("POST /demo/push", (exchange) => {
    const body = exchange.json();
    const userId = readText(body.userId, "userId", 200);
    pushes.send(userId, {
      ...(isRecord(body.notification) ? { notification: readTexts(body.notification) } : {}),
      data: isRecord(body.data) ? readTexts(body.data) : {},
    });
  });
}

function readMemberId(value: unknown): string | undefined {
  return value === undefined ? undefined : readText(value, "userId", 200);
}

function readTexts(record: Record<string, unknown>): Record<string, string> {
  return Object.fromEntries(Object.entries(record).map(([key, value]) => [key, String(value)]));
}
