import type { StoredMember } from "../members";
import { type Exchange } from "./exchange";
import { PortalError } from "./portal-error";

/** Null for whoever isn't signed in. */
export type GuestHandler = (exchange: Exchange, member: StoredMember | null) => unknown;
export type MemberHandler = (exchange: Exchange, member: StoredMember) => unknown;

type Route = { method: string; segments: string[] } & (
  { access: "page" | "guest"; handle: GuestHandler } | { access: "member"; handle: MemberHandler }
);

/**
 * The portal's paths, given as "GET /chat/messages/{id}". What a handler returns is sent as JSON, nothing as
 * an empty reply, a `Reply` as it is.
 */
export class Routes {
  private readonly routes: Route[] = [];

  /** Answers browsers that ask for a page, too, where other paths give them the app. */
  page(path: string, handle: GuestHandler): void {
    this.add({ ...parsePath(path), access: "page", handle });
  }

  /** Needs no access token. */
  guest(path: string, handle: GuestHandler): void {
    this.add({ ...parsePath(path), access: "guest", handle });
  }

  member(path: string, handle: MemberHandler): void {
    this.add({ ...parsePath(path), access: "member", handle });
  }

  /** Of the routes that fit, the one with a literal segment where the others have a parameter. */
  find(method: string, path: string): { route: Route; params: Record<string, string> } | null {
    const segments = splitPath(path);
    const route = this.routes.find(
      (candidate) => candidate.method === method && fits(candidate.segments, segments),
    );
    if (!route) return null;
    const params: Record<string, string> = {};
    route.segments.forEach((name, index) => {
      if (isParameter(name)) params[name.slice(1, -1)] = segments[index] ?? "";
    });
    return { route, params };
  }

  private add(route: Route): void {
    this.routes.push(route);
    this.routes.sort((one, other) => literalsFirst(one.segments, other.segments));
  }
}

function parsePath(path: string): { method: string; segments: string[] } {
  const [method = "", pattern = ""] = path.split(" ");
  return { method, segments: pattern.split("/").slice(1) };
}

function splitPath(path: string): string[] {
  try {
    return path.split("/").slice(1).map(decodeURIComponent);
  } catch {
    throw new PortalError(400, "Адрес запроса не разобран");
  }
}

function isParameter(segment: string): boolean {
  return segment.startsWith("{");
}

/** A last segment "*" stands for whatever follows. */
function fits(pattern: string[], segments: string[]): boolean {
  const open = pattern.at(-1) === "*";
  const fixed = open ? pattern.slice(0, -1) : pattern;
  return (
    (open ? segments.length >= fixed.length : segments.length === fixed.length) &&
    fixed.every((name, index) => (isParameter(name) ? segments[index] !== "" : name === segments[index]))
  );
}

function literalsFirst(one: string[], other: string[]): number {
  const difference = one.findIndex((name, index) => isParameter(name) !== isParameter(other[index] ?? ""));
  if (difference < 0) return 0;
  return isParameter(one[difference] ?? "") ? 1 : -1;
}
