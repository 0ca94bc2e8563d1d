/*
 * Converts between seconds, touch positions, played bars and the ratio from 0 to 1 that links
 * them, holding ratios in that range and answering 0 for an empty total.
 */
import { formatDuration } from "@/shell/text/duration";

const toUnit = (value: number) => Math.min(1, Math.max(0, value));

/** Played part of a duration, from 0 to 1. */
export function progressFromTime(time: number, duration: number): number {
  // An infinite or NaN duration also gives 0, so no NaN leaves here.
  return Number.isFinite(duration) && duration > 0 ? toUnit(time / duration) : 0;
}

export function ratioFromTouch(x: number, width: number): number {
  return width > 0 ? toUnit(x / width) : 0;
}

export function timeFromRatio(ratio: number, duration: number): number {
  return duration > 0 ? toUnit(ratio) * duration : 0;
}

export function playedBarCount(bars: number, ratio: number): number {
  return Math.round(bars * toUnit(ratio));
}

/** 0:05, 10:00, 1:02:05 */
export function formatVoiceTime(seconds: number): string {
  return formatDuration(Math.round(seconds));
}
