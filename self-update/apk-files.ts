import { openApk } from "./apk-reader";

import { cacheFolder, deleteCachedFile, listCacheFolder } from "@/platform/update-files";

export const CACHED_APK_PREFIX = "talinkora-update";

export function cachedApkFileName(versionCode: number): string {
  return `${CACHED_APK_PREFIX}-${versionCode}.apk`;
}

/** The version in the name of one of the app's own files; null for one without a version. */
export function parseCachedApkVersion(name: string): number | null | "not-own" {
  if (!name.startsWith(CACHED_APK_PREFIX) || !name.endsWith(".apk")) return "not-own";
  const version = Number(/^-(\d+)$/.exec(name.slice(CACHED_APK_PREFIX.length, -".apk".length))?.[1]);
  return Number.isSafeInteger(version) && version > 0 ? version : null;
}

export function isOwnCachedApk(name: string): boolean {
  return parseCachedApkVersion(name) !== "not-own";
}

/** A newer one that wasn't installed yet stays. */
export function shouldDeleteCachedApk(file: {
  fileName: string;
  installedVersionCode: number | null;
}): boolean {
  const version = parseCachedApkVersion(file.fileName);
  if (version === "not-own") return false;
  return version === null || file.installedVersionCode === null || file.installedVersionCode >= version;
}

export function localApkUri(versionCode: number): string {
  return `${cacheFolder() ?? ""}${cachedApkFileName(versionCode)}`;
}

export async function cachedFileNames(): Promise<string[]> {
  return listCacheFolder().catch(() => []);
}

/** Never fails: what can't be deleted now goes next time. */
export async function deleteCachedFiles(test: (fileName: string) => boolean): Promise<void> {
  const names = (await cachedFileNames()).filter(test);
  await Promise.allSettled(names.map((name) => deleteCachedFile(`${cacheFolder() ?? ""}${name}`)));
}

export async function deleteDownloadedApk(): Promise<void> {
  await deleteCachedFiles(isOwnCachedApk);
}

export async function cleanUpInstalledApks(installedVersionCode: number | null): Promise<void> {
  await deleteCachedFiles((fileName) => shouldDeleteCachedApk({ fileName, installedVersionCode }));
}

/** Null when the file system can't tell, or when there is no such file. */
export async function downloadedApkSize(localUri: string): Promise<number | null> {
  const apk = await openApk(localUri);
  apk.close();
  return apk.size;
}
