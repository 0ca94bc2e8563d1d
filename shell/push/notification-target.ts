const UNION_SECTIONS = [
  "connections",
  "likes",
  "recommendations",
  "profile",
  "location",
  "collections",
  "hidden",
] as const;
type UnionSection = (typeof UNION_SECTIONS)[number];

/** What a notification is about. */
export type NotificationTarget =
  | { kind: "inbox" | "chat-requests" | "people" | "wellness-history" | "app-update" | "astro-today" }
  | { kind: "chat"; conversationId: string }
  | { kind: "person" | "union-user"; userId: string }
  | { kind: "support"; ticketId: string | null }
  | { kind: "wellness-product"; barcode: string }
  | { kind: "union"; section: UnionSection | "entry" }
  | { kind: "community"; communityId: string }
  | { kind: "site"; path: string };

export type RouteDestination = { kind: "route"; pathname: string; params?: Record<string, string> };
/** Where a notification leads: a screen of the app, or a page of the portal's site. */
export type NotificationDestination = RouteDestination | { kind: "site"; path: string };

/** An id as a path carries it; null when it is missing, empty or badly encoded. */
function decodeId(segment: string | undefined): string | null {
  if (!segment) return null;
  try {
    return decodeURIComponent(segment) || null;
  } catch {
    return null;
  }
}

function personTarget(segment: string | undefined): NotificationTarget {
  const userId = decodeId(segment);
  return userId === null ? { kind: "people" } : { kind: "person", userId };
}

function chatTarget(second: string | undefined, third: string | undefined): NotificationTarget {
  if (second === "requests") return { kind: "chat-requests" };
  if (second === "with") return personTarget(third);
  const conversationId = decodeId(second);
  if (conversationId === null || second === "people" || second === "appearance" || second === "new") {
    return { kind: "inbox" };
  }
  return { kind: "chat", conversationId };
}

function wellnessTarget(second: string | undefined, third: string | undefined): NotificationTarget | null {
  if (second === "products" && third !== undefined && /^[0-9]{8,14}$/.test(third)) {
    return { kind: "wellness-product", barcode: third };
  }
  return second === "history" ? { kind: "wellness-history" } : null;
}

function unionTarget(second: string | undefined, third: string | undefined): NotificationTarget | null {
  if (second === "chats" || second === "admin") return null;
  const userId = second === "users" ? decodeId(third) : null;
  if (userId !== null) return { kind: "union-user", userId };
  return { kind: "union", section: UNION_SECTIONS.find((section) => section === second) ?? "entry" };
}

/** The target of a path of the app's own; null for one that only the site serves. */
function appTarget([first, second, third]: readonly string[]): NotificationTarget | null {
  switch (first) {
    case "notifications":
      return { kind: "inbox" };
    case "chat":
      return chatTarget(second, third);
    case "contacts":
      return personTarget(second === "users" ? third : undefined);
    case "people":
      return personTarget(second);
    case "support":
      return second === "track" ? null : { kind: "support", ticketId: decodeId(second) };
    case "wellness":
      return wellnessTarget(second, third);
    case "union":
      return unionTarget(second, third);
    case "app":
      return second === undefined ? { kind: "app-update" } : null;
    case "astro":
      return second === "chart" && third === undefined ? { kind: "astro-today" } : null;
    case "communities": {
      const communityId = decodeId(second);
      return communityId === null ? null : { kind: "community", communityId };
    }
    default:
      return null;
  }
}

/** What a path of the portal's site is about. Anything that is no such path leads to the inbox. */
export function resolveNotificationTarget(url: unknown): NotificationTarget {
  const path = typeof url === "string" ? url.trim() : "";
  if (!path.startsWith("/")) return { kind: "inbox" };
  const segments = path
    .replace(/[?#].*$/s, "")
    .split("/")
    .filter(Boolean);
  return appTarget(segments) ?? { kind: "site", path };
}

function route(pathname: string, params?: Record<string, string>): RouteDestination {
  return params ? { kind: "route", pathname, params } : { kind: "route", pathname };
}

export function routeOfTarget(target: NotificationTarget): RouteDestination | null {
  switch (target.kind) {
    case "chat":
      return route("/chat/[id]", { id: target.conversationId });
    case "chat-requests":
      return route("/chat/requests");
    case "person":
      return route("/people/[id]", { id: target.userId });
    case "community":
      return route("/communities/[id]", { id: target.communityId });
    case "people":
      return route("/people");
    case "inbox":
      return route("/notifications");
    case "support":
      return target.ticketId === null ? route("/support") : route("/support/[id]", { id: target.ticketId });
    case "wellness-product":
      return route("/wellness/result/[barcode]", { barcode: target.barcode });
    case "wellness-history":
      return route("/wellness/history");
    case "union":
      return route(target.section === "entry" ? "/union" : `/union/${target.section}`);
    case "union-user":
      return route("/union/users/[id]", { id: target.userId });
    case "app-update":
      return route("/services");
    case "astro-today":
      return route("/astro/today");
    case "site":
      return null;
  }
}

function workInvitation(url: unknown): RouteDestination | null {
  const token =
    typeof url === "string" ? /^\/work\/join\/([A-Za-z0-9_-]+)$/.exec(url.trim())?.[1] : undefined;
  return token === undefined ? null : route("/work/join/[token]", { token });
}

/** Where a tap on a notification leads: always a screen, the inbox when the app has none for it. */
export function pushDestination(url: unknown): RouteDestination {
  return workInvitation(url) ?? routeOfTarget(resolveNotificationTarget(url)) ?? route("/notifications");
}

/** Where an entry of the inbox leads: a path without a screen opens on the site. */
export function inboxDestination(url: unknown): NotificationDestination {
  const target = resolveNotificationTarget(url);
  return target.kind === "site" ? (workInvitation(url) ?? target) : pushDestination(url);
}
