import Constants from "expo-constants";

/** Which of the two builds this is, for rules that differ between them. */
export const buildPlatform: "android" | "web" = "android";

/** What the build step stored. Read as it stands; the readers check every value. */
export type BuildConfig = {
  variant: unknown;
  build: unknown;
  scheme: unknown;
  version: unknown;
  androidVersionCode: unknown;
};

export function buildConfig(): BuildConfig {
  const config = Constants.expoConfig;
  return {
    variant: config?.extra?.variant,
    build: config?.extra?.build,
    scheme: config?.scheme,
    version: config?.version,
    androidVersionCode: config?.android?.versionCode,
  };
}

/** The address the sign-in page returns to where that is not the app's URL scheme. */
export function webAuthReturn(): string | null {
  return null;
}
