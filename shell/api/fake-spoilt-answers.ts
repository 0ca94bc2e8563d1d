/** For tests: answers of a portal that has moved on, or of something in between. */

type Tree = Record<string, unknown>;

const isTree = (value: unknown): value is Tree => typeof value === "object" && value !== null;

export type SpoiltCopy = {
  /** The spoilt field: "messages.0.author.name". */
  path: string;
  value: unknown;
  copy: unknown;
};

/** A copy for each way to spoil each field at every depth; of a list, the first entry is spoilt. */
export function spoiltCopies(good: object): SpoiltCopy[] {
  return pathsOf(good).flatMap(([path, held]) => {
    const anotherType = typeof held === "string" || held === null ? 7 : "нет";
    return [null, undefined, anotherType, {}, 1e300].map((value) => ({
      path,
      value,
      copy: withValue(good, path, value),
    }));
  });
}

/** A copy with another value there; undefined takes the field or the entry out. */
export function withValue(tree: unknown, path: string, value: unknown): unknown {
  if (!isTree(tree)) return tree;
  const [key = "", ...rest] = path.split(".");
  const changed = rest.length > 0 ? withValue(tree[key], rest.join("."), value) : value;
  if (!Array.isArray(tree)) return { ...tree, [key]: changed };
  return tree.toSpliced(Number(key), 1, ...(changed === undefined ? [] : [changed]));
}

function pathsOf(value: unknown): [path: string, held: unknown][] {
  if (!isTree(value)) return [];
  const entries = Object.entries(value).slice(0, Array.isArray(value) ? 1 : undefined);
  return entries.flatMap(([key, held]) => [
    [key, held],
    ...pathsOf(held).map(([path, inner]): [string, unknown] => [`${key}.${path}`, inner]),
  ]);
}
