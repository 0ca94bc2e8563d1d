import * as v from "valibot";

import type { ApiClient } from "@/shell/api/api-client";
import { id, orNull, shownRows, text, textOr } from "@/shell/api/schema";
import { joinUrl } from "@/shell/url";

const serviceSchema = v.pipe(
  v.object({
    id: orNull(v.union([v.string(), v.number()])),
    slug: id,
    name: textOr("Сервис"),
    /** A path of the web origin, or an absolute address. */
    url: textOr("/"),
    /** "active", "coming_soon" or "disabled"; any other value opens like "active". */
    status: textOr("active"),
    description: text,
    category: text,
  }),
  v.transform((service) => ({ ...service, id: service.id ?? service.slug })),
);

export type Service = v.InferOutput<typeof serviceSchema>;

export type ServiceAddress = Pick<Service, "slug" | "url">;
export type ServicePlatform = "android" | "web";
export type ServiceTarget = { kind: "in-app"; path: string } | { kind: "site"; url: string };

const SERVICE_ICON_KINDS = [
  "motivation",
  "music",
  "union",
  "pothika",
  "astro",
  "library",
  "chat",
  "contacts",
  "market",
  "notices",
  "work",
  "wellness",
  "travel",
] as const;

export type ServiceIconKind = (typeof SERVICE_ICON_KINDS)[number] | "default";

const IN_APP_ROUTES: ReadonlyMap<string, string> = new Map([
  ["wellness", "/wellness"],
  ["blog", "/blog"],
  ["music", "/music"],
  ["union", "/union"],
]);

export type ServicesApi = { list(): Promise<Service[]> };

export function createServicesApi(api: ApiClient): ServicesApi {
  return { list: () => api.request("/services", { reply: shownRows(serviceSchema) }) };
}

/** Conversations have a tab of their own, so the chat service is never shown here. */
export function visibleServices(services: readonly Service[]): Service[] {
  return services.filter(({ slug, status }) => slug !== "chat" && status !== "disabled");
}

export function serviceIconKind(slug: string): ServiceIconKind {
  return SERVICE_ICON_KINDS.find((kind) => kind === slug) ?? "default";
}

/** Whether the address is a page of the portal's own site. The web origin is known on the web only. */
export function isInternalServiceUrl(url: string, webOrigin?: string): boolean {
  if (url.includes("\\") || url !== url.trim()) return false;
  if (isSitePath(url)) return true;
  if (webOrigin === undefined) return false;
  try {
    const address = new URL(url);
    const isWeb = address.protocol === "https:" || address.protocol === "http:";
    return isWeb && address.origin === new URL(webOrigin).origin && !address.username && !address.password;
  } catch {
    return false;
  }
}

/** The app's screen for the service, whatever address the service has. */
function inAppRoute(slug: string, platform: ServicePlatform = "android"): string | null {
  const key = slug.trim().toLowerCase();
  if (platform === "web" && key === "work") return "/work";
  return IN_APP_ROUTES.get(key) ?? null;
}

export function hasInAppScreen(slug: string, platform: ServicePlatform = "android"): boolean {
  return inAppRoute(slug, platform) !== null;
}

export function serviceTarget(
  { slug, url }: ServiceAddress,
  platform: ServicePlatform = "android",
  webOrigin?: string,
): ServiceTarget {
  if (!isInternalServiceUrl(url, platform === "web" ? webOrigin : undefined)) return { kind: "site", url };
  const path = inAppRoute(slug, platform);
  if (path !== null) return { kind: "in-app", path };
  if (platform === "android") return { kind: "site", url };
  return { kind: "in-app", path: `/portal?path=${encodeURIComponent(portalPath(url))}` };
}

/** The address of a portal path on the web site. */
export const serviceUrl = joinUrl;

/** Whether the address lacks the site's origin, as opposed to an absolute one. */
export function isSitePath(url: string): boolean {
  return url.startsWith("/") && !url.startsWith("//");
}

function portalPath(url: string): string {
  if (isSitePath(url)) return url;
  const { pathname, search, hash } = new URL(url);
  return pathname + search + hash;
}
