import type { LabelledOption } from "../labels";
import type { UnionAccount, UnionProfile } from "../records";
import type { UnionProfilePatch } from "../union-api";
import { intentionsOf, MIN_PARTNER_AGE, type IntentionWeights } from "./intentions";

export const MAX_PARTNER_AGE = 100;
export const MIN_HEIGHT_CM = 120;
export const MAX_HEIGHT_CM = 230;
export const MAX_LIST_ITEMS = 30;
/** In UTF-16 code units. */
export const MAX_CUSTOM_TAG_LENGTH = 100;

/** The member's profile as the editor shows it. The goals stand beside it. */
export type UnionProfileDraft = Omit<UnionProfile, "intentions">;
/** What the editor changes, by its keys. */
export type ProfileChanges = Omit<UnionProfilePatch, "intentions">;

const EMPTY_PROFILE: UnionProfileDraft = {
  about: null,
  status: null,
  familyStatus: null,
  format: "any",
  relocationReady: false,
  languages: [],
  skills: [],
  interests: [],
  values: [],
  heightCm: null,
  diet: null,
  regulativePrinciples: [],
  childrenStatus: null,
  education: null,
  spiritualEducation: null,
  housing: null,
  income: null,
  pets: [],
  ageRangeMin: null,
  ageRangeMax: null,
  privacy: { photo: "everyone", age: "everyone", city: "everyone", contacts: "everyone" },
  isActive: true,
  showcaseOptIn: false,
  requestsFromVerifiedOnly: false,
  contactMode: "requests",
  familySeeksGender: null,
};

/** What the account says of itself comes before what the profile repeats. */
export function toDraft(
  profile: UnionProfile | null,
  account: Pick<UnionAccount, "statusLine" | "about">,
): UnionProfileDraft {
  const { intentions: _goals, ...fields } = profile ?? { ...EMPTY_PROFILE, intentions: [] };
  return { ...fields, about: account.about ?? fields.about, status: account.statusLine ?? fields.status };
}

/** The later change of a key wins, and the goals are always those of the moment. */
export function mergePatch(
  pending: ProfileChanges | null,
  changes: ProfileChanges,
  weights: IntentionWeights,
): UnionProfilePatch {
  return { ...pending, ...changes, intentions: intentionsOf(weights) };
}

type BoundedNumber = { ok: true; value: number | null } | { ok: false; message: string };
type AgeRange = { ok: true; min: number | null; max: number | null } | { ok: false; message: string };

/** An empty text stands for no number. */
export function parseBoundedNumber(text: string, min: number, max: number): BoundedNumber {
  const digits = text.trim();
  if (digits === "") return { ok: true, value: null };
  if (!/^[0-9]+$/.test(digits)) return { ok: false, message: "Нужно целое число." };
  const value = Number(digits);
  return value < min || value > max ? { ok: false, message: `От ${min} до ${max}.` } : { ok: true, value };
}

export function parseAgeRange(fromText: string, toText: string): AgeRange {
  const from = parseBoundedNumber(fromText, MIN_PARTNER_AGE, MAX_PARTNER_AGE);
  if (!from.ok) return { ok: false, message: `Возраст «от»: ${from.message}` };
  const to = parseBoundedNumber(toText, MIN_PARTNER_AGE, MAX_PARTNER_AGE);
  if (!to.ok) return { ok: false, message: `Возраст «до»: ${to.message}` };
  if (from.value !== null && to.value !== null && from.value > to.value) {
    return { ok: false, message: "Возраст «от» больше, чем «до»." };
  }
  return { ok: true, min: from.value, max: to.value };
}

export function ageRangeValue(min: number | null, max: number | null): string | null {
  if (min === null && max === null) return null;
  return `от ${min ?? MIN_PARTNER_AGE} до ${max ?? MAX_PARTNER_AGE} лет`;
}

export function listValue(list: readonly string[]): string | null {
  if (list.length === 0) return null;
  const shown = list.slice(0, 3).join(", ");
  return list.length > 3 ? `${shown} +${list.length - 3}` : shown;
}

/** Tags are the same when this is. */
export function normalizeTag(text: string): string {
  return text.trim().toLowerCase();
}

/** Takes the tag away, in whatever spelling it stands there, or adds it while there is room. */
export function toggleTag(list: readonly string[], tag: string): string[] {
  const key = normalizeTag(tag);
  const others = list.filter((entry) => normalizeTag(entry) !== key);
  if (others.length < list.length || list.length >= MAX_LIST_ITEMS) return others;
  return [...list, tag.trim()];
}

/** Whether the member's own word can go into the list: what is on offer is picked there. */
export function canAddCustomTag(
  text: string,
  list: readonly string[],
  presets: readonly LabelledOption[],
): boolean {
  const { length } = text.trim();
  if (length === 0 || length > MAX_CUSTOM_TAG_LENGTH || list.length >= MAX_LIST_ITEMS) return false;
  const key = normalizeTag(text);
  return ![...list, ...presets.map(({ value }) => value)].some((tag) => normalizeTag(tag) === key);
}
