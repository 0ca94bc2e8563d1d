import { createHash } from "node:crypto";

import {
  type HashOptions,
  chooseHashPath,
  sha256OfDownloadedApk,
  verifyDownloadedFile,
  verifyDownloadedSize,
} from "./apk-hash";
import { HashCancelledError } from "./sha256-in-chunks";

import type { HashProgress } from "@/platform/file-hash";

const mockFile = Buffer.from("the app");
const DIGEST = createHash("sha256").update(mockFile).digest("hex");

const mockListeners = new Set<(event: HashProgress) => void>();
const mockNative = {
  sha256File: jest.fn<Promise<string>, [string, string]>(),
  cancel: jest.fn<void, [string]>(),
  addListener(_: string, listener: (event: HashProgress) => void) {
    mockListeners.add(listener);
    return { remove: () => mockListeners.delete(listener) };
  },
};
jest.mock("@/platform/file-hash", () => ({
  get nativeFileHash() {
    return mockNative;
  },
}));
const mockHandle = { size: mockFile.length as number | null, isRefused: false };
const mockClose = jest.fn();
jest.mock("@/platform/update-files", () => ({
  openFileHandle() {
    if (mockHandle.isRefused) throw new Error("no handle");
    return {
      size: mockHandle.size,
      read: (offset: number, length: number) => mockFile.subarray(offset, offset + length),
      close: mockClose,
    };
  },
  legacyFileSize: async () => mockFile.length,
  readRangeAsBase64: async (_: string, offset: number, length: number) =>
    mockFile.subarray(offset, offset + length).toString("base64"),
}));

const options = (over: Partial<HashOptions> = {}): HashOptions => ({
  expectedBytes: mockFile.length,
  onProgress: () => undefined,
  isCancelled: () => false,
  ...over,
});
const hash = (over?: Partial<HashOptions>) => sha256OfDownloadedApk("file:///update.apk", options(over));

beforeEach(() => {
  jest.clearAllMocks();
  mockNative.sha256File.mockRejectedValue(new Error("no such algorithm"));
  Object.assign(mockHandle, { size: mockFile.length, isRefused: false });
});
afterEach(() => expect(mockListeners.size).toBe(0));

test("outside the thread, only its own job tells how far it is", async () => {
  const onProgress = jest.fn();
  mockNative.sha256File.mockImplementation(async (_, jobId) => {
    for (const listener of mockListeners) {
      listener({ jobId: "another", bytesHashed: 1, totalBytes: 9 });
      listener({ jobId, bytesHashed: 2, totalBytes: 0 });
      listener({ jobId, bytesHashed: 4, totalBytes: 9 });
    }
    return "ABC";
  });
  await expect(hash({ onProgress })).resolves.toBe("ABC");
  expect(onProgress.mock.calls).toEqual([
    [0, mockFile.length],
    [2, mockFile.length],
    [4, 9],
  ]);
  expect(mockClose).not.toHaveBeenCalled();
});

test("any failure there is made up for in the thread, in silence", async () => {
  await expect(hash()).resolves.toBe(DIGEST);
  expect(mockClose).toHaveBeenCalledTimes(1);
});

test("a cancellation there ends it", async () => {
  mockNative.sha256File.mockRejectedValue(Object.assign(new Error(), { code: "ERR_HASH_CANCELLED" }));
  await expect(hash()).rejects.toThrow(HashCancelledError);
  expect(mockClose).not.toHaveBeenCalled();
});

test.each([
  ["failure", () => Promise.reject(new Error("closed"))],
  ["digest", () => Promise.resolve(DIGEST)],
])("a cancel that meets a %s ends it too", async (_, outcome) => {
  let isCancelled = false;
  mockNative.sha256File.mockImplementation(() => {
    isCancelled = true;
    return outcome();
  });
  await expect(hash({ isCancelled: () => isCancelled })).rejects.toThrow(HashCancelledError);
  expect(mockClose).not.toHaveBeenCalled();
});

test("a cancel reaches the running job", async () => {
  jest.useFakeTimers();
  let end = (_: Error) => {};
  mockNative.sha256File.mockReturnValue(new Promise((_, reject) => (end = reject)));
  const outcome = expect(hash({ isCancelled: () => true })).rejects.toThrow(HashCancelledError);
  jest.advanceTimersByTime(200);
  expect(mockNative.cancel).toHaveBeenCalledWith(mockNative.sha256File.mock.calls[0]?.[1]);
  end(new Error("stopped"));
  await outcome;
  expect(jest.getTimerCount()).toBe(0);
  jest.useRealTimers();
});

test("a phone without file handles reads the file the older way", async () => {
  mockHandle.isRefused = true;
  await expect(hash()).resolves.toBe(DIGEST);
});

test("a file of unknown length must end where it should", async () => {
  mockHandle.size = null;
  await expect(hash()).resolves.toBe(DIGEST);
  await expect(hash({ expectedBytes: mockFile.length - 1 })).rejects.toThrow("longer");
});

test.each([
  ["android", true, "native"],
  ["android", false, "in-thread"],
  ["ios", true, "in-thread"],
])("on %s with the module %p", (platformOS, nativeModuleAvailable, path) => {
  expect(chooseHashPath({ platformOS, nativeModuleAvailable })).toBe(path);
});

test("sizes and digests compare", () => {
  expect([null, 5, 6].map((size) => verifyDownloadedSize(size, 5))).toEqual(["unknown", "match", "mismatch"]);
  expect(verifyDownloadedFile(" AB01\n", "ab01")).toBe("match");
  expect(verifyDownloadedFile("ab01", "ab02")).toBe("mismatch");
});
