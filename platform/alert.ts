import { Alert } from "react-native";

import { alertButtons, backOutButton, type AlertRequest } from "./alert-buttons";

export type { AlertButton, AlertRequest } from "./alert-buttons";

/** The system's own dialog. Without buttons it shows one that closes it. */
export function showAlert(request: AlertRequest): void {
  const buttons = alertButtons(request);
  const backOut = backOutButton(buttons);
  Alert.alert(request.title, request.message, [...buttons], {
    cancelable: backOut !== undefined,
    onDismiss: backOut?.onPress,
  });
}

export type PendingAlert = { request: AlertRequest; close: () => void };

/** The dialog that the app has to draw itself, where the system offers none. */
export function usePendingAlert(): PendingAlert | null {
  return null;
}
