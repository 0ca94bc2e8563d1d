/**
 * The fresh value with the held one's parts wherever they are alike, so that only what changed is drawn again.
 * Entries of a list are found by their id, wherever they stood.
 */
export function keepSame<T>(held: unknown, fresh: T): T {
  if (isAlike(held, fresh)) return held;
  // The same value as before, made up of other objects.
  if (Array.isArray(held) && Array.isArray(fresh)) return keepEntries(held, fresh) as T;
  if (!isFields(held) || !isFields(fresh) || hasId(fresh)) return fresh;
  return Object.fromEntries(
    Object.entries(fresh).map(([key, part]) => [key, keepSame(held[key], part)]),
  ) as T;
}

function keepEntries(held: readonly unknown[], fresh: readonly unknown[]): unknown[] {
  const known = new Map(held.filter(hasId).map((entry) => [entry.id, entry]));
  return fresh.map((entry) => {
    const former = hasId(entry) ? known.get(entry.id) : undefined;
    return isAlike(former, entry) ? former : entry;
  });
}

function isAlike<T>(one: unknown, other: T): one is T {
  if (Object.is(one, other)) return true;
  if (Array.isArray(one) && Array.isArray(other)) {
    return one.length === other.length && one.every((entry, index) => isAlike(entry, other[index]));
  }
  if (!isFields(one) || !isFields(other)) return false;
  const keys = Object.keys(other);
  return keys.length === Object.keys(one).length && keys.every((key) => isAlike(one[key], other[key]));
}

type Fields = { [field: string]: unknown };

const isFields = (value: unknown): value is Fields =>
  typeof value === "object" && value !== null && !Array.isArray(value);

const hasId = (value: unknown): value is Fields => isFields(value) && "id" in value;
