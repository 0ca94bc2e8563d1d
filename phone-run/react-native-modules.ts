import { openEnded, silent, silentLater } from "./native-module";
import type { PhoneParts } from "./native-side";
import { INSETS, WINDOW } from "./screen";

type Answer = (value: unknown) => void;

const noListeners = silent("addListener", "removeListeners");
const answers = (value: unknown) => (answer: Answer) => answer(value);

/** React Native's own modules, by the names under which it asks for them. */
export function reactNativeModules({ engine, network, screen, isInFront, onTaskEnd }: PhoneParts) {
  const constants = (values: object) => ({ getConstants: () => engine.own(values) });
  const display = { ...WINDOW, scale: 2.6, fontScale: 1, densityDpi: 420 };
  const appState = () => (isInFront() ? "active" : "background");
  return {
    AccessibilityInfo: {
      isReduceMotionEnabled: answers(false),
      isTouchExplorationEnabled: answers(false),
      ...silent("announceForAccessibility", "setAccessibilityFocus"),
    },
    AppState: {
      getConstants: () => engine.own({ initialAppState: appState() }),
      getCurrentAppState: (answer: Answer) => answer(engine.own({ app_state: appState() })),
      ...noListeners,
    },
    Appearance: { getColorScheme: () => "light", setColorScheme: () => undefined, ...noListeners },
    BlobModule: {
      ...constants({ BLOB_URI_SCHEME: "content", BLOB_URI_HOST: "talinkora.blobs" }),
      ...silent("addNetworkingHandler", "createFromParts", "release"),
    },
    DeviceInfo: constants({
      Dimensions: { windowPhysicalPixels: display, screenPhysicalPixels: display },
      isEdgeToEdge: true,
    }),
    HeadlessJsTaskSupport: { notifyTaskFinished: onTaskEnd, notifyTaskRetry: async () => false },
    I18nManager: constants({ isRTL: false, doLeftAndRightSwapInRTL: true, localeIdentifier: "ru_RU" }),
    IntentAndroid: { getInitialURL: async () => null, ...silentLater("openURL", "openSettings") },
    NativeAnimatedModule: {
      ...noListeners,
      ...silent(
        ...["startOperationBatch", "finishOperationBatch", "queueAndExecuteBatchedOperations"],
        ...["createAnimatedNode", "updateAnimatedNodeConfig", "dropAnimatedNode", "restoreDefaultValues"],
        ...["connectAnimatedNodes", "disconnectAnimatedNodes", "getValue"],
        ...["connectAnimatedNodeToView", "disconnectAnimatedNodeFromView"],
        ...["addAnimatedEventToView", "removeAnimatedEventFromView"],
        ...["startListeningToAnimatedNodeValue", "stopListeningToAnimatedNodeValue"],
        ...["setAnimatedNodeValue", "setAnimatedNodeOffset", "flattenAnimatedNodeOffset"],
        ...["extractAnimatedNodeOffset", "startAnimatingNode", "stopAnimation"],
      ),
    },
    NativeDOMCxx: { linkRootNode: () => undefined, ...screen.native },
    NativeMicrotasksCxx: {
      queueMicrotask: (work: () => void) => queueMicrotask(() => engine.attempt(work)),
    },
    /** Each flag stands as React Native has it by itself. */
    NativeReactNativeFeatureFlagsCxx: openEnded({}),
    Networking: network.networking,
    PermissionsAndroid: {
      checkPermission: async () => true,
      requestPermission: async () => "granted",
      requestMultiplePermissions: async (names: string[]) =>
        engine.own(Object.fromEntries(names.map((name) => [name, "granted"]))),
    },
    PlatformConstants: openEnded(
      constants({
        Version: 34,
        Release: "14",
        Model: "Phone",
        reactNativeVersion: { major: 0, minor: 0, patch: 0, prerelease: null },
        uiMode: "normal",
        isTesting: false,
      }),
    ),
    SoundManager: silent("playTouchSound"),
    SourceCode: constants({ scriptURL: "assets://index.android.bundle" }),
    StatusBarManager: {
      ...constants({ HEIGHT: INSETS.top, DEFAULT_BACKGROUND_COLOR: 0 }),
      ...silent("setColor", "setHidden", "setStyle", "setTranslucent"),
    },
    Vibration: silent("vibrate", "vibrateByPattern", "cancel"),
    /** What only a development build or another system has. */
    NativePerformanceCxx: null,
    NativeUnimoduleProxy: null,
    RNEdgeToEdge: null,
  };
}
