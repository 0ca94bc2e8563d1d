import Constants from "expo-constants";

/** What the build step stored. Read as it stands; the readers check every value. */
export type BuildConfig = {
  variant: unknown;
  build: unknown;
  scheme: unknown;
  androidVersionCode: unknown;
};

export function buildConfig(): BuildConfig {
  const config = Constants.expoConfig;
  return {
    variant: config?.extra?.variant,
    build: config?.extra?.build,
    scheme: config?.scheme,
    androidVersionCode: config?.android?.versionCode,
  };
}

/** The address the sign-in page returns to where that is not the app's URL scheme. */
export function webAuthReturn(): string | null {
  return null;
}
