import * as SecureStore from "expo-secure-store";

/** What `storeCallMark` kept last, also by the app's former run; "" when there is nothing. */
export function loadCallMark(key: string): string {
  return SecureStore.getItem(key) ?? "";
}

/** Done when it returns: a call that has just ended must not come back with the next start. */
export function storeCallMark(key: string, text: string): void {
  SecureStore.setItem(key, text);
}
