import type { BuildConfig } from "./build-config";

import Constants from "expo-constants";

export const buildPlatform: "android" | "web" = "web";

export function buildConfig(): BuildConfig {
  const config = Constants.expoConfig;
  const variant: unknown = config?.extra?.variant;
  return {
    variant: withOwnOrigin(variant),
    build: config?.extra?.build,
    scheme: config?.scheme,
    version: config?.version,
    androidVersionCode: config?.extra?.versionCode,
  };
}

export function webAuthReturn(): string | null {
  return `${window.location.origin}/auth`;
}

/**
 * A browser build may be served by the very portal it talks to, on whatever port; the build step marks such
 * origins with "self".
 */
function withOwnOrigin(variant: unknown): unknown {
  if (typeof variant !== "object" || variant === null) return variant;
  const own = window.location.origin;
  return Object.fromEntries(
    Object.entries(variant).map(([key, value]) => [key, value === "self" ? own : value]),
  );
}
