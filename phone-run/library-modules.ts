import type { Engine } from "./engine";
import { nativeModule, silent, silentLater } from "./native-module";
import { INSETS, WINDOW } from "./screen";

const noListeners = silent("addListener", "removeListeners");
const firebaseApp = {
  appConfig: { name: "[DEFAULT]", automaticDataCollectionEnabled: true },
  options: { apiKey: "key", appId: "1:1:android:1", projectId: "project", messagingSenderId: "1" },
};

export const PUSH_TOKEN = "phone-run";

/** Modules of the packages that the app has from others than Expo. */
export function libraryModules(engine: Engine) {
  const constants = (values: object) => ({ getConstants: () => engine.own(values) });
  return {
    InCallManager: {
      ...noListeners,
      ...silent("start", "stop", "setKeepScreenOn", "setSpeakerphoneOn", "setForceSpeakerphoneOn"),
      ...silent("startProximitySensor", "stopProximitySensor", "turnScreenOn", "turnScreenOff", "pokeScreen"),
      chooseAudioRoute: async () =>
        engine.own({
          availableAudioDeviceList: '["EARPIECE","SPEAKER_PHONE"]',
          selectedAudioDevice: "EARPIECE",
        }),
    },
    KeyboardController: {
      ...constants({}),
      ...noListeners,
      ...silent("preload", "setDefaultMode", "setInputMode", "dismiss", "setFocusTo"),
      viewPositionInWindow: async () => engine.own({ x: 0, y: 0, ...WINDOW }),
    },
    NativeRNFBTurboApp: {
      ...constants({ NATIVE_FIREBASE_APPS: [firebaseApp], FIREBASE_RAW_JSON: "{}" }),
      ...noListeners,
      ...silentLater("eventsNotifyReady", "eventsAddListener", "eventsRemoveListener"),
    },
    NativeRNFBTurboMessaging: {
      ...constants({ isAutoInitEnabled: true, isRegisteredForRemoteNotifications: true }),
      getToken: async () => PUSH_TOKEN,
      getInitialNotification: async () => null,
      ...silentLater("deleteToken", "signalBackgroundMessageHandlerSet", "completeNotificationProcessing"),
    },
    ReanimatedModule: {
      installTurboModule: () => {
        engine.globals.__reanimatedModuleProxy = nativeModule(engine, "reanimated", {
          getSettledUpdates: () => engine.own([]),
          // With this one the app asks the second thread for a value only after that has changed it.
          getStaticFeatureFlag: (name: string) => name === "USE_SYNCHRONIZABLE_FOR_MUTABLES",
          ...silent(
            ...["registerEventHandler", "unregisterEventHandler", "setShouldAnimateExitingForTag"],
            ...["configureLayoutAnimationBatch", "markNodeAsRemovable", "unmarkNodeAsRemovable"],
            ...["subscribeForKeyboardEvents", "unsubscribeFromKeyboardEvents", "setDynamicFeatureFlag"],
          ),
        });
        return true;
      },
    },
    RNCSafeAreaContext: constants({
      initialWindowMetrics: { insets: INSETS, frame: { x: 0, y: 0, ...WINDOW } },
    }),
    RNGestureHandlerModule: {
      install: () => true,
      ...silent(
        ...["createGestureHandler", "attachGestureHandler", "updateGestureHandler", "dropGestureHandler"],
        "flushOperations",
      ),
    },
    RNSModule: {},
    WebRTCModule: {
      ...noListeners,
      getUserMedia: (_wanted: object, give: (...stream: unknown[]) => void) =>
        give("stream", engine.own([{ id: "microphone", kind: "audio", enabled: true, readyState: "live" }])),
      ...silent("mediaStreamCreate", "mediaStreamAddTrack", "mediaStreamRemoveTrack", "mediaStreamRelease"),
      ...silent("mediaStreamTrackSetEnabled", "mediaStreamTrackRelease"),
    },
    WorkletsModule: {
      installTurboModule: () => {
        engine.globals.__workletsModuleProxy = nativeModule(engine, "worklets", secondThread());
        return true;
      },
      start: () => undefined,
    },
  };
}

/**
 * What libraries hand to the phone's second thread, as animations do. It is taken over and never runs there.
 */
function secondThread(): object {
  const kept = (name: string) => [`createSerializable${name}`, () => ({})];
  return {
    ...Object.fromEntries(
      [
        ...["Null", "Undefined", "Boolean", "String", "Number", "BigInt", "Object", "HostObject", "Array"],
        ...["Map", "Set", "Error", "RegExp", "Initializer", "NonWorkletFunction", "Worklet", "LEGACY"],
        "TurboModuleLike",
      ].map(kept),
    ),
    createShareable: () => ({}),
    createSynchronizable: () => ({}),
    ...silent("loadUnpackers", "getStaticFeatureFlag", "scheduleOnUI", "runOnUISync"),
    ...silent("synchronizableGetBlocking", "getUIRuntimeHolder", "getUISchedulerHolder"),
  };
}
