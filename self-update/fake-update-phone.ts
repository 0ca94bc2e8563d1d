/*
 * Plays the platform modules and the HTTP client for tests of the updates. All the fakes share one
 * object, phone, where a test sets files, answers and settings and reads what was handed over or
 * requested. A step named in phone.slow doesn't finish by itself: take puts it into phone.waiting,
 * and phone.end finishes it when the test wants. The shared object lives as long as the loaded
 * module, so a fresh phone takes a fresh load.
 */
import type { FileDownload } from "@/platform/update-files";
import type { AppManifest } from "@/self-update/release-manifest";

/** What a test can make wait, and end when it likes. */
export type SlowThing = "manifest" | "network" | "listing" | "transfer" | "reading" | "installer";

type Waiting = { thing: SlowThing; end: () => void };

const FOLDER = "file:///cache/";

/** The phone and the portal around the updates of the app: the files are real bytes, the rest does as it is told. */
export const phone = {
  files: new Map<string, Buffer>(),
  stored: new Map<string, string>(),
  /** Null when the portal can't be reached. */
  manifest: null as AppManifest | null,
  /** What the addresses of the files really give; nothing breaks the connection. */
  served: new Map<string, Buffer>(),
  installedVersionCode: 41 as unknown,
  channel: "site",
  isOnWifi: true,
  hasInstaller: true,
  slow: new Set<SlowThing>(),
  waiting: [] as Waiting[],
  /** What the installer was given, as it was at that moment. */
  handedOver: [] as { name: string; bytes: Buffer | undefined }[],
  requests: [] as { url: string; headers: Record<string, string> }[],
  end(thing: SlowThing): void {
    const index = phone.waiting.findIndex((one) => one.thing === thing);
    phone.waiting.splice(index, 1).forEach(({ end }) => end());
  },
};

/**
 * The outcome is worked out when the step ends, not when it is asked for, so a test can change the
 * phone in between and the answer shows the change. What the outcome throws becomes a rejection. A
 * step that isn't slow ends at once.
 */
function take<T>(thing: SlowThing, outcome: () => T): Promise<T> {
  return new Promise((resolve, reject) => {
    const end = () => {
      try {
        resolve(outcome());
      } catch (error) {
        reject(error instanceof Error ? error : new Error(String(error)));
      }
    };
    if (phone.slow.has(thing)) phone.waiting.push({ thing, end });
    else end();
  });
}

function fileAt(localUri: string): Buffer {
  const file = phone.files.get(localUri);
  if (!file) throw new Error(`There is no ${localUri}`);
  return file;
}

export const updateFiles = {
  cacheFolder: () => FOLDER,
  listCacheFolder: () =>
    take("listing", () => Array.from(phone.files.keys(), (localUri) => localUri.slice(FOLDER.length))),
  // Deleting a file that isn't there passes quietly.
  deleteCachedFile: async (localUri: string) => void phone.files.delete(localUri),
  downloadToFile(
    address: string,
    localUri: string,
    onProgress: (bytesWritten: number, bytesExpected: number) => void,
  ): FileDownload {
    let isCancelled = false;
    const file = phone.served.get(address);
    // Half of the file is there from the start: 9 of 19 bytes, for example. An address that serves
    // nothing leaves one byte and reports an expected size of -1.
    const half = file?.subarray(0, file.length / 2) ?? Buffer.alloc(1);
    phone.files.set(localUri, half);
    onProgress(half.length, file?.length ?? -1);
    const finished = take("transfer", () => {
      // What was on its way is still written after a cancel.
      phone.files.set(localUri, isCancelled || !file ? half : file);
      // Comes before the check for a broken connection, so a cancelled transfer ends with null and
      // doesn't fail.
      if (isCancelled) return null;
      if (!file) throw new Error("The connection broke");
      return localUri;
    });
    return {
      finished,
      // Only sets the mark. The promise in finished still waits for the end of the transfer step,
      // which then writes the half again, even if the file was deleted meanwhile.
      cancel: async () => {
        isCancelled = true;
      },
    };
  },
  openFileHandle(localUri: string) {
    return {
      size: fileAt(localUri).length,
      // The file is looked up when the reading ends, so one deleted while the step waits makes it
      // fail.
      read: (offset: number, length: number) =>
        take("reading", () => fileAt(localUri).subarray(offset, offset + length)),
      close: () => undefined,
    };
  },
  legacyFileSize: async (localUri: string) => phone.files.get(localUri)?.length ?? null,
  readRangeAsBase64: async (localUri: string, position: number, length: number) =>
    fileAt(localUri)
      .subarray(position, position + length)
      .toString("base64"),
  // Counts as "reading" too, which lets a test hold the moment between the finished check and the
  // opening of the installer.
  contentAddress: (localUri: string) => take("reading", () => localUri.replace(FOLDER, "content://")),
};

export const installer = {
  async openInstaller(contentUri: string): Promise<void> {
    if (!phone.hasInstaller) throw new Error("Nothing opens that");
    const name = contentUri.replace("content://", "");
    // Writes replace the buffer in the map and don't change it, so this entry keeps showing the
    // bytes of that moment; undefined means that the file was gone.
    phone.handedOver.push({ name, bytes: phone.files.get(FOLDER + name) });
    await take("installer", () => undefined);
  },
};

export const networkState = {
  readNetworkState: () =>
    take("network", () => ({ isConnected: true, type: phone.isOnWifi ? "WIFI" : "CELLULAR" })),
};

export const secureStorage = {
  getItem: async (key: string) => phone.stored.get(key) ?? null,
  setItem: async (key: string, value: string) => void phone.stored.set(key, value),
};

/**
 * A function, so that a version or channel changed by the test counts from the next call on.
 */
export const buildConfig = () => ({
  androidVersionCode: phone.installedVersionCode,
  variant: { contour: "ru", channel: phone.channel, apiOrigin: "https://api.test" },
});

export const sendHttp = (url: string, { headers }: { headers: Record<string, string> }) => {
  // Noted before the answer, so a request that is still waiting or fails is counted as well.
  phone.requests.push({ url, headers });
  return take("manifest", () => {
    if (!phone.manifest) throw new TypeError("Network request failed");
    const text = JSON.stringify(phone.manifest);
    return { status: 200, text: async () => text };
  });
};
