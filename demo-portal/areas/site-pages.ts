import { isRouteReady } from "@/shell/routes";

import type { StoredMember } from "../members";
import type { Portal } from "../portal";
import { type Exchange, page } from "../server/exchange";
import { escapeHtml, htmlPage } from "../server/html";

/** Addresses of the site that the app has no screen of its own for; all others show the app. */
const PAGES = [
  "/updates/news",
  "/self-identification",
  "/wellness/diet",
  "/wellness/basket",
  "/wellness/recipes",
  "/astro",
  "/astro/chart",
  "/motivation/*",
  "/pothika/*",
  "/library/*",
  "/contacts/*",
  "/market/*",
  "/notices/*",
  "/travel/*",
  "/garden/*",
];

/** These show the app as well, once it has a screen for them. */
const SECTIONS = ["/work", "/music", "/union", "/wellness", "/blog", "/support"];

export function sitePagesArea(
  { routes }: Portal,
  signedInByCookie: (exchange: Exchange) => StoredMember | null,
): void {
  for (const path of [...PAGES, ...SECTIONS.filter((section) => !isRouteReady(section))]) {
    routes.page(`GET ${path}`, ({ url }) =>
      page(htmlPage("Talinkora", `<h1>Страница сайта</h1><p>${escapeHtml(url.pathname + url.search)}</p>`)),
    );
  }

  routes.page("GET /mini-app/*", ({ url, query }) =>
    page(framePage(query.get("returnTo") ?? url.pathname, "", MINI_APP_SCRIPT, "Выйти")),
  );

  routes.page("GET /cookie-portal/*", (exchange) => {
    const name = signedInByCookie(exchange)?.name ?? "никто";
    return page(framePage(exchange.url.pathname, `Вошёл: ${name}`, COOKIE_PORTAL_SCRIPT, "Завершить вход"));
  });
}

/** The site as the browser build shows it in a frame: it says who is signed in and can end that. */
function framePage(path: string, who: string, script: string, action: string): string {
  return htmlPage(
    "Talinkora",
    `<h1>Страница сайта</h1><p>${escapeHtml(path)}</p><p id="who">${escapeHtml(who)}</p>
<button class="plain" id="end">${action}</button><script>${script}</script>`,
  );
}

const MINI_APP_SCRIPT = `
const nonce = crypto.randomUUID();
addEventListener("message", ({ source, data }) => {
  if (source !== parent || data.type !== "tk:mini-app:session" || data.nonce !== nonce) return;
  document.getElementById("who").textContent = "Вход получен, тема " + data.theme;
});
document.getElementById("end").onclick = () => parent.postMessage({ type: "tk:mini-app:logout" }, "*");
parent.postMessage({ type: "tk:mini-app:ready", nonce }, "*");`;

const COOKIE_PORTAL_SCRIPT = `
document.getElementById("end").onclick = () =>
  parent.postMessage({ type: "tk:cookie-portal:session-ended" }, "*");`;
