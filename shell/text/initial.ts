/** The first character of a name in upper case; "?" when there is none. */
export function initialOf(name: string | null | undefined): string {
  const [first] = (name ?? "").trim();
  return first ? first.toUpperCase() : "?";
}
