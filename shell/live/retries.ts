import { currentAppPhase } from "@/platform/app-state";
import { isRefusal } from "@/shell/api/refusal";
import { shouldReloadOnReconnect } from "@/shell/connectivity/connectivity";
import { onConnectivityChange } from "@/shell/connectivity/use-connectivity";

export type Retries = {
  failed: (error: unknown) => void;
  /** What has failed is being tried again, whoever asked for it. */
  started: () => void;
  succeeded: () => void;
  /** Comes back when the device comes online, too, until the result is called. */
  watch: () => () => void;
};

/** Tries again what has failed, after growing pauses. */
export function createRetries(again: () => void): Retries {
  let due = false;
  let failuresInRow = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  function started(): void {
    due = false;
    clearTimeout(timer);
  }

  /** Nobody waits for it in the background, and the return to the app loads everything anew. */
  function retry(): void {
    if (currentAppPhase() !== "background") again();
  }

  return {
    started,
    failed(error) {
      started();
      due = true;
      if (isRefusal(error)) return;
      timer = setTimeout(retry, pauseMs(failuresInRow));
      failuresInRow += 1;
    },
    succeeded() {
      failuresInRow = 0;
    },
    watch() {
      const stop = onConnectivityChange((previous, current) => {
        if (shouldReloadOnReconnect({ failed: due, previous, current })) again();
      });
      return () => {
        stop();
        started();
      };
    },
  };
}

/** Two seconds, then twice as long each time, up to a minute. */
function pauseMs(failuresInRow: number): number {
  return Math.min(60_000, 2000 * 2 ** failuresInRow);
}
