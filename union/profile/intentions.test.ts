/*
 * Checks the arithmetic that shares 100 percent out among four goals, and the age and gender rules
 * on top of it. Expected weights are written with of() in the order family, business, friendship,
 * service. Where a row gives no age, 30 is used, so family is open to choose; 17 and null close
 * it.
 */
import type { IntentionType, UnionProfile } from "../records";
import {
  evenWeights,
  isEvenSplit,
  normalizeWeights,
  seeksGenderAfter,
  stepWeight,
  toggleIntention,
  toWeights,
  type IntentionWeights,
} from "./intentions";

const of = (family: number, business: number, friendship: number, service: number): IntentionWeights => ({
  family,
  business,
  friendship,
  service,
});
const all = of(25, 25, 25, 25);
/**
 * 100 / 3 rounds down to 33 and leaves 1, which goes to the first goal in the order of
 * INTENTION_TYPES, not of the types passed: business gets 34 though the first row below names
 * service first.
 */
const allButFamily = of(0, 34, 33, 33);

test.each<{ types: IntentionType[]; age?: number; weights: IntentionWeights }>([
  { types: ["service", "business", "friendship"], weights: allButFamily },
  { types: ["friendship", "service"], weights: of(0, 0, 50, 50) },
  { types: ["service"], weights: of(0, 0, 0, 100) },
  { types: [], weights: all },
  { types: [], age: 17, weights: allButFamily },
])("$types share evenly", ({ types, age = 30, weights }) => {
  expect(evenWeights(types, age)).toEqual(weights);
  expect(isEvenSplit(weights)).toBe(true);
});

// In the first row the spare percent sits with business, while an even split gives it to family.
// All zeros fail because no goal is chosen.
test.each([of(33, 34, 33, 0), of(45, 55, 0, 0), of(0, 0, 0, 0)])("%j isn't an even split", (weights) => {
  expect(isEvenSplit(weights)).toBe(false);
});

// In the last two rows the sum is 102, so the shares round down to 0, 0 and 98, and 2 are left.
// Service, the one share above 0, takes one; the other goes to the first open goal, family at 30
// and business at 17.
test.each([
  { weights: of(35, 35, 35, 0), normal: of(34, 33, 33, 0) },
  { weights: of(0, 0, 0, 40), normal: of(0, 0, 0, 100) },
  { weights: of(0, 0, 0, 0), normal: all },
  { weights: of(0, 0, 0, 0), age: null, normal: allButFamily },
  // 29 of 50 are 57.99… in floating point.
  { weights: of(0, 3, 18, 29), normal: of(0, 7, 36, 57) },
  { weights: of(0, 1, 1, 100), normal: of(1, 0, 0, 99) },
  { weights: of(0, 1, 1, 100), age: 17, normal: of(0, 1, 0, 99) },
])("$weights evens out to $normal at $age", ({ weights, age = 30, normal }) => {
  expect(normalizeWeights(weights, age)).toEqual(normal);
});

test("a step stays between 0 and 100", () => {
  expect(stepWeight(of(100, 3, 0, 0), "family", 5)).toEqual(of(100, 3, 0, 0));
  expect(stepWeight(of(100, 3, 0, 0), "business", -5)).toEqual(of(100, 0, 0, 0));
});

// Family can be added from 18 on, yet the last row takes it off at 17, because a ticked goal is
// handled before the age is looked at.
test.each<{ weights: IntentionWeights; type: IntentionType; age?: number | null; next: unknown }>([
  { weights: all, type: "service", next: of(34, 33, 33, 0) },
  { weights: of(0, 0, 0, 100), type: "service", next: null },
  { weights: of(0, 50, 50, 0), type: "family", age: 18, next: of(34, 33, 33, 0) },
  { weights: of(0, 50, 50, 0), type: "family", age: 17, next: of(0, 50, 50, 0) },
  { weights: of(0, 50, 50, 0), type: "family", age: null, next: of(0, 50, 50, 0) },
  { weights: all, type: "family", age: 17, next: allButFamily },
])("a tap on $type at $age makes $weights $next", ({ weights, type, age = 30, next }) => {
  expect(toggleIntention(weights, type, age)).toEqual(next);
});

test.each([
  { before: 0, after: 34, seeks: null, viewer: "female", gender: "male" },
  { before: 0, after: 34, seeks: null, viewer: "male", gender: "female" },
  { before: 0, after: 34, seeks: null, viewer: null, gender: undefined },
  { before: 0, after: 34, seeks: "male" as const, viewer: "male", gender: undefined },
  { before: 34, after: 0, seeks: "male" as const, viewer: "female", gender: null },
  { before: 34, after: 50, seeks: null, viewer: "female", gender: undefined },
])("family from $before to $after, seeking $seeks: $gender", ({ before, after, seeks, viewer, gender }) => {
  // toBe tells null from undefined: null clears the sought gender, undefined leaves it as it is.
  expect(seeksGenderAfter(of(before, 0, 0, 0), of(after, 0, 0, 0), seeks, viewer)).toBe(gender);
});

test("the goals start as the profile has them, or with all that are open", () => {
  const profile = { intentions: [{ type: "service", weight: 100 }] } as UnionProfile;
  expect(toWeights(profile, 30)).toEqual(of(0, 0, 0, 100));
  expect(toWeights(null, 30)).toEqual(all);
  expect(toWeights(null, null)).toEqual(allButFamily);
});
