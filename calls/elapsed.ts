import { useEffect, useState } from "react";

import { formatDuration } from "@/shell/text/duration";

/** Whole seconds since that moment; none while it is not set. */
export function elapsedSeconds(startedAt: number | null, now: number): number {
  return startedAt ? Math.max(0, Math.floor((now - startedAt) / 1000)) : 0;
}

/** A second counts once it has passed. */
export function formatElapsed(seconds: number): string {
  return formatDuration(Math.floor(seconds));
}

/** How long a call has lasted, counting on. */
export function useElapsedLabel(startedAt: number | null): string {
  const [now, setNow] = useState(() => performance.now());
  useEffect(() => {
    if (startedAt === null) return;
    const timer = setInterval(() => setNow(performance.now()), 1000);
    return () => clearInterval(timer);
  }, [startedAt]);
  return formatElapsed(elapsedSeconds(startedAt, now));
}
