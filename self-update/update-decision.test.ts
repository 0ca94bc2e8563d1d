/*
 * Checks which kind `decideUpdate` returns for given version codes, and what a stored dismissal is
 * read as. The storage is a mock that answers each case once, so the real reader runs on the given
 * string.
 */
import type { AppManifest } from "./release-manifest";
import { decideUpdate } from "./update-decision";
import { readDismissedUntilVersionCode } from "./update-dismissal";

import { secureStorage } from "@/platform/secure-storage";

jest.mock("@/platform/secure-storage", () => ({ secureStorage: { getItem: jest.fn() } }));

/**
 * The decision reads nothing of the manifest but `versionCode`, hence the cast.
 */
const manifest = (versionCode: number) => ({ versionCode }) as AppManifest;

// With 42 put off, 42 is withheld but 43 is offered, and a check by hand gets 42 as well. An
// unknown installed version counts as up to date.
test.each([
  { installed: 41, published: 42, dismissed: null, manual: false, kind: "available" },
  { installed: 41, published: 42, dismissed: 42, manual: false, kind: "dismissed" },
  { installed: 41, published: 42, dismissed: 42, manual: true, kind: "available" },
  { installed: 41, published: 43, dismissed: 42, manual: false, kind: "available" },
  { installed: 42, published: 42, dismissed: null, manual: true, kind: "up-to-date" },
  { installed: 43, published: 42, dismissed: null, manual: true, kind: "up-to-date" },
  { installed: null, published: 42, dismissed: null, manual: true, kind: "up-to-date" },
])("$installed installed, $published published, $dismissed put off, by hand $manual: $kind", (given) => {
  const inputs = {
    currentVersionCode: given.installed,
    manifest: manifest(given.published),
    dismissedUntilVersionCode: given.dismissed,
    manual: given.manual,
  };
  expect(decideUpdate({ ...inputs, selfUpdate: true }).kind).toBe(given.kind);
  // Each row runs again with `selfUpdate` off, which wins over whatever the versions say.
  expect(decideUpdate({ ...inputs, selfUpdate: false }).kind).toBe("hidden");
});

test.each([
  ["42", 42],
  ["0", null],
  ["-3", null],
  ["12.5", null],
  ["abc", null],
  [null, null],
])("a stored %p puts off %p", async (stored, versionCode) => {
  jest.mocked(secureStorage.getItem).mockResolvedValueOnce(stored);
  expect(await readDismissedUntilVersionCode()).toBe(versionCode);
});
