/** Grows with every version: 1.2.3 gives 10203. */
export function versionCodeOf(version: string): number {
  return version.split(".").reduce((code, part) => code * 100 + Number(part), 0);
}

/** What Android tells versions apart by, a whole number above 0; anything else is none. */
export function parseInstalledVersionCode(value: unknown): number | null {
  return typeof value === "number" && Number.isInteger(value) && value > 0 ? value : null;
}
