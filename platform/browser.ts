import * as Linking from "expo-linking";
import * as WebBrowser from "expo-web-browser";

export type AuthSessionResult = { kind: "returned"; url: string } | { kind: "dismissed" };

/** Opens the sign-in page in the system's browser sheet and waits for the return to `returnTo`. */
export async function openAuthSession(url: string, returnTo: string): Promise<AuthSessionResult> {
  const result = await WebBrowser.openAuthSessionAsync(url, returnTo);
  return result.type === "success" ? { kind: "returned", url: result.url } : { kind: "dismissed" };
}

/** The in-app browser. Fails when the device has none. */
export async function openBrowser(url: string): Promise<void> {
  await WebBrowser.openBrowserAsync(url);
}

/** The system's link handler. Fails when no app takes the address. */
export async function openLink(url: string): Promise<void> {
  await Linking.openURL(url);
}

/** The app's own page in the system settings. */
export async function openAppSettings(): Promise<void> {
  await Linking.openSettings();
}
