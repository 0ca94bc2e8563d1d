import type { PushMessage } from "./push-messaging";

import { buildConfig } from "./build-config";
import { isSwitchedOff } from "./switched-off";

/**
 * A web page gets no pushes from the phone's push service. The development portal offers a stream of them
 * instead, one per device token; a portal without it answers with an error, and nothing more happens.
 */
const TOKEN_KEY = "talinkora.push.browser-token";
const listeners = new Set<(message: PushMessage) => void>();
let stream: { source: EventSource; token: string } | null = null;

function portalOrigin(): string | null {
  const { variant } = buildConfig();
  if (typeof variant !== "object" || variant === null || !("apiOrigin" in variant)) return null;
  return typeof variant.apiOrigin === "string" ? variant.apiOrigin : null;
}

function listenTo(token: string): void {
  const origin = portalOrigin();
  if (origin === null || stream?.token === token) return;
  stream?.source.close();
  const source = new EventSource(`${origin}/demo/pushes?token=${encodeURIComponent(token)}`);
  stream = { source, token };
  source.addEventListener("push", (event) => {
    const message = readMessage(event.data);
    if (message) for (const listener of [...listeners]) listener(message);
  });
}

function readMessage(text: string): PushMessage | null {
  try {
    const message: unknown = JSON.parse(text);
    return typeof message === "object" ? message : null;
  } catch {
    return null;
  }
}

export async function getPushToken(): Promise<string> {
  if (isSwitchedOff("push-service")) return "";
  const token = window.localStorage.getItem(TOKEN_KEY) ?? `browser-${window.crypto.randomUUID()}`;
  window.localStorage.setItem(TOKEN_KEY, token);
  listenTo(token);
  return token;
}

export async function deletePushToken(): Promise<void> {
  window.localStorage.removeItem(TOKEN_KEY);
  stream?.source.close();
  stream = null;
}

export function onPushTokenRefresh(_listener: (token: string) => void): () => void {
  return () => undefined;
}

export function onForegroundPush(listener: (message: PushMessage) => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

export function handleBackgroundPushes(_handler: (message: PushMessage) => Promise<void>): void {}

export async function getInitialPush(): Promise<PushMessage | null> {
  return null;
}

export function onPushOpened(_listener: (message: PushMessage) => void): () => void {
  return () => undefined;
}
