/** A line of the report. */
export type Figure = { what: string; value: string };

/** The middle of several runs: one slow run says little. */
export async function medianOf(runs: number, measure: () => Promise<number>): Promise<number> {
  const results: number[] = [];
  for (let run = 0; run < runs; run++) results.push(await measure());
  return median(results);
}

export function median(results: readonly number[]): number {
  return results.toSorted((a, b) => a - b)[Math.floor(results.length / 2)] ?? NaN;
}

export function milliseconds(value: number): string {
  return `${value < 10 ? value.toFixed(1) : Math.round(value)} ms`;
}

/** How much dearer the same gets with more of everything. */
export function growth(few: number, many: number): string {
  return `${milliseconds(few)}, ${milliseconds(many)}: × ${(many / few).toFixed(2)}`;
}

export function kilobytes(bytes: number): string {
  return `${Math.round(bytes / 1024)} kB`;
}
