import { twoDigits } from "./two-digits";

/** 0:05, 10:00, 1:02:05. Takes whole seconds: whether a part of one counts is for the caller to say. */
export function formatDuration(wholeSeconds: number): string {
  const total = Math.max(0, wholeSeconds);
  const minutes = Math.floor(total / 60);
  const rest = twoDigits(total % 60);
  if (minutes < 60) return `${minutes}:${rest}`;
  return `${Math.floor(minutes / 60)}:${twoDigits(minutes % 60)}:${rest}`;
}
