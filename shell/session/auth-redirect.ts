import type { SignInProvider } from "./session-context";

import { joinUrl, withQuery } from "@/shell/url";

export const APP_AUTH_REDIRECT = "talinkora://auth";

/** What ties the code that the sign-in page returns to this app (RFC 7636, S256). */
export type PkcePair = { verifier: string; challenge: string };

export type PkceCrypto = {
  randomBytes: (count: number) => Uint8Array;
  /** Standard Base64 of the SHA-256 digest of a text. */
  sha256Base64: (text: string) => string | Promise<string>;
};

export type AuthRedirect =
  { kind: "code"; code: string } | { kind: "error"; message: string } | { kind: "invalid" };

const CODE_MAX_LENGTH = 128;
const ERROR_MAX_LENGTH = 200;
const REFRESH_LEAD_MS = 60_000;

export function readJwtExpiryMs(token: string): number | null {
  const [, payload, signature, ...rest] = token.split(".");
  if (payload === undefined || signature === undefined || rest.length > 0) return null;
  try {
    const base64 = payload.replace(/-/g, "+").replace(/_/g, "/");
    const claims: unknown = JSON.parse(atob(base64.padEnd(Math.ceil(base64.length / 4) * 4, "=")));
    if (typeof claims !== "object" || claims === null || !("exp" in claims)) return null;
    return typeof claims.exp === "number" && Number.isFinite(claims.exp) ? claims.exp * 1000 : null;
  } catch {
    return null;
  }
}

/** 0 when the refresh is due, or the token doesn't tell. */
export function msUntilRefresh(token: string | null, now: number, leadMs = REFRESH_LEAD_MS): number {
  const expiry = token === null ? null : readJwtExpiryMs(token);
  return expiry === null ? 0 : Math.max(0, expiry - leadMs - now);
}

export function buildLoginUrl(
  apiOrigin: string,
  provider: SignInProvider,
  challenge: string,
  authRedirect = APP_AUTH_REDIRECT,
): string {
  const query = { app_redirect: authRedirect, app_challenge: challenge };
  return withQuery(joinUrl(apiOrigin, `/auth/${provider}`), query);
}

export function parseAuthRedirect(address: string, authRedirect = APP_AUTH_REDIRECT): AuthRedirect {
  if (!URL.canParse(address)) return { kind: "invalid" };
  const { protocol, host, pathname, searchParams } = new URL(address);
  if (`${protocol}//${host}${pathname === "/" ? "" : pathname}` !== authRedirect) return { kind: "invalid" };
  const code = searchParams.get("code");
  if (code && code.length <= CODE_MAX_LENGTH) return { kind: "code", code };
  const message = searchParams.get("error");
  return message ? { kind: "error", message: message.slice(0, ERROR_MAX_LENGTH) } : { kind: "invalid" };
}

export async function createPkcePair(crypto: PkceCrypto): Promise<PkcePair> {
  const verifier = bytesToBase64Url(crypto.randomBytes(32));
  return { verifier, challenge: base64ToBase64Url(await crypto.sha256Base64(verifier)) };
}

export function bytesToBase64Url(bytes: Uint8Array): string {
  return base64ToBase64Url(btoa(String.fromCharCode(...bytes)));
}

export function base64ToBase64Url(base64: string): string {
  return base64.replace(/=+$/, "").replace(/\+/g, "-").replace(/\//g, "_");
}
