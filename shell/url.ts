/** A path on an origin, whichever of the two brings the slash between them. */
export function joinUrl(origin: string, path: string): string {
  return `${origin.replace(/\/+$/, "")}/${path.replace(/^\/+/, "")}`;
}

type Value = string | number | null | undefined;

/** The address with those of the values that there are; an empty text is none. */
export function withQuery(address: string, values: Readonly<Record<string, Value>>): string {
  const query = new URLSearchParams();
  for (const [name, value] of Object.entries(values)) {
    if (value !== null && value !== undefined && value !== "") query.set(name, String(value));
  }
  const text = query.toString();
  return text ? `${address}?${text}` : address;
}
