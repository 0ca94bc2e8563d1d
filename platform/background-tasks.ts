import { AppRegistry } from "react-native";

/** A task that the native side starts by name, with no screen needed. */
export function registerBackgroundTask(name: string, task: (payload: unknown) => Promise<void>): void {
  AppRegistry.registerHeadlessTask(name, () => task);
}
