import { router } from "expo-router";

import { isSitePath, serviceTarget, serviceUrl, type ServiceAddress } from "./portal-services";

import { buildPlatform } from "@/platform/build-config";
import { showAlert } from "@/shell/alert";
import { openWebPortal, portalOpener } from "@/shell/portal/open-web-portal";

/** Opens the service in the app or on the site; says so when the device can open neither. */
export function openService(service: ServiceAddress, webOrigin: string): void {
  const path = pathInApp(service, webOrigin);
  if (path !== null) router.navigate(path);
  else void openSite(isSitePath(service.url) ? serviceUrl(webOrigin, service.url) : service.url);
}

/** What a screen reader says of a press on the service. */
export function openServiceHint(service: ServiceAddress, webOrigin: string): string {
  return pathInApp(service, webOrigin) !== null
    ? "Открывает раздел в приложении"
    : "Открывает раздел на сайте в браузере";
}

function pathInApp(service: ServiceAddress, webOrigin: string): string | null {
  const target = serviceTarget(service, buildPlatform, webOrigin);
  return target.kind === "in-app" ? target.path : null;
}

/** An address of the site in the browser; says so when the device can't open it. */
export async function openSite(url: string): Promise<void> {
  const result = await openWebPortal(url, portalOpener);
  if (result.kind === "failed") {
    showAlert({ title: "Не получилось", message: result.message, buttons: [{ text: "Понятно" }] });
  }
}
