import type { AppVariant } from "./build-keys";
import { DEFAULT_SCHEME, nullableString } from "./build-keys";

import { buildConfig, webAuthReturn } from "@/platform/build-config";

export type { AppVariant } from "./build-keys";

export const CAPABILITY_KEYS = [
  "selfUpdate",
  "inAppPayments",
  "paidWebLinks",
  "apkDownloadPrompt",
  "siteServiceLinks",
] as const;

/** What a build may offer, by the way it is distributed. */
export type AppCapabilities = Record<(typeof CAPABILITY_KEYS)[number], boolean>;

const CAPABILITIES: Record<AppVariant["channel"], AppCapabilities> = {
  site: {
    selfUpdate: true,
    inAppPayments: true,
    paidWebLinks: true,
    apkDownloadPrompt: true,
    siteServiceLinks: true,
  },
  store: {
    selfUpdate: false,
    inAppPayments: false,
    paidWebLinks: false,
    apkDownloadPrompt: false,
    siteServiceLinks: true,
  },
};

export function appVariant(): AppVariant {
  return variantFromExtra(buildConfig().variant);
}

export function appCapabilities(): AppCapabilities {
  return capabilitiesFor(appVariant());
}

/** Where the sign-in page sends the browser back to: the app's URL scheme, or in a browser the app's own page. */
export function appAuthRedirect(): string {
  return webAuthReturn() ?? authRedirectFor(schemeFromConfig(buildConfig().scheme));
}

export function capabilitiesFor({ channel }: Pick<AppVariant, "channel">): AppCapabilities {
  if (!Object.hasOwn(CAPABILITIES, channel)) {
    throw new Error(`Канал "${channel}" не описан в таблице возможностей capabilities`);
  }
  return { ...CAPABILITIES[channel] };
}

export function variantFromExtra(stored: unknown): AppVariant {
  if (typeof stored !== "object" || stored === null) {
    throw new Error("В сборке нет extra.variant: приложение собрано без app.config");
  }
  // The build step stores a whole AppVariant or stops, so a record that is there is complete.
  const variant = stored as AppVariant;
  return { ...variant, downloadBaseUrl: nullableString(variant.downloadBaseUrl) };
}

export function schemeFromConfig(configured: unknown): string {
  return nullableString(Array.isArray(configured) ? configured[0] : configured) ?? DEFAULT_SCHEME;
}

export function authRedirectFor(scheme: string): string {
  return `${scheme}://auth`;
}
