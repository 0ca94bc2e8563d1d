/*
 * Takes an app update from the check for a new version to the system installer, and publishes its
 * progress in two stores, one for the check and one for the download. Actions on the download go
 * through send, where the reducer decides whether they fit the present state, and most steps go on
 * only if they did. A download passes from beginDownload by way of confirmMeteredDownload to
 * startDownload, whose callbacks lead to verifyDownload; installNow then hands the file over.
 * Checks and downloads can finish after they have been superseded, so a check is known by a
 * running count and a download by the number of its handle.
 */
import { type ApkDownloadHandle, discardDownload, startApkDownload } from "./apk-download";
import { cleanUpInstalledApks, downloadedApkSize } from "./apk-files";
import { sha256OfDownloadedApk, verifyDownloadedFile, verifyDownloadedSize } from "./apk-hash";
import { openSystemInstaller } from "./apk-installer";
import {
  type DownloadAction,
  type DownloadState,
  IDLE_DOWNLOAD_STATE,
  isDownloadActive,
  reduceDownloadState,
} from "./download-state";
import { shouldWarnBeforeDownloadNow } from "./metered";
import { type AppManifest, fetchAppManifest } from "./release-manifest";
import {
  autoCheckReveals,
  type CheckFailureReason,
  decideUpdate,
  type UpdateDecision,
} from "./update-decision";
import { readDismissedUntilVersionCode, writeDismissedUntilVersionCode } from "./update-dismissal";

import { buildConfig } from "@/platform/build-config";
import { createStore } from "@/shell/store";
import { appVariant, capabilitiesFor } from "@/shell/variant/app-variant";
import { parseInstalledVersionCode } from "@/shell/variant/version-code";

export type UpdateCheckState =
  | { kind: "idle" | "checking" }
  | { kind: "check-error"; reason: CheckFailureReason }
  | { kind: "checked"; decision: UpdateDecision };

const INSTALLER_FAILED = "Не удалось открыть системный установщик. Попробуйте ещё раз.";

/**
 * Stands outside the class, so that a second engine in the same process doesn't repeat the
 * automatic check.
 */
let hasCheckedByItself = false;

/**
 * May give null, which lookForUpdate reports as "version-unknown".
 */
const installedVersionCode = () => parseInstalledVersionCode(buildConfig().androidVersionCode);

/** What one section of the services tab knows and does. The downloaded file belongs to the whole process. */
export class SelfUpdateEngine {
  readonly checkState = createStore<UpdateCheckState>({ kind: "idle" });
  readonly downloadState = createStore<DownloadState>(IDLE_DOWNLOAD_STATE);
  /**
   * Kept for confirmMeteredDownload and retryDownload, which are called without a manifest.
   */
  private lastManifest: AppManifest | null = null;
  /**
   * The one download whose callbacks still count. It stays set after a successful verification,
   * because installNow needs its number, and becomes null on a cancel, an error or a mismatch.
   */
  private download: ApkDownloadHandle | null = null;
  private checkCount = 0;

  /** Once in a process: looks for a new version, and clears away the files of those that are installed. */
  async checkByItself(): Promise<void> {
    if (hasCheckedByItself || !capabilitiesFor(appVariant()).selfUpdate) return;
    // Set before the first await, so a second call can't slip in while the check runs. A check
    // that fails isn't repeated by itself either.
    hasCheckedByItself = true;
    // With allSettled a failed clean-up doesn't spoil the check, nor the other way round, and the
    // caller sees no rejection.
    await Promise.allSettled([cleanUpInstalledApks(installedVersionCode()), this.runCheck(false)]);
  }

  /** Leaves a download alone that is under way. */
  async checkForUpdate(): Promise<void> {
    // A manual check resets the download state, which would pull a running download out of sight.
    if (!isDownloadActive(this.downloadState.get().phase)) await this.runCheck(true);
  }

  async beginDownload(manifest: AppManifest): Promise<void> {
    // A refused start also leaves lastManifest as it was, so a running download keeps its own
    // manifest.
    if (!this.send({ type: "start" })) return;
    this.lastManifest = manifest;
    // The state object itself is the mark to compare with after the wait: an accepted action in
    // between puts another object in its place, even if the phase should be the same again.
    const question = this.downloadState.get();
    // Unless the network tells otherwise, the member is asked.
    const mustAsk = await shouldWarnBeforeDownloadNow().catch(() => true);
    // Meanwhile the member may have cancelled, agreed by themselves or pressed again.
    if (!mustAsk && this.downloadState.get() === question) this.confirmMeteredDownload();
  }

  confirmMeteredDownload(): void {
    const manifest = this.lastManifest;
    // The manifest is tested first, so the state doesn't move on when there is nothing to
    // download. A press that the reducer refuses starts no second download.
    if (manifest && this.send({ type: "network-metered-confirmed" })) this.startDownload(manifest);
  }

  async cancelDownload(): Promise<void> {
    if (!this.send({ type: "cancel" })) return;
    const { download } = this;
    // Forgotten before the wait: late callbacks of this download then fail isOwn, and a download
    // begun during the wait isn't wiped out afterwards.
    this.download = null;
    await download?.cancelAsync();
  }

  async installNow(): Promise<void> {
    const { localUri } = this.downloadState.get();
    // The send comes last, so the state changes only when there is both a file and a handle.
    if (!localUri || !this.download || !this.send({ type: "install-started" })) return;
    try {
      await openSystemInstaller(localUri, this.download.number);
      this.send({ type: "install-returned" });
    } catch {
      this.send({ type: "error", message: INSTALLER_FAILED });
    }
  }

