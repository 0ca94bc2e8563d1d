import { deleteDownloadedApk, localApkUri } from "./apk-files";

import { type FileDownload, downloadToFile } from "@/platform/update-files";

/** What became of a download, with its number. None is called before `startApkDownload` has returned. */
export type ApkDownloadCallbacks = {
  /** The total is -1 while the server hasn't told it. */
  onProgress(bytesWritten: number, bytesExpected: number, download: number): void;
  onComplete(localUri: string, download: number): void;
  onError(message: string, download: number): void;
  /** The member has cancelled it, or a newer download took its place, perhaps when its file was complete already. */
  onCancelled(download: number): void;
};

export type ApkDownloadHandle = {
  /** Grows with every download of the process. */
  readonly number: number;
  /** Ends it at any stage, also when its file is complete, and deletes the file. Never fails. */
  cancelAsync(): Promise<void>;
};

type OwnDownload = { number: number; callbacks: ApkDownloadCallbacks; transfer: FileDownload | null };

const DOWNLOAD_FAILED = "Не удалось скачать обновление. Попробуйте ещё раз.";
const NO_CONNECTION = "Нет связи с сервером. Проверьте интернет и повторите.";

let count = 0;
/** Whose file lies in the cache. All downloads write to one place, so there is only ever one. */
let owner: OwnDownload | null = null;
/** Settles once nobody writes or deletes there any more. */
let filesAtRest: Promise<void> = Promise.resolve();

/**
 * False once the download has failed, was cancelled or given up, or a newer one has begun: the file under its address
 * is gone, or another's.
 */
export function isCurrentDownload(download: number): boolean {
  return owner?.number === download;
}

/** Ends the download that was there before, and begins once that one has let go of the files. */
export function startApkDownload(
  address: string,
  versionCode: number,
  callbacks: ApkDownloadCallbacks,
): ApkDownloadHandle {
  const older = owner;
  if (older) {
    void letGo(older);
    void Promise.resolve().then(() => older.callbacks.onCancelled(older.number));
  }
  const download: OwnDownload = { number: ++count, callbacks, transfer: null };
  owner = download;
  filesAtRest = filesAtRest.then(() => run(download, address, localApkUri(versionCode)));
  return { number: download.number, cancelAsync: () => cancel(download) };
}

/** For a complete file that is not the right one. Calls nothing back, and leaves a newer download's file alone. */
export async function discardDownload(download: number): Promise<void> {
  if (owner?.number === download) await letGo(owner);
}

async function cancel(download: OwnDownload): Promise<void> {
  if (owner !== download) return;
  const gone = letGo(download);
  // A connection that is still being looked for may take long to end, and the member has waited enough.
  download.callbacks.onCancelled(download.number);
  await gone;
}

function letGo(download: OwnDownload): Promise<void> {
  owner = null;
  download.transfer?.cancel().catch(() => undefined);
  filesAtRest = filesAtRest.then(deleteDownloadedApk);
  return filesAtRest;
}

async function run(download: OwnDownload, address: string, target: string): Promise<void> {
  await deleteDownloadedApk();
  if (owner !== download) return;
  const { number, callbacks } = download;
  const fail = (message: string) => {
    if (owner !== download) return;
    void letGo(download);
    callbacks.onError(message, number);
  };
  try {
    download.transfer = downloadToFile(address, target, (bytesWritten, bytesExpected) => {
      if (owner === download) callbacks.onProgress(bytesWritten, bytesExpected, number);
    });
    const localUri = await download.transfer.finished;
    if (!localUri) fail(DOWNLOAD_FAILED);
    else if (owner === download) callbacks.onComplete(localUri, number);
  } catch {
    fail(NO_CONNECTION);
  }
}
