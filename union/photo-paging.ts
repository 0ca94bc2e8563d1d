/** The wait before the photos begin to turn by themselves, and after each turn by hand. */
export const AUTOPLAY_IDLE_MS = 10_000;
/** The wait between two turns of their own. */
export const AUTOPLAY_STEP_MS = 5_000;

type Tap = { currentIndex: number; total: number; tapX: number; width: number };

/** The right half turns forward, the left half and the middle line back. */
export function tappedPhotoIndex({ currentIndex, total, tapX, width }: Tap): number {
  if (total <= 0) return 0;
  return tapX > width / 2 ? (currentIndex + 1) % total : (currentIndex - 1 + total) % total;
}

/** The photo that is shown for an index that may belong to a longer gallery. */
export function shownPhotoIndex(index: number, total: number): number {
  return Math.max(0, Math.min(index, total - 1));
}

export function nextPhotoIndex(index: number, total: number): number {
  return total <= 0 ? 0 : (shownPhotoIndex(index, total) + 1) % total;
}

export function previousPhotoIndex(index: number, total: number): number {
  return total <= 0 ? 0 : (shownPhotoIndex(index, total) - 1 + total) % total;
}

export function shouldAutoplay(total: number, reducedMotion: boolean, paused = false): boolean {
  return total > 1 && !reducedMotion && !paused;
}
