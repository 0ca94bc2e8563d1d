import { createHash, randomFillSync } from "node:crypto";

import { SharedObject, SharedRef } from "./expo-objects";
import { openEnded, silent, silentLater } from "./native-module";
import type { PhoneParts } from "./native-side";

const FILES = {
  documentDirectory: "file:///data/files/",
  cacheDirectory: "file:///data/cache/",
  bundleDirectory: "asset:///",
};
const granted = { status: "granted", granted: true, canAskAgain: true, expires: "never" };

/** Plays nothing. */
class AudioPlayer extends SharedObject {
  play(): void {}
  pause(): void {}
  remove(): void {}
}

/** Holds nothing. */
class FileSystemDirectory extends SharedObject {
  validatePath(): void {}
  listAsRecords(): never[] {
    return [];
  }
}

/** Expo's modules. */
export function expoModules({ engine, network, settings, stored, onPageOpened }: PhoneParts) {
  const later = (value: unknown) => async () => engine.own(value);
  return {
    ExpoAsset: { downloadAsync: async (url: string) => url },
    ExpoAudio: {
      AudioPlayer,
      AudioPlaylist: SharedObject,
      AudioRecorder: SharedObject,
      ...silentLater("setAudioModeAsync"),
    },
    ExpoCamera: {
      Type: undefined,
      FlashMode: undefined,
      Picture: SharedRef,
      isModernBarcodeScannerAvailable: true,
      getCameraPermissionsAsync: later(granted),
      requestCameraPermissionsAsync: later(granted),
    },
    ExpoCrypto: {
      getRandomValues: (values: Uint8Array) => void randomFillSync(values),
      digestStringAsync: async (_algorithm: string, text: string) =>
        createHash("sha256").update(text).digest("base64"),
    },
    ExpoCryptoAES: { EncryptionKey: SharedObject, SealedData: SharedObject },
    ExpoFetchModule: network.expoFetch(),
    ExpoFontLoader: { getLoadedFonts: () => engine.own([]), ...silentLater("loadAsync") },
    ExpoHaptics: silentLater("impactAsync", "notificationAsync", "selectionAsync", "performHapticsAsync"),
    ExpoImage: { Image: SharedRef, prefetch: async () => true, clearDiskCache: async () => true },
    ExpoKeepAwake: silentLater("activate", "deactivate"),
    ExpoNavigationBar: silentLater("setStyle", "setHidden"),
    ExpoNetwork: {
      getNetworkStateAsync: later({ type: "WIFI", isConnected: true, isInternetReachable: true }),
    },
    ExpoNotificationChannelManager: {
      getNotificationChannelAsync: async () => null,
      ...silentLater("setNotificationChannelAsync"),
    },
    ExpoNotificationPermissionsModule: {
      getPermissionsAsync: later(granted),
      requestPermissionsAsync: later(granted),
    },
    ExpoNotificationPresenter: silentLater("dismissAllNotificationsAsync"),
    ExpoNotificationsEmitter: { getLastNotificationResponse: () => null },
    ExpoNotificationsHandlerModule: silentLater("handleNotificationAsync"),
    ExpoSecureStore: {
      getValueWithKeySync: (key: string) => stored.get(key) ?? null,
      setValueWithKeySync: (value: string, key: string) => void stored.set(key, value),
      getValueWithKeyAsync: async (key: string) => stored.get(key) ?? null,
      setValueWithKeyAsync: async (value: string, key: string) => void stored.set(key, value),
      deleteValueWithKeyAsync: async (key: string) => void stored.delete(key),
    },
    ExpoSplashScreen: {
      ...silent("hide"),
      ...silentLater("preventAutoHideAsync", "internalPreventAutoHideAsync", "internalMaybeHideAsync"),
    },
    ExpoWebBrowser: {
      async openBrowserAsync(url: string) {
        onPageOpened(url);
        return engine.own({ type: "opened" });
      },
      // Other systems have it.
      dismissBrowser: undefined,
    },
    ExponentConstants: openEnded({ manifest: JSON.stringify(settings), executionEnvironment: "bare" }),
    ExponentFileSystem: { ...FILES, readDirectoryAsync: later([]), ...silentLater("deleteAsync") },
    FileSystem: { ...FILES, FileSystemDirectory, FileSystemFile: SharedObject },
    /** What only a development build or another app has. */
    EXDevLauncher: null,
    ExpoGo: null,
    ExpoObserve: null,
    ExpoUpdates: null,
    NativeModulesProxy: null,
  };
}
