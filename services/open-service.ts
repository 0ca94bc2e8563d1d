import { router } from "expo-router";

import { inAppRoute, isSitePath, serviceTarget, serviceUrl, type ServiceAddress } from "./catalogue";

import { showAlert } from "@/platform/alert";
import { openWebPortal, portalOpener } from "@/shell/portal/open-web-portal";
import { isRouteReady } from "@/shell/routes";

/** Opens the service in the app's own screen or on the site; says so when the device can open neither. */
export function openService(service: ServiceAddress, webOrigin: string): void {
  const target = serviceTarget(service, "android", webOrigin);
  if (target.kind === "in-app" && isRouteReady(target.path)) router.navigate(target.path);
  else void openSite(isSitePath(service.url) ? serviceUrl(webOrigin, service.url) : service.url);
}

/** What a screen reader says of a press on the service. */
export function openServiceHint(slug: string): string {
  const route = inAppRoute(slug);
  return route !== null && isRouteReady(route)
    ? "Открывает раздел в приложении"
    : "Открывает раздел на сайте в браузере";
}

async function openSite(url: string): Promise<void> {
  const result = await openWebPortal(url, portalOpener);
  if (result.kind === "failed") {
    showAlert({ title: "Не получилось", message: result.message, buttons: [{ text: "Понятно" }] });
  }
}
