import {
  type ApkDownloadCallbacks,
  discardDownload,
  isCurrentDownload,
  startApkDownload,
} from "./apk-download";
import { openSystemInstaller } from "./apk-installer";

/** Downloads to one place, like the phone: whoever still writes there writes over the next one's file. */
type Transfer = {
  address: string;
  report(bytes: number): void;
  end(): void;
  fail(): void;
  fillPhone(): void;
  wasCancelled: boolean;
};
const mockTransfers: Transfer[] = [];
const mockFiles = new Map<string, string>();
const mockCancel = jest.fn(async () => {});
jest.mock("@/platform/update-files", () => ({
  cacheFolder: () => "file:///cache/",
  listCacheFolder: async () => Array.from(mockFiles.keys(), (uri) => uri.replace("file:///cache/", "")),
  deleteCachedFile: async (uri: string) => void mockFiles.delete(uri),
  downloadToFile(address: string, uri: string, onProgress: (written: number, expected: number) => void) {
    mockFiles.set(uri, `part of ${address}`);
    const finished = new Promise<string | null>((resolve, reject) => {
      const transfer: Transfer = {
        address,
        report: (bytes) => onProgress(bytes, 100),
        end() {
          mockFiles.set(uri, address);
          resolve(transfer.wasCancelled ? null : uri);
        },
        fail: () => reject(new Error("unexpected end of stream")),
        fillPhone: () => resolve(null),
        wasCancelled: false,
      };
      mockTransfers.push(transfer);
    });
    const transfer = mockTransfers[mockTransfers.length - 1];
    return {
      finished,
      cancel() {
        if (transfer) transfer.wasCancelled = true;
        return mockCancel();
      },
    };
  },
  openFileHandle(uri: string) {
    const size = mockFiles.get(uri)?.length;
    if (size === undefined) throw new Error("gone");
    return { size, read: () => new Uint8Array(), close: () => undefined };
  },
  legacyFileSize: async () => null,
  contentAddress: async (uri: string) => uri.replace("file:", "content:"),
}));
const mockOpenInstaller = jest.fn(async (_: string) => {});
jest.mock("@/platform/installer", () => ({ openInstaller: (uri: string) => mockOpenInstaller(uri) }));

const FILE = "file:///cache/talinkora-update-43.apk";

const settle = () => new Promise((resolve) => setTimeout(resolve, 0));
const transfer = (index: number) => {
  const found = mockTransfers[index];
  if (!found) throw new Error(`Download ${index} has not begun`);
  return found;
};

function start(address: string) {
  const events: string[] = [];
  const tell =
    (what: keyof ApkDownloadCallbacks) =>
    (...values: unknown[]) =>
      void events.push(`${what} ${values.join(" ")}`);
  const handle = startApkDownload(address, 43, {
    onProgress: tell("onProgress"),
    onComplete: tell("onComplete"),
    onError: tell("onError"),
    onCancelled: tell("onCancelled"),
  });
  expect(events).toEqual([]);
  return { ...handle, events };
}

beforeEach(async () => {
  await start("before").cancelAsync();
  mockTransfers.length = 0;
  mockFiles.clear();
  jest.clearAllMocks();
});

test("a download takes the place of every earlier file and tells how it goes", async () => {
  mockFiles.set("file:///cache/talinkora-update-40.apk", "old");
  const { events, number } = start("new");
  await settle();
  expect([...mockFiles]).toEqual([[FILE, "part of new"]]);
  transfer(0).report(50);
  transfer(0).end();
  await settle();
  expect(events).toEqual([`onProgress 50 100 ${number}`, `onComplete ${FILE} ${number}`]);
  expect(isCurrentDownload(number)).toBe(true);
});

test.each([
  ["fail", "Нет связи с сервером. Проверьте интернет и повторите."],
  ["fillPhone", "Не удалось скачать обновление. Попробуйте ещё раз."],
] as const)("%s: says so, and leaves nothing behind", async (end, message) => {
  const { events, number } = start("new");
  await settle();
  transfer(0)[end]();
  await settle();
  expect(events).toEqual([`onError ${message} ${number}`]);
  expect(mockFiles.size).toBe(0);
  expect(isCurrentDownload(number)).toBe(false);
});

test("a cancel is answered at once, deletes the part and silences the rest", async () => {
  mockCancel.mockRejectedValueOnce(new Error("no such task"));
  const { cancelAsync, events, number } = start("new");
  await settle();
  const gone = Promise.all([cancelAsync(), cancelAsync()]);
  expect(events).toEqual([`onCancelled ${number}`]);
  transfer(0).report(60);
  transfer(0).end();
  await gone;
  expect(events).toHaveLength(1);
  expect(mockFiles.size).toBe(0);
});

test("a cancel before the first byte means that nothing is asked for", async () => {
  const { cancelAsync } = start("new");
  await cancelAsync();
  expect(mockTransfers).toEqual([]);
});

test("a new download waits until the older one has let go of the file", async () => {
  const older = start("older");
  await settle();
  const newer = start("newer");
  await settle();
  expect(older.events).toEqual([`onCancelled ${older.number}`]);
  expect(transfer(0).wasCancelled).toBe(true);
  expect(mockTransfers).toHaveLength(1);
  transfer(0).end();
  await settle();
  transfer(1).end();
  await settle();
  expect(newer.events).toEqual([`onComplete ${FILE} ${newer.number}`]);
  expect([...mockFiles]).toEqual([[FILE, "newer"]]);

  await older.cancelAsync();
  await discardDownload(older.number);
  expect([...mockFiles]).toEqual([[FILE, "newer"]]);
  expect(older.events).toHaveLength(1);
});

test("the installer gets a file only from the download that still owns it", async () => {
  const older = start("older");
  await settle();
  transfer(0).end();
  await settle();
  await openSystemInstaller(FILE, older.number);
  expect(mockOpenInstaller.mock.calls).toEqual([["content:///cache/talinkora-update-43.apk"]]);

  const pressed = openSystemInstaller(FILE, older.number);
  const newer = start("newer");
  await expect(pressed).rejects.toThrow("gone");
  await settle();
  transfer(1).end();
  await settle();
  await expect(openSystemInstaller(FILE, older.number)).rejects.toThrow("gone");
  // Android empties the cache of a full phone.
  mockFiles.clear();
  await expect(openSystemInstaller(FILE, newer.number)).rejects.toThrow("gone");
  expect(mockOpenInstaller).toHaveBeenCalledTimes(1);
});
