export const WAVEFORM_POINTS = 40;

const FLAT_LEVEL = 30;
const QUIETEST_DB = -50;

export function flatWaveform(length = WAVEFORM_POINTS, level = FLAT_LEVEL): number[] {
  return Array.from({ length }, () => level);
}

/** A loudness reading in dB as a level from 0 to 100. */
export function normalizeMeteringLevel(db: number | null | undefined): number {
  if (typeof db !== "number" || !Number.isFinite(db)) return 0;
  const clamped = Math.min(0, Math.max(QUIETEST_DB, db));
  return Math.round(((clamped - QUIETEST_DB) / -QUIETEST_DB) * 100);
}

/** Means over equal stretches; a short recording keeps the levels it has. */
export function downsampleWaveform(levels: readonly number[], points = WAVEFORM_POINTS): number[] {
  if (levels.length === 0) return flatWaveform(points);
  if (levels.length <= points) return [...levels];
  const stretch = levels.length / points;
  return Array.from({ length: points }, (_, index) => {
    const start = Math.floor(index * stretch);
    const end = Math.max(Math.floor((index + 1) * stretch), start + 1);
    const sum = levels.slice(start, end).reduce((total, level) => total + level, 0);
    return Math.round(sum / (end - start));
  });
}
