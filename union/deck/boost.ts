/*
 * Turns a boost status into text and moves its countdown on, with pure functions that leave their
 * argument unchanged.
 */
import type { BoostStatus } from "../records";

import { twoDigits } from "@/shell/text/two-digits";

const USUAL_MINUTES = 40;

/** 40:00, and 60:00 for an hour. */
export function formatBoostLeft(seconds: number): string {
  // Part seconds are dropped and negatives end at zero: 59.9 gives 59, -5 gives 0.
  const whole = Math.max(0, Math.floor(seconds));
  return `${Math.floor(whole / 60)}:${twoDigits(whole % 60)}`;
}

/** What a status has become after so many seconds. */
export function tickBoost(status: BoostStatus, seconds = 1): BoostStatus {
  if (!status.active) return status;
  const secondsLeft = status.secondsLeft - seconds;
  // From 90 seconds, one tick leaves 89, while 90 or more end the boost and clear its expiry too.
  return secondsLeft > 0
    ? { ...status, secondsLeft }
    : { ...status, active: false, secondsLeft: 0, expiresAt: null };
}

export function boostDescription(status: BoostStatus | null): string {
  if (status?.active) {
    const left = formatBoostLeft(status.secondsLeft);
    return `«Внимание» включено. Ваша анкета показывается раньше остальных ещё ${left}.`;
  }
  // Only a missing status or duration falls back to 40.
  const minutes = status?.durationMinutes ?? USUAL_MINUTES;
  return `${minutes} минут ваша анкета будет показываться раньше остальных. Больше людей вас увидят и выразят симпатию.`;
}
