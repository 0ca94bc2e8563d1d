/** A line of the report. */
export type Figure = { what: string; value: string };

/** The middle of several runs: one slow run says little. */
export async function medianOf(runs: number, measure: () => Promise<number>): Promise<number> {
  const results: number[] = [];
  for (let run = 0; run < runs; run++) results.push(await measure());
  results.sort((a, b) => a - b);
  return results[Math.floor(runs / 2)] ?? NaN;
}

export function milliseconds(value: number): string {
  return `${value < 10 ? value.toFixed(1) : Math.round(value)} ms`;
}

export function kilobytes(bytes: number): string {
  return `${Math.round(bytes / 1024)} kB`;
}
