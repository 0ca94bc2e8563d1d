import { INTENTION_TYPES, type IntentionType, type UnionIntention, type UnionProfile } from "../records";

/** What the member looks for, in percent: a goal at 0 isn't chosen. Only a sum of 100 is ever saved. */
export type IntentionWeights = Readonly<Record<IntentionType, number>>;
export type SoughtGender = "male" | "female";

/** Of a partner, and of whoever looks for a family. */
export const MIN_PARTNER_AGE = 18;
/** What one press of a weight's button moves. */
export const WEIGHT_STEP = 5;

const NO_GOALS: IntentionWeights = { family: 0, business: 0, friendship: 0, service: 0 };

/** Takes an age that the account tells. */
export function canChooseFamily(viewerAge: number | null): boolean {
  return viewerAge !== null && viewerAge >= MIN_PARTNER_AGE;
}

function openGoals(viewerAge: number | null): readonly IntentionType[] {
  return canChooseFamily(viewerAge) ? INTENTION_TYPES : INTENTION_TYPES.filter((type) => type !== "family");
}

function weightsBy(weightOf: (type: IntentionType) => number): IntentionWeights {
  return {
    family: weightOf("family"),
    business: weightOf("business"),
    friendship: weightOf("friendship"),
    service: weightOf("service"),
  };
}

/** Without a profile every goal that is open to the member counts the same. */
export function toWeights(profile: UnionProfile | null, viewerAge: number | null): IntentionWeights {
  if (profile === null) return evenWeights([], viewerAge);
  return profile.intentions.reduce((weights, { type, weight }) => ({ ...weights, [type]: weight }), NO_GOALS);
}

export function intentionSum(weights: IntentionWeights): number {
  return INTENTION_TYPES.reduce((sum, type) => sum + weights[type], 0);
}

export function selectedTypes(weights: IntentionWeights): IntentionType[] {
  return INTENTION_TYPES.filter((type) => weights[type] > 0);
}

export function intentionsOf(weights: IntentionWeights): UnionIntention[] {
  return selectedTypes(weights).map((type) => ({ type, weight: weights[type] }));
}

export function areSameWeights(one: IntentionWeights, other: IntentionWeights): boolean {
  return INTENTION_TYPES.every((type) => one[type] === other[type]);
}

/** An even split. No goals stand for all that are open to the member. */
export function evenWeights(types: readonly IntentionType[], viewerAge: number | null): IntentionWeights {
  const goals = types.length > 0 ? types : openGoals(viewerAge);
  const base = Math.floor(100 / goals.length);
  const first = INTENTION_TYPES.filter((type) => goals.includes(type)).slice(0, 100 - base * goals.length);
  return weightsBy((type) => (goals.includes(type) ? base + (first.includes(type) ? 1 : 0) : 0));
}

export function isEvenSplit(weights: IntentionWeights): boolean {
  const types = selectedTypes(weights);
  return types.length > 0 && areSameWeights(weights, evenWeights(types, null));
}

/** The same shares with a sum of 100. */
export function normalizeWeights(weights: IntentionWeights, viewerAge: number | null): IntentionWeights {
  const sum = intentionSum(weights);
  if (sum === 0) return evenWeights([], viewerAge);
  const shares = weightsBy((type) => Math.floor((weights[type] / sum) * 100));
  const left = 100 - intentionSum(shares);
  const gaining = selectedTypes(shares).slice(0, left);
  // Goals of less than a percent may leave more than the others take by one each.
  const [first] = openGoals(viewerAge);
  return weightsBy(
    (type) => shares[type] + (gaining.includes(type) ? 1 : 0) + (type === first ? left - gaining.length : 0),
  );
}

/** The other goals stay, so the sum leaves 100 until the member brings it back. */
export function stepWeight(weights: IntentionWeights, type: IntentionType, delta: number): IntentionWeights {
  return { ...weights, [type]: Math.min(100, Math.max(0, weights[type] + delta)) };
}

/**
 * Ticks a goal or takes it off; those that are ticked then share evenly. Null when it is the last one, the same
 * weights when the goal isn't open to the member: one saved earlier can only be taken off.
 */
export function toggleIntention(
  weights: IntentionWeights,
  type: IntentionType,
  viewerAge: number | null,
): IntentionWeights | null {
  const selected = selectedTypes(weights);
  if (selected.includes(type)) {
    const rest = selected.filter((one) => one !== type);
    return rest.length > 0 ? evenWeights(rest, viewerAge) : null;
  }
  return openGoals(viewerAge).includes(type) ? evenWeights([...selected, type], viewerAge) : weights;
}

export function oppositeGender(gender: string | null): SoughtGender {
  return gender === "male" ? "female" : "male";
}

/** The gender to look for after a change of the goals: undefined where it stays as it is. */
export function seeksGenderAfter(
  before: IntentionWeights,
  after: IntentionWeights,
  seeksGender: SoughtGender | null,
  viewerGender: string | null,
): SoughtGender | null | undefined {
  const [had, has] = [before.family > 0, after.family > 0];
  if (!had && has && seeksGender === null && viewerGender) return oppositeGender(viewerGender);
  if (had && !has && seeksGender !== null) return null;
  return undefined;
}
