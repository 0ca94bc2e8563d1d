import { msUntilRefresh } from "./auth-redirect";
import type { RefreshResult } from "./token-authority";

import type { AppPhase } from "@/platform/app-state";

export const REFRESH_BACKOFF_BASE_MS = 5000;
export const REFRESH_BACKOFF_MAX_MS = 300_000;

/** Browsers fire a longer timer at once. */
const LONGEST_TIMER_MS = 2_147_483_647;

export function nextRefreshBackoffMs(count: number): number {
  const failures = Number.isFinite(count) && count > 0 ? Math.floor(count) : 0;
  return Math.min(REFRESH_BACKOFF_BASE_MS * 3 ** failures, REFRESH_BACKOFF_MAX_MS);
}

export type RefreshTimer = {
  /** Refreshes shortly before the token runs out. */
  schedule: (accessToken: string) => void;
  stop: () => void;
  /** A retry waits while the app is in the background, and runs at once on the return. */
  onAppPhase: (phase: AppPhase) => void;
};

export function createRefreshTimer(refresh: () => Promise<RefreshResult>): RefreshTimer {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let failures = 0;
  /** Tokens in a row that were due as they came: with the phone's clock ahead, every one of them is. */
  let dueOnArrival = 0;
  /** A refresh that something overtook no longer decides on the next one. */
  let turn = 0;

  const disarm = () => {
    clearTimeout(timer);
    timer = undefined;
    turn += 1;
  };
  const arm = (delayMs: number) => {
    disarm();
    timer = setTimeout(() => void run(), Math.min(delayMs, LONGEST_TIMER_MS));
  };
  const run = async () => {
    disarm();
    const ownTurn = turn;
    const { kind } = await refresh();
    if (ownTurn !== turn) return;
    if (kind === "unavailable") arm(nextRefreshBackoffMs(failures++));
    else failures = 0;
  };

  return {
    schedule(accessToken) {
      failures = 0;
      const delayMs = msUntilRefresh(accessToken, Date.now());
      if (delayMs > REFRESH_BACKOFF_BASE_MS) dueOnArrival = 0;
      arm(delayMs > REFRESH_BACKOFF_BASE_MS ? delayMs : nextRefreshBackoffMs(dueOnArrival++));
    },
    stop() {
      disarm();
      failures = 0;
      dueOnArrival = 0;
    },
    onAppPhase(phase) {
      if (failures === 0) return;
      if (phase === "active") void run();
      if (phase === "background" && timer !== undefined) disarm();
    },
  };
}
