/** Exact, case-sensitive membership for a value of any kind. */
export function isOneOf<T>(options: readonly T[], value: unknown): value is T {
  const values: readonly unknown[] = options;
  return values.includes(value);
}

/** The options found among the values: each once, in the order of the options, everything else dropped. */
export function optionsAmong<T>(options: readonly T[], values: readonly unknown[] | null | undefined): T[] {
  return values ? options.filter((option) => values.includes(option)) : [];
}
