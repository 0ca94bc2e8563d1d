import { isRouteReady } from "@/shell/routes";

import type { Portal } from "../portal";
import { page } from "../server/exchange";
import { escapeHtml, htmlPage } from "../server/html";

/** Addresses of the site that the app has no screen of its own for; all others show the app. */
const PAGES = [
  "/updates/news",
  "/self-identification",
  "/wellness/diet",
  "/wellness/basket",
  "/wellness/recipes",
  "/wellness/products/*",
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

export function sitePagesArea({ routes }: Portal): void {
  for (const path of [...PAGES, ...SECTIONS.filter((section) => !isRouteReady(section))]) {
    routes.page(`GET ${path}`, ({ url }) =>
      page(htmlPage("Talinkora", `<h1>Страница сайта</h1><p>${escapeHtml(url.pathname + url.search)}</p>`)),
    );
  }
}
