import {
  deleteToken,
  getInitialNotification,
  getMessaging,
  getToken,
  onMessage,
  onNotificationOpenedApp,
  onTokenRefresh,
  setBackgroundMessageHandler,
} from "@react-native-firebase/messaging";

export type PushMessage = {
  messageId?: string;
  data?: Record<string, unknown>;
  notification?: { title?: string; body?: string };
};

type Messaging = ReturnType<typeof getMessaging>;

let warned = false;

/** A build without the push service's client configuration runs all the same, only without pushes. */
function messaging(): Messaging | null {
  try {
    return getMessaging();
  } catch (error) {
    if (!warned) console.warn("[push]", error instanceof Error ? error.message : String(error));
    warned = true;
    return null;
  }
}

const noSubscription = () => undefined;

export async function getPushToken(): Promise<string> {
  const service = messaging();
  return service ? getToken(service) : "";
}

/** The service forgets the token, so nothing more reaches this installation under it. */
export async function deletePushToken(): Promise<void> {
  const service = messaging();
  if (service) await deleteToken(service);
}

export function onPushTokenRefresh(listener: (token: string) => void): () => void {
  const service = messaging();
  return service ? onTokenRefresh(service, listener) : noSubscription;
}

/** Messages that arrive while the app is in front. */
export function onForegroundPush(listener: (message: PushMessage) => void): () => void {
  const service = messaging();
  return service ? onMessage(service, (message) => listener(message)) : noSubscription;
}

/** Messages that arrive while the app is in the background or closed. One handler for the whole process. */
export function handleBackgroundPushes(handler: (message: PushMessage) => Promise<void>): void {
  const service = messaging();
  if (service) setBackgroundMessageHandler(service, (message) => handler(message));
}

/** The message whose notification started the app from a closed state. */
export async function getInitialPush(): Promise<PushMessage | null> {
  const service = messaging();
  return service ? getInitialNotification(service) : null;
}

/** Messages whose notification brought the app back from the background. */
export function onPushOpened(listener: (message: PushMessage) => void): () => void {
  const service = messaging();
  return service ? onNotificationOpenedApp(service, (message) => listener(message)) : noSubscription;
}
