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

export function sitePagesArea({ routes }: Portal): void {
  for (const path of PAGES) {
    routes.page(`GET ${path}`, ({ url }) =>
      page(htmlPage("Talinkora", `<h1>Страница сайта</h1><p>${escapeHtml(url.pathname + url.search)}</p>`)),
    );
  }
}