  async dismiss(manifest: AppManifest): Promise<void> {
    const offer = this.checkState.get();
    try {
      await writeDismissedUntilVersionCode(manifest.versionCode);
    } catch {
      // Nothing was stored, so the offer stays on the screen.
      return;
    }
    // A check or a download that was begun meanwhile stays in sight.
    if (this.checkState.get() !== offer || isDownloadActive(this.downloadState.get().phase)) return;
    this.checkState.set({ kind: "checked", decision: { kind: "dismissed", manifest } });
  }

  async retryDownload(): Promise<void> {
    // Goes the whole way again, including the question about the network.
    if (this.lastManifest) await this.beginDownload(this.lastManifest);
  }

  /** Tells whether the action fitted. */
  private send(action: DownloadAction): boolean {
    // Relies on the reducer giving back the very same object when an action doesn't fit. A reducer
    // that copied the state in that case would make every action count as accepted.
    const before = this.downloadState.get();
    this.downloadState.set(reduceDownloadState(before, action));
    return this.downloadState.get() !== before;
  }

  private async runCheck(manual: boolean): Promise<void> {
    // If the automatic check has number 1 and a manual one takes number 2 while it waits, the
    // result of number 1 no longer equals checkCount and is dropped.
    const check = ++this.checkCount;
    // An older check, also the one that nobody asked for, has nothing more to say.
    const show = (state: UpdateCheckState) => {
      if (check === this.checkCount) this.checkState.set(state);
    };
    // The automatic check stays quiet: it shows neither that it runs nor that it failed.
    if (manual) {
      this.send({ type: "reset" });
      show({ kind: "checking" });
    }
    const found = await this.lookForUpdate(manual);
    // A string is the reason of a failure, an object is a decision.
    if (typeof found === "string") {
      if (manual) show({ kind: "check-error", reason: found });
    } else if (manual || autoCheckReveals(found)) {
      show({ kind: "checked", decision: found });
    }
  }

  private async lookForUpdate(manual: boolean): Promise<UpdateDecision | CheckFailureReason> {
    const variant = appVariant();
    const { selfUpdate } = capabilitiesFor(variant);
    if (!selfUpdate) return { kind: "hidden" };
    const currentVersionCode = installedVersionCode();
    if (currentVersionCode === null) return "version-unknown";
    const result = await fetchAppManifest(variant);
    if (result.kind !== "ok") return result.kind;
    const { manifest } = result;
    // Someone who asks for a check sees an offer again that was dismissed before, so the stored
    // dismissal isn't even read.
    const dismissedUntilVersionCode = manual ? null : await readDismissedUntilVersionCode();
    return decideUpdate({ selfUpdate, currentVersionCode, manifest, dismissedUntilVersionCode, manual });
  }

  private startDownload(manifest: AppManifest): void {
    // The end of an older download may be told when this one runs already.
    const isOwn = (download: number) => this.download?.number === download;
    this.download = startApkDownload(manifest.url, manifest.versionCode, {
      onProgress: (bytesWritten, totalBytes, download) => {
        if (isOwn(download)) this.send({ type: "progress", bytesWritten, totalBytes });
      },
      onComplete: (localUri, download) => {
        if (!isOwn(download)) return;
        this.send({ type: "download-complete", localUri });
        // The callback doesn't wait for the verification. A later cancel reaches it through
        // this.download, which it compares with its own number.
        void this.verifyDownload(localUri, manifest, download);
      },
      onError: (message, download) => {
        if (isOwn(download)) this.endDownload({ type: "error", message });
      },
      onCancelled: (download) => {
        if (isOwn(download)) this.endDownload({ type: "cancel" });
      },
    });
  }

  private endDownload(action: DownloadAction): void {
    // Cleared before the action is sent, so whoever reacts to the new state already finds no
    // download in progress.
    this.download = null;
    this.send(action);
  }

  private async verifyDownload(localUri: string, manifest: AppManifest, download: number): Promise<void> {
    // Also true when a newer download has taken the place of this one, since the numbers then
    // differ.
    const isCancelled = () => this.download?.number !== download;
    // A file that can't be read is no better than a changed one.
    const matches = await this.isAsPublished(localUri, manifest, isCancelled).catch(() => false);
    // Must come before the result is used: a cancelled hash may reject, which the catch above
    // turns into false, and the cancel would then be told as a mismatch.
    if (isCancelled()) return;
    if (matches) {
      this.send({ type: "hash-verified" });
      return;
    }
    this.endDownload({ type: "hash-mismatch" });
    // The handle is gone by now, so the file is discarded by the number that was passed in.
    await discardDownload(download);
  }

  private async isAsPublished(
    localUri: string,
    { sizeBytes, sha256 }: AppManifest,
    isCancelled: () => boolean,
  ): Promise<boolean> {
    const size = await downloadedApkSize(localUri);
    // The size is compared first, as a file of the wrong length needn't be hashed at all.
    if (verifyDownloadedSize(size, sizeBytes) === "mismatch") return false;
    const digest = await sha256OfDownloadedApk(localUri, {
      expectedBytes: sizeBytes,
      onProgress: (bytesVerified) => {
        if (!isCancelled()) this.send({ type: "verify-progress", bytesVerified });
      },
      isCancelled,
    });
    return verifyDownloadedFile(digest, sha256) === "match";
  }
}
