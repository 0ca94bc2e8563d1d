import "tsx/cjs";

import { execFileSync } from "node:child_process";
import { existsSync, readFileSync } from "node:fs";

import type { ExpoConfig } from "expo/config";
import {
  AndroidConfig,
  withAndroidColors,
  withAndroidColorsNight,
  withAndroidStyles,
} from "expo/config-plugins";

import { withCalls } from "./modules/calls/with-calls";
import { version } from "./package.json";
import { withOwnSigning } from "./scripts/with-own-signing";
import { withRoomyGradle } from "./scripts/with-roomy-gradle";
import {
  appIdentity,
  devApiOrigin,
  firebaseConfigCovers,
  resolveBuildKind,
  resolveStoredVariant,
} from "./shell/variant/build-keys";
import { PRODUCTION_API_ORIGINS } from "./shell/variant/production-origins";
import { versionCodeOf } from "./shell/variant/version-code";
import { dark, light } from "./shell/ui/theme";

const FIREBASE_CONFIG = "./google-services.json";
const INSTALL_PACKAGES = "android.permission.REQUEST_INSTALL_PACKAGES";

const versionCode = versionCodeOf(version);
const kind = resolveBuildKind(process.env);
const { name, scheme, androidPackage } = appIdentity(kind);
const variant = resolveStoredVariant(process.env);
if (kind === "dev") {
  variant.apiOrigin = devApiOrigin(developmentMachine(), variant.apiOrigin, PRODUCTION_API_ORIGINS);
}
/** A development portal speaks plain HTTP, which Android otherwise refuses. */
const developmentBuild = { usesCleartextTraffic: true };
const releaseBuild = {
  usesCleartextTraffic: false,
  // Only emulators have other processors, and what they need would double the download.
  buildArchs: ["armeabi-v7a", "arm64-v8a"],
  // Packs the libraries smaller. The store does that by itself, and better.
  useLegacyPackaging: variant.channel === "site",
};
const hasFirebase =
  existsSync(FIREBASE_CONFIG) &&
  firebaseConfigCovers(JSON.parse(readFileSync(FIREBASE_CONFIG, "utf8")), androidPackage);

const config: ExpoConfig = {
  name,
  slug: "talinkora",
  version,
  scheme,
  platforms: ["android", "web"],
  orientation: "portrait",
  userInterfaceStyle: "automatic",
  icon: "./assets/icon.png",
  web: { bundler: "metro", output: "single", favicon: "./assets/favicon.png", lang: "ru" },
  android: {
    package: androidPackage,
    versionCode,
    // Nothing of it may come back on another phone: neither the sign-in nor the address for pushes.
    allowBackup: false,
    // What libraries ask for on account of parts that the app leaves alone.
    blockedPermissions: [
      "android.permission.ACCESS_WIFI_STATE",
      "android.permission.READ_EXTERNAL_STORAGE",
      "android.permission.RECEIVE_BOOT_COMPLETED",
      "android.permission.SYSTEM_ALERT_WINDOW",
    ],
    adaptiveIcon: {
      foregroundImage: "./assets/adaptive-icon.png",
      monochromeImage: "./assets/adaptive-icon.png",
      backgroundColor: dark.bg0,
    },
    // Only an app from the site renews itself.
    ...(variant.channel === "site" && { permissions: [INSTALL_PACKAGES] }),
    ...(hasFirebase && { googleServicesFile: FIREBASE_CONFIG }),
  },
  plugins: [
    // Only a browser has to fetch the code of a screen, so there each comes when it is opened.
    ["expo-router", { sitemap: false, asyncRoutes: { web: "production", default: false } }],
    "expo-secure-store",
    "expo-asset",
    "expo-font",
    "expo-image",
    "expo-audio",
    ["expo-camera", { recordAudioAndroid: false }],
    "expo-image-picker",
    "expo-document-picker",
    "expo-file-system",
    "expo-web-browser",
    "expo-status-bar",
    "expo-system-ui",
    ["expo-notifications", { icon: "./assets/notification-icon.png" }],
    [
      "expo-splash-screen",
      {
        image: "./assets/splash-icon.png",
        imageWidth: 200,
        backgroundColor: light.bg0,
        dark: { image: "./assets/splash-icon.png", backgroundColor: dark.bg0 },
      },
    ],
    ["expo-build-properties", { android: kind === "dev" ? developmentBuild : releaseBuild }],
    ...(hasFirebase ? ["@react-native-firebase/app"] : []),
  ],
  experiments: { reactCompiler: true },
  extra: {
    variant,
    // The browser build is given nothing of what stands under "android".
    versionCode,
    build: { builtAt: process.env.APP_BUILD_AT || new Date().toISOString(), commit: currentCommit() },
  },
};

const complete = withRoomyGradle(withCalls(withAppColors(config)));
export default kind === "release" ? withOwnSigning(complete) : complete;

/** For what the system draws itself: dialogs, text cursors and handles, and what shows before a screen does. */
function withAppColors(plain: ExpoConfig): ExpoConfig {
  const { Colors, Styles } = AndroidConfig;
  const day = withAndroidColors(plain, (mod) => {
    mod.modResults = Colors.assignColorValue(mod.modResults, { name: "accent", value: light.magenta });
    return mod;
  });
  const night = withAndroidColorsNight(day, (mod) => {
    mod.modResults = Colors.assignColorValue(mod.modResults, { name: "accent", value: dark.magenta });
    return mod;
  });
  return withAndroidStyles(night, (mod) => {
    const set = (name: string, value: string) => {
      const item = { add: true, parent: Styles.getAppThemeGroup(), name, value };
      mod.modResults = Styles.assignStylesValue(mod.modResults, item);
    };
    set("colorAccent", "@color/accent");
    set("android:windowBackground", "@color/splashscreen_background");
    return mod;
  });
}

/** The address under which phones reach the machine that serves a development build, when it was given one. */
function developmentMachine(): string | null {
  const { EXPO_PACKAGER_PROXY_URL: proxy, REACT_NATIVE_PACKAGER_HOSTNAME: host } = process.env;
  return proxy || (host ? `http://${host}` : null);
}

function currentCommit(): string | null {
  try {
    const git = ["rev-parse", "--short", "HEAD"];
    return execFileSync("git", git, { encoding: "utf8", stdio: ["ignore", "pipe", "ignore"] }).trim() || null;
  } catch {
    return null;
  }
}
