import type { Engine } from "./engine";
import { expoModules } from "./expo-modules";
import { EventEmitter, NativeModule, SharedObject, SharedRef } from "./expo-objects";
import { libraryModules } from "./library-modules";
import { nativeModules } from "./native-module";
import type { Network } from "./network";
import { type CallInterface, ownModules } from "./own-modules";
import { reactNativeModules } from "./react-native-modules";
import type { Scheduler } from "./scheduler";
import type { Screen } from "./screen";

export type PhoneParts = {
  engine: Engine;
  network: Network;
  screen: Screen;
  scheduler: Scheduler;
  calls: CallInterface;
  settings: object;
  stored: Map<string, string>;
  isInFront: () => boolean;
  onTaskEnd: (id: number) => void;
  /** The app has sent the member to the browser. */
  onPageOpened: (url: string) => void;
};

/** All that the app finds on a phone beside JavaScript itself, by the names of its globals. */
export function nativeSide(parts: PhoneParts): object {
  const { engine, screen, scheduler, calls } = parts;
  const expo = { ...expoModules(parts), ...ownModules(calls) };
  // Expo looks there once more for a module that it lacks.
  const lacking = Object.fromEntries(Object.entries(expo).filter(([, members]) => members === null));
  const empty = () => engine.own({});
  return {
    nativeModuleProxy: nativeModules(engine, {
      ...reactNativeModules(parts),
      ...libraryModules(engine),
      ...lacking,
    }),
    nativeFabricUIManager: screen.native,
    nativeRuntimeScheduler: scheduler.native,
    RN$LegacyInterop_UIManager_getConstants: empty,
    RN$LegacyInterop_UIManager_getConstantsForViewManager: empty,
    RN$LegacyInterop_UIManager_getDefaultEventTypes: empty,
    expo: {
      ...{ EventEmitter, NativeModule, SharedObject, SharedRef },
      modules: nativeModules(engine, expo, () => new NativeModule()),
      getViewConfig: () => engine.own({ validAttributes: {}, directEventTypes: {} }),
    },
  };
}
