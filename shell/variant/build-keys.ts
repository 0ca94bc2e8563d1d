import { PRODUCTION_ORIGINS } from "./production-origins";

/** The build's environment. Each key is optional, and blank counts as absent. */
export type BuildKeys = Readonly<Record<string, string | undefined>>;

const BUILD_KINDS = ["release", "dev"] as const;
const CONTOURS = ["ru", "com"] as const;
const CHANNELS = ["site", "store"] as const;

export type BuildKind = (typeof BUILD_KINDS)[number];

export type AppIdentity = { androidPackage: string; name: string; scheme: string };

export type AppVariant = {
  /** Which of the portal's two installations the build talks to. */
  contour: (typeof CONTOURS)[number];
  /** How the build is distributed. */
  channel: (typeof CHANNELS)[number];
  apiOrigin: string;
  webOrigin: string;
  downloadBaseUrl: string | null;
  /** The page of the site from which the app is installed. */
  appDownloadPage: string;
  /** The portal's bot in Telegram, with its "@". */
  telegramBotHandle: string;
  pushProviders: string[];
};

export const DEFAULT_SCHEME = "talinkora";
export const DEV_API_PORT = 4000;

/** Stands for the origin that serves the browser build, which only the running page knows. */
const OWN_ORIGIN = "self";

const IDENTITIES: Record<BuildKind, AppIdentity> = {
  release: { androidPackage: "com.talinkora.app", name: "Talinkora", scheme: DEFAULT_SCHEME },
  dev: { androidPackage: "com.talinkora.app.dev", name: "Talinkora Dev", scheme: "talinkora-dev" },
};

const PUSH_PROVIDERS: Record<AppVariant["contour"], readonly string[]> = {
  ru: ["rustore", "fcm"],
  com: ["fcm"],
};

const TELEGRAM_BOT = "@talinkora_bot";

export function nullableString(value: unknown): string | null {
  return (typeof value === "string" && value.trim()) || null;
}

export function resolveBuildKind(keys: BuildKeys): BuildKind {
  return choice(keys, "APP_BUILD_KIND", BUILD_KINDS, "dev");
}

export function appIdentity(kind: BuildKind): AppIdentity {
  return IDENTITIES[kind];
}

export function resolveVariant(keys: BuildKeys): AppVariant {
  const contour = choice(keys, "APP_CONTOUR", CONTOURS, "ru");
  const channel = choice(keys, "APP_CHANNEL", CHANNELS, "site");
  const production = PRODUCTION_ORIGINS[contour];
  const webOrigin = originOverride(keys, "APP_WEB_ORIGIN") ?? production.web;
  const apiOrigin = originOverride(keys, "APP_API_ORIGIN") ?? production.api;
  return {
    contour,
    channel,
    apiOrigin,
    webOrigin,
    downloadBaseUrl: addressOverride(keys, "APP_DOWNLOAD_BASE_URL")?.replace(/\/+$/, "") ?? null,
    appDownloadPage: addressOverride(keys, "APP_DOWNLOAD_PAGE") ?? `${production.web}/app`,
    telegramBotHandle: nullableString(keys.APP_TELEGRAM_BOT)?.replace(/^@?/, "@") ?? TELEGRAM_BOT,
    pushProviders: [...PUSH_PROVIDERS[contour]],
  };
}

/**
 * The variant to store in the build. A development build for the browser may say "self" for the API origin: it
 * then talks to whatever address serves it, and finds the site there unless it was given another one.
 */
export function resolveStoredVariant(keys: BuildKeys): AppVariant {
  const isOwn = (key: string) => nullableString(keys[key]) === OWN_ORIGIN;
  const kind = resolveBuildKind(keys);
  if (kind !== "dev" || !isOwn("APP_API_ORIGIN")) {
    const variant = resolveVariant(keys);
    if (kind === "release") requireHttps(keys);
    return variant;
  }

  const hasOwnSite = isOwn("APP_WEB_ORIGIN") || nullableString(keys.APP_WEB_ORIGIN) === null;
  const variant = resolveVariant({
    ...keys,
    APP_API_ORIGIN: undefined,
    APP_WEB_ORIGIN: hasOwnSite ? undefined : keys.APP_WEB_ORIGIN,
  });
  return { ...variant, apiOrigin: OWN_ORIGIN, webOrigin: hasOwnSite ? OWN_ORIGIN : variant.webOrigin };
}

/** A development build talks to the portal on the machine that serves it, unless it was given another one. */
export function devApiOrigin(
  machineAddress: string | null | undefined,
  apiOrigin: string,
  productionOrigins: readonly string[],
): string {
  if (!machineAddress || !productionOrigins.includes(apiOrigin) || !URL.canParse(machineAddress))
    return apiOrigin;
  const machine = new URL(machineAddress);
  return isWebAddress(machine) ? `http://${machine.hostname}:${DEV_API_PORT}` : apiOrigin;
}

/** Whether the push service's client configuration knows the application id. */
export function firebaseConfigCovers(config: unknown, androidPackage: string): boolean {
  const clients = entry(config, "client");
  return (
    Array.isArray(clients) &&
    clients.some(
      (client) =>
        entry(entry(entry(client, "client_info"), "android_client_info"), "package_name") === androidPackage,
    )
  );
}

function entry(value: unknown, key: string): unknown {
  return typeof value === "object" && value !== null ? Reflect.get(value, key) : undefined;
}

function choice<T extends string>(keys: BuildKeys, key: string, allowed: readonly T[], absent: T): T {
  const value = nullableString(keys[key]);
  if (value === null) return absent;
  const found = allowed.find((option) => option === value);
  if (found === undefined) {
    throw new Error(`${key}="${value}" не поддерживается, ожидается одно из: ${allowed.join(", ")}`);
  }
  return found;
}

function originOverride(keys: BuildKeys, key: string): string | null {
  const value = nullableString(keys[key]);
  if (value === null) return null;
  const url = webAddress(key, value);
  if (url.pathname !== "/" || url.search !== "" || url.hash !== "") {
    throw new Error(`${key}="${value}": укажите только origin, без пути`);
  }
  return url.origin;
}

function addressOverride(keys: BuildKeys, key: string): string | null {
  const value = nullableString(keys[key]);
  if (value !== null) webAddress(key, value);
  return value;
}

/** Android lets a release speak nothing else: it would install and reach nobody. */
function requireHttps(keys: BuildKeys): void {
  for (const key of ["APP_API_ORIGIN", "APP_DOWNLOAD_BASE_URL"]) {
    const value = nullableString(keys[key]);
    if (value !== null && webAddress(key, value).protocol !== "https:") {
      throw new Error(`${key}="${value}": для релиза нужен https`);
    }
  }
}

function webAddress(key: string, value: string): URL {
  if (!URL.canParse(value)) throw new Error(`${key}="${value}" не является адресом`);
  const url = new URL(value);
  if (!isWebAddress(url)) throw new Error(`${key}="${value}": нужен http или https`);
  return url;
}

function isWebAddress({ protocol }: URL): boolean {
  return protocol === "http:" || protocol === "https:";
}
