/*
 * Decides whether a published version is offered to the member, and words the reasons why a check
 * failed. `decideUpdate` weighs the manifest against the installed version first and the dismissal
 * second. Nothing here keeps state or reads storage: the caller passes in what is known.
 */
import type { AppManifest, ManifestFetchResult } from "./release-manifest";

import { parseInstalledVersionCode } from "@/shell/variant/version-code";

/**
 * The manifest comes only with the kinds that name a version, so `kind` has to be narrowed before
 * it is read.
 */
export type UpdateDecision =
  { kind: "hidden" | "up-to-date" } | { kind: "available" | "dismissed"; manifest: AppManifest };

/**
 * Derived from the fetch result, so a new way to fail there breaks the type check of `FAILURES`
 * until it has a text.
 */
export type CheckFailureReason = Exclude<ManifestFetchResult["kind"], "ok"> | "version-unknown";

export function compareVersionCode(a: number, b: number): number {
  return Math.sign(a - b);
}

/**
 * Both sides are parsed first. If either comes out as null the answer is false, so an unknown
 * installed version doesn't lead to an offer.
 */
export function isNewerVersion(candidate: unknown, installed: unknown): boolean {
  const [next, current] = [parseInstalledVersionCode(candidate), parseInstalledVersionCode(installed)];
  return next !== null && current !== null && compareVersionCode(next, current) > 0;
}

type Inputs = {
  selfUpdate: boolean;
  currentVersionCode: number | null;
  manifest: AppManifest | null;
  /** The member has put off this version and all before it. */
  dismissedUntilVersionCode: number | null;
  /** Whoever asks for it themselves sees what they have put off as well. */
  manual: boolean;
};

export function decideUpdate(inputs: Inputs): UpdateDecision {
  const { selfUpdate, currentVersionCode, manifest, dismissedUntilVersionCode: dismissed, manual } = inputs;
  if (!selfUpdate || !manifest) return { kind: "hidden" };
  if (!isNewerVersion(manifest.versionCode, currentVersionCode)) return { kind: "up-to-date" };
  // A dismissal covers its own version too: with 42 put off, 42 < 42 is false and it stays
  // withheld, while 43 is offered.
  const isOffered = manual || dismissed === null || dismissed < manifest.versionCode;
  return { kind: isOffered ? "available" : "dismissed", manifest };
}

/** A check that nobody asked for speaks up only when it has something to offer. */
export function autoCheckReveals({ kind }: UpdateDecision): boolean {
  return kind === "available";
}

const FAILURES: Record<CheckFailureReason, { message: string; retryable: boolean }> = {
  "not-configured": {
    message:
      "Адрес обновлений не настроен в этой сборке. Новую версию можно скачать на сайте, в разделе «Приложение».",
    retryable: false,
  },
  "version-unknown": {
    message: "Не удалось определить версию установленного приложения, проверка невозможна.",
    retryable: false,
  },
  network: { message: "Сервер обновлений не отвечает. Проверьте интернет и повторите.", retryable: true },
  "not-found": {
    message: "Для этой сборки на сервере пока нет опубликованной версии.",
    retryable: true,
  },
  malformed: { message: "Сервер обновлений прислал непонятный ответ. Повторите позже.", retryable: true },
};

export function checkFailureText(reason: CheckFailureReason): { message: string; retryable: boolean } {
  return FAILURES[reason];
}
