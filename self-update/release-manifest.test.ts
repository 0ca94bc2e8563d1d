/*
 * Covers the way from the build's settings to a manifest: the addresses, the parsing of a body,
 * the meaning of a status and the summing up of several results. After these pure parts,
 * fetchAppManifest and fetchManifestFrom run with invented requests, so no network is needed.
 */
import {
  apiManifestUrl,
  classifyManifestResponse,
  combineManifestResults,
  fetchAppManifest,
  fetchManifestFrom,
  manifestTrack,
  manifestUrl,
  parseAppManifest,
} from "./release-manifest";

import type { HttpOperation } from "@/shell/api/http";

const manifest = {
  versionName: "1.2.0",
  versionCode: 10200,
  sizeBytes: 5,
  sha256: "ab".repeat(32),
  url: "https://files.test/app.apk",
  commit: "abc",
  builtAt: "2026-03-02T09:00:00+03:00",
  minAndroid: "7.0",
};
/**
 * The addresses expected below come out only if the slash and the space at the end of apiOrigin
 * are cut off.
 */
const line = { contour: "ru", channel: "site", apiOrigin: "https://api.test/ " } as const;
const both = { ...line, downloadBaseUrl: "https://files.test" };

test("the manifest is read field by field", () => {
  // Comes back equal to the plain manifest: the digest is put into lower case and the unknown
  // field is left out.
  const sent = { ...manifest, sha256: manifest.sha256.toUpperCase(), later: 1 };
  expect(parseAppManifest(sent)).toEqual(manifest);
});

// Each row spoils one field, so the refusal is down to that field. The digests of 63 and 65
// characters stand on both sides of the right length, and the scheme in capitals fails because its
// pattern minds the case.
test.each([
  { versionName: "" },
  { versionCode: "42" },
  { versionCode: 0 },
  { sizeBytes: 1.5 },
  { sha256: "a".repeat(63) },
  { sha256: "a".repeat(65) },
  { url: "HTTPS://files.test/app.apk" },
  { url: "file:///app.apk" },
  { builtAt: "yesterday" },
  { commit: undefined },
  { minAndroid: 7 },
])("a manifest with %p is none", (spoilt) => {
  expect(parseAppManifest({ ...manifest, ...spoilt })).toBeNull();
});

// The track depends on the very end of the address: neither "/testing" nor a folder below "/test"
// counts.
test.each([
  [null, "release"],
  [" https://files.test/test/ ", "test"],
  ["https://files.test/testing", "release"],
  ["https://files.test/test/apks", "release"],
])("the download base %p is of the %s track", (base, track) => {
  expect(manifestTrack(base)).toBe(track);
});

test("each source has its address for this kind of build", () => {
  const variant = { ...line, downloadBaseUrl: "https://files.test/test" };
  expect(apiManifestUrl(variant)).toBe(
    "https://api.test/notifications/app-release/ru-site/latest.json?track=test",
  );
  expect(manifestUrl(variant)).toBe("https://files.test/test/mobile/android/ru-site/latest.json");
  expect(manifestUrl({ ...line, downloadBaseUrl: null })).toBeNull();
});

// The body of 304 is a good manifest, yet only a status from 200 to 299 lets it be read; 201 is as
// good as 200.
test.each([
  [404, "", "not-found"],
  [410, "", "not-found"],
  [503, "", "network"],
  [429, "", "network"],
  [304, JSON.stringify(manifest), "malformed"],
  [200, "", "malformed"],
  [200, "null", "malformed"],
  [201, JSON.stringify(manifest), "ok"],
])("status %p with %p is %s", (status, body, kind) => {
  expect(classifyManifestResponse(status, body).kind).toBe(kind);
});

// The weight decides and not the order: "network" wins although it comes second.
test.each([
  [["not-found", "network"], "network"],
  [["not-found", "malformed"], "malformed"],
  [[], "not-configured"],
] as const)("%p together are %s", (kinds, kind) => {
  expect(combineManifestResults(kinds.map((one) => ({ kind: one })))).toEqual({ kind });
});

test("the second source is asked only when the first has nothing", async () => {
  const asked: string[] = [];
  // Gives out one status per request, in order, and notes the host.
  const serving =
    (...statuses: number[]): HttpOperation =>
    async (url) => {
      asked.push(new URL(url).host);
      return { status: statuses.shift() ?? 0, text: async () => JSON.stringify(manifest) };
    };
  expect(await fetchAppManifest(both, serving(200))).toEqual({ kind: "ok", manifest });
  expect(await fetchAppManifest(both, serving(404, 200))).toEqual({ kind: "ok", manifest });
  expect(await fetchAppManifest({ ...line, apiOrigin: "", downloadBaseUrl: null }, serving())).toEqual({
    kind: "not-configured",
  });
  // The first fetch asks one host, the second both, and the third, which has no address, none.
  expect(asked).toEqual(["api.test", "api.test", "files.test"]);
});

test("a body that never ends counts as no answer", async () => {
  const endless: HttpOperation = async (_url, { signal }) => ({
    status: 200,
    // Only the abort ends this body. If the limit of 5 ms stopped at the headers, the promise
    // would stay open and the test would run into its own time limit.
    text: () =>
      new Promise((_resolve, fail) => signal?.addEventListener("abort", () => fail(new Error("late")))),
  });
  expect(await fetchManifestFrom({ kind: "api", url: "https://api.test" }, endless, 5)).toEqual({
    kind: "network",
  });
});
