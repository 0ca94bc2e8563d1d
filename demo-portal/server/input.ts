/*
 * Turns unknown values from a request into typed ones, or throws a PortalError with status 400
 * whose message starts with the caller's `what`. The text readers build on one another: an
 * optional text that isn't blank and each id of a list go through the same trimming, emptiness and
 * length checks.
 */
import { PortalError } from "./portal-error";

/** A text of the request, trimmed. `what` names it in the refusal. */
export function readText(value: unknown, what: string, longest: number): string {
  const text = typeof value === "string" ? value.trim() : "";
  if (text === "") throw new PortalError(400, `${what}: заполните это поле`);
  if (text.length > longest) throw new PortalError(400, `${what}: не длиннее ${longest} символов`);
  return text;
}

/** Null and an empty text both mean that there is none. */
export function readOptionalText(value: unknown, what: string, longest: number): string | null {
  if (value === null || value === undefined) return null;
  if (typeof value === "string" && value.trim() === "") return null;
  return readText(value, what, longest);
}

export function readFlag(value: unknown, what: string): boolean {
  if (typeof value !== "boolean") throw new PortalError(400, `${what}: нужно да или нет`);
  return value;
}

export function readOneOf<Option extends string>(
  value: unknown,
  what: string,
  options: readonly Option[],
): Option {
  const option = options.find((candidate) => candidate === value);
  if (option === undefined) throw new PortalError(400, `${what}: такого значения нет`);
  return option;
}

export function readIds(value: unknown, what: string): string[] {
  if (!Array.isArray(value)) throw new PortalError(400, `${what}: нужен список`);
  // One bad id refuses the whole list. An empty list passes, and duplicates stay.
  return value.map((id) => readText(id, what, 200));
}

export function readNumber(value: unknown, what: string, least: number, most: number): number {
  // Written as a negated range so that NaN, which fails both comparisons, is refused too. Both
  // bounds are allowed.
  if (typeof value !== "number" || !(value >= least && value <= most)) {
    throw new PortalError(400, `${what}: нужно число от ${least} до ${most}`);
  }
  return value;
}
