/** How many statuses an author has, and how many of them the viewer has not seen. */
export type StatusRingCounts = { total: number; unseen: number };

export type RingArc = { path: string; unseen: boolean };

/** The width of a ring segment. */
export const RING_STROKE = 2.5;
/** The space between the avatar's edge and the ring's inner edge. */
export const RING_GAP = 2;

const HALF_GAP_DEGREES = 4;
/** With one segment more the gaps would take the whole circle. */
const MOST_SEGMENTS = Math.floor(359 / (2 * HALF_GAP_DEGREES));

/** The side of the square that holds the ring of an avatar. */
export function ringOuterSize(size: number): number {
  return size + 2 * (RING_GAP + RING_STROKE);
}

/**
 * The segments of a status ring on a square canvas, clockwise from the top: first those seen, then those
 * unseen. A ring too full for a segment each shows their shares, and never loses the last of either kind.
 */
export function ringArcs(total: number, unseen: number, size: number, stroke: number): RingArc[] {
  if (!(total > 0)) return [];
  const centre = size / 2;
  const r = centre - stroke / 2;
  const point = (degrees: number) => {
    const angle = ((degrees - 90) * Math.PI) / 180;
    return `${rounded(centre + r * Math.cos(angle))} ${rounded(centre + r * Math.sin(angle))}`;
  };
  const seen = total - Math.min(Math.max(0, unseen), total);

  if (total === 1) {
    const half = (to: number) => `A ${r} ${r} 0 1 1 ${point(to)}`;
    return [{ path: `M ${point(0)} ${half(180)} ${half(360)}`, unseen: seen === 0 }];
  }

  const count = Math.min(total, MOST_SEGMENTS);
  const seenCount = count === total ? seen : shareOf(seen, total, count);
  const step = 360 / count;
  return Array.from({ length: count }, (_, index) => {
    const from = point(index * step + HALF_GAP_DEGREES);
    const to = point((index + 1) * step - HALF_GAP_DEGREES);
    return { path: `M ${from} A ${r} ${r} 0 0 1 ${to}`, unseen: index >= seenCount };
  });
}

function shareOf(part: number, total: number, count: number): number {
  if (part === 0 || part === total) return part === 0 ? 0 : count;
  return Math.min(Math.max(1, Math.round((part / total) * count)), count - 1);
}

function rounded(coordinate: number): number {
  return Math.round(coordinate * 1000) / 1000;
}
