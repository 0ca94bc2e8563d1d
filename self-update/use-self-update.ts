/*
 * Ties a `SelfUpdateEngine` to a component. The engine keeps the check and the download in two
 * stores; the hook subscribes to both and returns their values with callbacks that pass on to the
 * engine. One check starts on mount, and another when `updateNewsFollowed` is set, after which
 * `onNews` runs.
 */
import { useEffect, useEffectEvent, useState } from "react";

import type { DownloadState } from "./download-state";
import type { AppManifest } from "./release-manifest";
import { SelfUpdateEngine, type UpdateCheckState } from "./self-update-engine";

import { updateNewsFollowed } from "@/shell/push/update-news";
import { useStore } from "@/shell/store";
import { appCapabilities } from "@/shell/variant/app-variant";

export type SelfUpdateController = {
  /** Whether this build renews itself. */
  selfUpdate: boolean;
  checkState: UpdateCheckState;
  downloadState: DownloadState;
  checkForUpdate(): void;
  beginDownload(manifest: AppManifest): void;
  confirmMeteredDownload(): void;
  cancelDownload(): void;
  installNow(): void;
  /** Puts the offer off until there is a newer version. */
  dismiss(manifest: AppManifest): void;
  retryDownload(): void;
};

/** `onNews` runs when a member has followed the news of a new version and what there is to see is there. */
export function useSelfUpdate(onNews: () => void): SelfUpdateController {
  // The initializer keeps one engine for as long as the component is mounted; one made in the body
  // would lose its state with each render.
  const [engine] = useState(() => new SelfUpdateEngine());
  const checkState = useStore(engine.checkState);
  const downloadState = useStore(engine.downloadState);
  const newsFollowed = useStore(updateNewsFollowed);
  // Calls the newest `onNews` without being a dependency, so a callback made anew in each render
  // doesn't start the effect again.
  const showNews = useEffectEvent(onNews);
  // `void` keeps the promise from being returned, as React would take it for a cleanup function.
  useEffect(() => void engine.checkByItself(), [engine]);
  useEffect(() => {
    if (!newsFollowed) return;
    // Cleared before the check, so the same news isn't followed twice. The change runs the effect
    // once more, which then stops at the test above.
    updateNewsFollowed.set(false);
    void engine.checkForUpdate().then(() => showNews());
  }, [newsFollowed, engine]);
  return {
    selfUpdate: appCapabilities().selfUpdate,
    checkState,
    downloadState,
    checkForUpdate: () => void engine.checkForUpdate(),
    beginDownload: (manifest) => void engine.beginDownload(manifest),
    confirmMeteredDownload: () => engine.confirmMeteredDownload(),
    cancelDownload: () => void engine.cancelDownload(),
    installNow: () => void engine.installNow(),
    dismiss: (manifest) => void engine.dismiss(manifest),
    retryDownload: () => void engine.retryDownload(),
  };
}
