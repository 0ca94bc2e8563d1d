import { cleanUpInstalledApks, deleteDownloadedApk, parseCachedApkVersion } from "./apk-files";

const NAMES = [
  "talinkora-update-41.apk",
  "talinkora-update-42.apk",
  "talinkora-update-43.apk",
  "talinkora-update-043.apk",
  "talinkora-update.apk",
  "talinkora-update-0.apk",
  "talinkora-update-old.apk",
  "talinkora-update-43.apk.tmp",
  "Talinkora-update-1.apk",
  "other.apk",
];
const FOREIGN = ["talinkora-update-43.apk.tmp", "Talinkora-update-1.apk", "other.apk"];

const mockFiles = new Set<string>();
const mockList = jest.fn();
jest.mock("@/platform/update-files", () => ({
  cacheFolder: () => "file:///cache/",
  listCacheFolder: () => mockList(),
  async deleteCachedFile(uri: string) {
    if (uri.endsWith("-41.apk")) throw new Error("in use");
    mockFiles.delete(uri.replace("file:///cache/", ""));
  },
}));

beforeEach(() => {
  for (const name of NAMES) mockFiles.add(name);
  mockList.mockImplementation(async () => [...mockFiles]);
});

test("what is installed goes, what is newer stays, and one file that can't go keeps no other", async () => {
  await cleanUpInstalledApks(42);
  expect([...mockFiles]).toEqual([
    "talinkora-update-41.apk",
    "talinkora-update-43.apk",
    "talinkora-update-043.apk",
    ...FOREIGN,
  ]);
});

test.each([() => cleanUpInstalledApks(null), deleteDownloadedApk])(
  "all of the app's own go",
  async (clean) => {
    await clean();
    expect([...mockFiles]).toEqual(["talinkora-update-41.apk", ...FOREIGN]);
  },
);

test("a folder that can't be read is no failure", async () => {
  mockList.mockRejectedValue(new Error("denied"));
  await expect(deleteDownloadedApk()).resolves.toBeUndefined();
});

test("a version beyond what a number can hold counts as none", () => {
  expect(parseCachedApkVersion("talinkora-update-9007199254740991.apk")).toBe(Number.MAX_SAFE_INTEGER);
  expect(parseCachedApkVersion("talinkora-update-9007199254740992.apk")).toBeNull();
});
