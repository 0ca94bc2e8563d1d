/*
 * Opens what a search row leads to: a page of the site through the portal's opener, whose result
 * goes back to the caller, or a screen of the app through the given push.
 */
import { serviceUrl } from "../portal-services";
import type { SearchTarget } from "./portal-search-view";

import { openWebPortal, type PortalOpener, type PortalOpenResult } from "@/shell/portal/open-web-portal";

type Ways = {
  push: (route: { pathname: string; params: Record<string, string> }) => void;
  opener: PortalOpener;
  webOrigin: string;
};

/** Null for a screen of the app, which always opens. */
export async function openSearchTarget(
  target: SearchTarget,
  { push, opener, webOrigin }: Ways,
): Promise<PortalOpenResult | null> {
  if (target.kind === "site") return openWebPortal(serviceUrl(webOrigin, target.path), opener);
  push({ pathname: target.pathname, params: target.params });
  return null;
}
