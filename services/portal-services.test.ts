/*
 * Checks which rows of a reply become services, which of them are shown, and whether an address
 * leads to a screen, to the portal within the app or to the site. Most cases are tables run over
 * pure functions; the list itself goes through the real schema, with an API that answers a fixed
 * body.
 */
import {
  createServicesApi,
  hasInAppScreen,
  isInternalServiceUrl,
  serviceIconKind,
  serviceTarget,
  serviceUrl,
  visibleServices,
  type Service,
  type ServicePlatform,
} from "./portal-services";
import { describeServicesError } from "./services-error";

import { ApiError } from "@/shell/api/api-client";
import { apiAnswering } from "@/shell/api/fake-api";

const ORIGIN = "https://talinkora.example";

function service(slug: string, status = "active"): Service {
  return { id: slug, slug, name: slug, url: `/${slug}`, status, description: "", category: "" };
}

// Slugs are compared exactly, so "Chat" stays while "chat" goes. "beta" is no status the code
// knows, and stays because only "disabled" hides a service.
test("the chat service and disabled ones are not shown, unfamiliar ones are", () => {
  const list = [
    service("chat"),
    service("Chat"),
    service("blog", "coming_soon"),
    service("work", "disabled"),
    service("astro", "beta"),
  ];
  expect(visibleServices(list).map(({ slug }) => slug)).toEqual(["Chat", "blog", "astro"]);
});

// The comparison heeds case, which is why "Music" gets the default icon although "music" has one.
test.each([
  ["pothika", "pothika"],
  ["Music", "default"],
  ["blog", "default"],
  ["", "default"],
])("the icon of %j is %s", (slug, kind) => {
  expect(serviceIconKind(slug)).toBe(kind);
});

// On Android only site paths count as internal, so even the blog's absolute address goes to the
// site. The slug is trimmed and lowercased, so " Blog " finds its screen, while an address with a
// blank at its end is turned down. On the web a service without a screen opens in `/portal` with
// its path encoded. Port 443 is the default of https and thus the same origin; 8443 is another
// one.
test.each<[string, string, ServicePlatform, string | null]>([
  [" Blog ", "/blog", "android", "/blog"],
  ["blog", "/blog/posts/7", "android", "/blog"],
  ["blog", `${ORIGIN}/blog`, "android", null],
  ["blog", "//evil.example/blog", "android", null],
  ["blog", "/blog ", "android", null],
  ["blog", "/\\evil.example", "android", null],
  ["work", "/work", "android", null],
  ["library", "/library", "android", null],
  ["work", "/boards", "web", "/work"],
  ["library", "/library/x?y=1#z", "web", "/portal?path=%2Flibrary%2Fx%3Fy%3D1%23z"],
  ["library", `${ORIGIN}:443/library/x?y=1#z`, "web", "/portal?path=%2Flibrary%2Fx%3Fy%3D1%23z"],
  ["library", `${ORIGIN}:8443/library`, "web", null],
  ["library", "https://guest@talinkora.example/library", "web", null],
  ["library", "mailto:help@talinkora.example", "web", null],
])("%j at %s opens on %s in the app at %s, else on the site", (slug, url, platform, path) => {
  const target = serviceTarget({ slug, url }, platform, ORIGIN);
  // A site target keeps the address as it was given; putting the origin before it is left to
  // `openService`.
  expect(target).toEqual(path === null ? { kind: "site", url } : { kind: "in-app", path });
});

// Without a platform `hasInAppScreen` assumes Android, where "work" has no screen.
test("without a web origin only site paths are the portal's own", () => {
  expect(isInternalServiceUrl("/blog")).toBe(true);
  expect(isInternalServiceUrl(`${ORIGIN}/blog`)).toBe(false);
  expect(hasInAppScreen("work")).toBe(false);
  expect(hasInAppScreen("work", "web")).toBe(true);
});

test.each([
  [`${ORIGIN}///`, "//blog?a=1#b", `${ORIGIN}/blog?a=1#b`],
  [ORIGIN, "", `${ORIGIN}/`],
])("%s and %j are joined by one slash", (origin, path, expected) => {
  expect(serviceUrl(origin, path)).toBe(expected);
});

test("entries that are no services are left out; a reply without any service has failed, and unpins none", async () => {
  jest.spyOn(console, "warn").mockImplementation();
  const reply = (body: unknown) => createServicesApi(apiAnswering(body)).list();
  const blog = service("blog");
  // The null and the row without a slug are dropped, and the null description comes back as an
  // empty string.
  await expect(reply([null, { name: "x" }, { ...blog, description: null }])).resolves.toEqual([blog]);
  // Rows of which none is usable reject instead of giving an empty list, so a caller can tell a
  // bad reply from a member without services.
  await expect(reply([null, {}])).rejects.toThrow();
  await expect(reply({ services: [blog] })).rejects.toThrow();
});

// For 401 and 503 the text is the app's own, whatever the server said; for 429 the server's
// message is passed on.
test.each([
  [new TypeError("Network request failed"), "Нет соединения с сервером."],
  [new ApiError(401, "Unauthorized", null), "Сессия закончилась. Войдите снова."],
  [new ApiError(503, "busy", null), "Сервер временно недоступен. Попробуйте позже."],
  [new ApiError(429, "Слишком часто", null), "Слишком часто"],
])("%s is told as %s", (error, text) => {
  expect(describeServicesError(error)).toBe(text);
});
