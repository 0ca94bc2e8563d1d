/*
 * Finds out which version is published for a build. The variant gives up to two addresses, which
 * are asked in turn; the first good manifest ends the search, and otherwise the failures are
 * weighed into one result. Each body has to pass manifestSchema before its fields are used, which
 * also puts the digest into one spelling. Bad replies and lost connections come back as results,
 * not as exceptions.
 */
import * as v from "valibot";

import { read } from "@/shell/api/schema";
import { type HttpOperation, sendHttp } from "@/shell/api/http";
import { joinUrl } from "@/shell/url";
import type { AppVariant } from "@/shell/variant/app-variant";

const someText = v.pipe(v.string(), v.nonEmpty());
/**
 * Refuses 0, 1.5 and the text "42" alike; nothing is converted.
 */
const wholeAboveZero = v.pipe(v.number(), v.safeInteger(), v.minValue(1));

const manifestSchema = v.object({
  versionName: someText,
  versionCode: wholeAboveZero,
  sizeBytes: wholeAboveZero,
  sha256: v.pipe(
    v.string(),
    v.regex(/^[\da-f]{64}$/i),
    v.transform((digest) => digest.toLowerCase()),
  ),
  url: v.pipe(v.string(), v.regex(/^https?:\/\//)),
  commit: someText,
  builtAt: v.pipe(
    v.string(),
    v.check((date) => /^\d{4}-\d{2}-\d{2}/.test(date) && !Number.isNaN(Date.parse(date))),
  ),
  minAndroid: someText,
});

/** The newest version that the portal has published for this kind of build. */
export type AppManifest = v.InferOutput<typeof manifestSchema>;

export type ManifestSource = { kind: "api" | "direct"; url: string };

/**
 * "not-configured" doesn't come from a request: it means that there was no source to ask.
 */
type ManifestFailure = "network" | "malformed" | "not-found" | "not-configured";
export type ManifestFetchResult = { kind: "ok"; manifest: AppManifest } | { kind: ManifestFailure };

type ReleaseLine = Pick<AppVariant, "contour" | "channel" | "apiOrigin" | "downloadBaseUrl">;

const API_MANIFEST_TIMEOUT_MS = 8000;
const MANIFEST_TIMEOUT_MS = 15_000;
/**
 * The sources are asked in turn, so with both silent a fetch can take 8 + 15 = 23 seconds.
 */
const TIMEOUT_MS = { api: API_MANIFEST_TIMEOUT_MS, direct: MANIFEST_TIMEOUT_MS };

/** What a member is told when no source has answered: the first of these that happened. */
const FAILURES_BY_WEIGHT = ["network", "malformed", "not-found"] as const;

export function parseAppManifest(value: unknown): AppManifest | null {
  return read(manifestSchema, value);
}

function baseAddress(address: string | null): string | null {
  return address?.trim().replace(/\/+$/, "") || null;
}

export function manifestTrack(downloadBaseUrl: string | null): "test" | "release" {
  return baseAddress(downloadBaseUrl)?.endsWith("/test") ? "test" : "release";
}

const lineFile = ({ contour, channel }: ReleaseLine) => `${contour}-${channel}/latest.json`;

/**
 * The track is read from downloadBaseUrl although the address is built on apiOrigin. Without a
 * download base the address has no track query.
 */
export function apiManifestUrl(variant: ReleaseLine): string | null {
  const origin = baseAddress(variant.apiOrigin);
  if (origin === null) return null;
  const query = manifestTrack(variant.downloadBaseUrl) === "test" ? "?track=test" : "";
  return joinUrl(origin, `notifications/app-release/${lineFile(variant)}${query}`);
}

export function manifestUrl(variant: ReleaseLine): string | null {
  const base = baseAddress(variant.downloadBaseUrl);
  return base === null ? null : joinUrl(base, `mobile/android/${lineFile(variant)}`);
}

/**
 * The order counts: fetchAppManifest stops at the first good answer, so the direct address is
 * asked only after the api has failed.
 */
export function manifestSources(variant: ReleaseLine): ManifestSource[] {
  const api = apiManifestUrl(variant);
  const direct = manifestUrl(variant);
  return [
    ...(api === null ? [] : [{ kind: "api" as const, url: api }]),
    ...(direct === null ? [] : [{ kind: "direct" as const, url: direct }]),
  ];
}

/**
 * The two checks above the parsing pick out a missing manifest and trouble that may pass. What
 * remains outside 200 to 299, such as 304 or 400, is malformed whatever its body says.
 */
export function classifyManifestResponse(status: number, body: string): ManifestFetchResult {
  if ([403, 404, 410].includes(status)) return { kind: "not-found" };
  if (status >= 500 || status === 408 || status === 429) return { kind: "network" };
  const manifest = status >= 200 && status < 300 ? parseAppManifest(parseJson(body)) : null;
  return manifest ? { kind: "ok", manifest } : { kind: "malformed" };
}

function parseJson(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    // The schema refuses null, so a broken body ends as malformed, like the body "null".
    return null;
  }
}

export function combineManifestResults(results: readonly ManifestFetchResult[]): ManifestFetchResult {
  const found = results.find(({ kind }) => kind === "ok");
  // Searches by weight first: with "not-found" from one source and "network" from the other the
  // result is "network". An empty list finds nothing and becomes "not-configured".
  const failure = FAILURES_BY_WEIGHT.find((weight) => results.some(({ kind }) => kind === weight));
  return found ?? { kind: failure ?? "not-configured" };
}

/** Never fails. The time limit holds for the whole answer, its body included. */
export async function fetchManifestFrom(
  { url }: ManifestSource,
  request: HttpOperation,
  timeoutMs: number,
): Promise<ManifestFetchResult> {
  const limit = new AbortController();
  const timer = setTimeout(() => limit.abort(), timeoutMs);
  try {
    const reply = await request(url, {
      method: "GET",
      headers: { Accept: "application/json" },
      signal: limit.signal,
      credentials: "omit",
    });
    const body = await reply.text();
    return classifyManifestResponse(reply.status, body);
  } catch {
    // The abort by the timer lands here too, so a source that is too slow looks like one that
    // can't be reached.
    return { kind: "network" };
  } finally {
    clearTimeout(timer);
  }
}

/** Asks one source after another, without a token: an app that can't sign in any more may still renew itself. */
export async function fetchAppManifest(
  variant: ReleaseLine,
  request: HttpOperation = sendHttp,
  timeoutMs?: number,
): Promise<ManifestFetchResult> {
  const results: ManifestFetchResult[] = [];
  for (const source of manifestSources(variant)) {
    // A time limit from the caller replaces both of the usual ones.
    const result = await fetchManifestFrom(source, request, timeoutMs ?? TIMEOUT_MS[source.kind]);
    if (result.kind === "ok") return result;
    results.push(result);
  }
  return combineManifestResults(results);
}
