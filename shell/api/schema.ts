import * as v from "valibot";

/** What an answer or an event has to be. The record's type is inferred from it: type and check are one text. */
export type Schema<T> = v.GenericSchema<unknown, T>;

/** What a row can't do without: something to name it by. */
export const id = v.pipe(v.string(), v.nonEmpty());
/** Readable without it: what isn't there counts as empty. */
export const text = v.fallback(v.string(), "");
export const flag = v.fallback(v.boolean(), false);
export const amount = v.pipe(v.number(), v.finite(), v.minValue(0));
export const count = v.fallback(amount, 0);
/** A time that can be compared and shown. */
export const time = v.pipe(
  v.string(),
  v.check((value) => !Number.isNaN(Date.parse(value))),
);

/** A name that is shown by itself: without one, the row says at least what it is. */
export function textOr(instead: string) {
  return v.fallback(id, instead);
}

/** One of the values that the app knows; any other counts as the first. */
export function oneOf<const Values extends readonly [string, ...string[]]>(values: Values) {
  return v.fallback(v.picklist(values), values[0]);
}

/** Null where it is missing or can't be used. */
export function orNull<const S extends v.GenericSchema>(schema: S) {
  return v.fallback(v.nullable(schema), null);
}

/** The same for what the portal may leave out. */
export function maybe<const S extends v.GenericSchema>(schema: S) {
  return v.fallback(v.nullish(schema), null);
}

/** A list without the entries that can't be used: one bad row costs that row. */
export function rows<T>(entry: Schema<T>) {
  return v.pipe(
    v.array(v.unknown()),
    v.transform((entries) => usable(entry, entries)),
  );
}

/** A list that a screen shows. When nothing of it can be used it has failed: "nothing here" would be untrue. */
export function shownRows<T>(entry: Schema<T>) {
  return v.pipe(
    v.array(v.unknown()),
    v.rawTransform(({ dataset: { value }, addIssue, NEVER }) => {
      const read = usable(entry, value);
      if (read.length > 0 || value.length === 0) return read;
      addIssue({ message: "No usable entry" });
      return NEVER;
    }),
  );
}

function usable<T>(entry: Schema<T>, entries: unknown[]): T[] {
  return entries.flatMap((value) => {
    const row = v.safeParse(entry, value);
    return row.success ? [row.output] : [];
  });
}

/** Null for a value that doesn't fit. */
export function read<T>(schema: Schema<T>, value: unknown): T | null {
  const result = v.safeParse(schema, value);
  return result.success ? result.output : null;
}
