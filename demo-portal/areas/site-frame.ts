import { resolveDisplayName } from "@/contracts/catalogue";

import type { StoredMember } from "../members";
import type { Portal } from "../portal";
import { type Exchange, page } from "../server/exchange";
import { escapeHtml, htmlPage } from "../server/html";

/** The site as the browser build shows it in a frame: each page says who is signed in, and can end that. */
export function siteFrameArea(
  { routes }: Portal,
  signedInByCookie: (exchange: Exchange) => StoredMember | null,
): void {
  routes.page("GET /mini-app/*", ({ url, query }) =>
    page(framePage(query.get("returnTo") ?? url.pathname, "Входим…", MINI_APP_SCRIPT, "Выйти")),
  );

  routes.page("GET /cookie-portal/*", (exchange) => {
    const { pathname, search } = exchange.url;
    const member = signedInByCookie(exchange);
    const who = member ? `Участник: ${resolveDisplayName(member)}` : "Никто не вошёл";
    return page(framePage(pathname + search, who, COOKIE_PORTAL_SCRIPT, "Завершить вход"));
  });
}

function framePage(path: string, who: string, script: string, action: string): string {
  return htmlPage(
    "Talinkora",
    `<h1>Страница сайта</h1><p>${escapeHtml(path)}</p><p id="who">${escapeHtml(who)}</p>
<button class="plain" id="end">${action}</button><script>${script}</script>`,
  );
}

const MINI_APP_SCRIPT = `
const nonce = crypto.randomUUID();
const who = document.getElementById("who");
addEventListener("message", async ({ source, data }) => {
  if (source !== parent || data.type !== "tk:mini-app:session" || data.nonce !== nonce) return;
  document.documentElement.style.colorScheme = data.theme;
  const headers = { Accept: "application/json", Authorization: "Bearer " + data.accessToken };
  const reply = await fetch("/users/me", { headers });
  who.textContent = reply.ok ? "Участник: " + (await reply.json()).displayName : "Вход не принят";
});
document.getElementById("end").onclick = () => parent.postMessage({ type: "tk:mini-app:logout" }, "*");
parent.postMessage({ type: "tk:mini-app:ready", nonce }, "*");`;

const COOKIE_PORTAL_SCRIPT = `
document.getElementById("end").onclick = () =>
  parent.postMessage({ type: "tk:cookie-portal:session-ended" }, "*");`;
