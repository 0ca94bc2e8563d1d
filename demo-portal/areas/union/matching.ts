/*
 * Rates how well two members suit each other and tells whether they share a goal at all.
 * compatibilityOf scores each criterion, weighs the scores and adds them up to a total. fit rests
 * on the same sharedGoals as the intentions score, so a pair that doesn't fit scores 0 there.
 * Nothing is stored: the results follow from the two seekers passed in.
 */
import type { GeoPlace, StoredMember } from "../../members";
import type { StoredProfile } from "./union-store";

import { AUDIENCE_STAGES } from "@/contracts/catalogue";
import { MIN_PARTNER_AGE } from "@/union/profile/intentions";
import type { Compatibility, Criterion, IntentionType, UnionIntention } from "@/union/records";

/** A member who takes part in matchmaking. */
export type Seeker = { member: StoredMember; profile: StoredProfile };

/**
 * The weights add up to 100, which keeps the total on the same scale as the scores. Their order
 * here is the order of the breakdown.
 */
const WEIGHTS: Record<Criterion, number> = {
  intentions: 30,
  stage: 10,
  lifestyle: 15,
  interests: 15,
  values: 10,
  location: 10,
  format: 10,
};

export function compatibilityOf(me: Seeker, other: Seeker): Compatibility {
  const scores: Record<Criterion, number> = {
    intentions: sharedGoals(me, other).reduce((total, { weight }) => total + weight, 0),
    stage: stageScore(me.member, other.member),
    lifestyle: lifestyleScore(me.profile, other.profile),
    interests: sharedTexts(me.profile.interests, other.profile.interests),
    values: sharedTexts(me.profile.values, other.profile.values),
    location: locationScore(me.member.homeLocation, other.member.homeLocation),
    format: formatScore(me.profile.format, other.profile.format),
  };
  const breakdown = (Object.keys(WEIGHTS) as Criterion[]).map((criterion) => ({
    criterion,
    score: Math.round(Math.min(100, scores[criterion])),
    weight: WEIGHTS[criterion],
  }));
  // The total is built from the rounded scores, so it agrees with the breakdown: 60 for intentions
  // and 50 for the rest give 18 + 35 = 53.
  const total = breakdown.reduce((sum, { score, weight }) => sum + (score * weight) / 100, 0);
  return { total: Math.round(total), breakdown };
}

/** Whether the two have anything to meet for. */
export function fit(me: Seeker, other: Seeker): boolean {
  return sharedGoals(me, other).length > 0;
}

/** A goal counts as far as both have it. */
function sharedGoals(me: Seeker, other: Seeker): UnionIntention[] {
  // The smaller weight counts. Friendship 60 and service 40 against friendship 30 and business 70
  // share friendship at 30.
  return me.profile.intentions.flatMap(({ type, weight }) => {
    const theirs = weightOf(other.profile, type);
    // When family is the only goal in common and the two couldn't marry, nothing is left and they
    // don't fit.
    if (theirs === 0 || (type === "family" && !couldMarry(me, other))) return [];
    return { type, weight: Math.min(weight, theirs) };
  });
}

export function weightOf({ intentions }: StoredProfile, goal: IntentionType): number {
  return intentions.find(({ type }) => type === goal)?.weight ?? 0;
}

function couldMarry(me: Seeker, other: Seeker): boolean {
  // An unset gender accepts anyone, and an unset upper age falls back to the candidate's own,
  // which passes. An unknown age fails. Both sides must accept each other.
  const seeks = ({ profile }: Seeker, { member: { gender, age } }: Seeker) =>
    (profile.familySeeksGender === null || profile.familySeeksGender === gender) &&
    age !== null &&
    age >= Math.max(MIN_PARTNER_AGE, profile.ageRangeMin ?? 0) &&
    age <= (profile.ageRangeMax ?? age);
  return seeks(me, other) && seeks(other, me);
}

function stageScore(me: StoredMember, other: StoredMember): number {
  // An unknown stage counts as the middle, the same as two steps apart.
  if (me.spiritualStage === null || other.spiritualStage === null) return 50;
  const steps = AUDIENCE_STAGES.indexOf(me.spiritualStage) - AUDIENCE_STAGES.indexOf(other.spiritualStage);
  return 100 - 25 * Math.abs(steps);
}

function lifestyleScore(me: StoredProfile, other: StoredProfile): number {
  // Two unset diets are equal too, and score 100.
  const diet = me.diet === other.diet ? 100 : 50;
  return (diet + sharedTexts(me.regulativePrinciples, other.regulativePrinciples)) / 2;
}

/** Two in common are as good as all. */
function sharedTexts(mine: readonly string[], theirs: readonly string[]): number {
  const shared = mine.filter((text) => theirs.includes(text)).length;
  // One text in common gives 50.
  return 100 * Math.min(1, shared / 2);
}

function locationScore(mine: GeoPlace | null, theirs: GeoPlace | null): number {
  // Every 20 km costs a point: 600 km gives 70, and from 1800 km on it stays at 10. An unknown
  // place scores 30, as 1400 km would.
  return mine && theirs ? Math.max(10, 100 - distanceKm(mine, theirs) / 20) : 30;
}

function formatScore(mine: StoredProfile["format"], theirs: StoredProfile["format"]): number {
  if (mine === theirs) return 100;
  return mine === "any" || theirs === "any" ? 80 : 0;
}

const EARTH_RADIUS_KM = 6371;

/**
 * The haversine formula: coordinates come in degrees, and the result is the great-circle distance.
 */
export function distanceKm(from: GeoPlace, to: GeoPlace): number {
  const radians = (degrees: number) => (degrees * Math.PI) / 180;
  const latitudes = Math.sin(radians(to.lat - from.lat) / 2) ** 2;
  const longitudes = Math.sin(radians(to.lon - from.lon) / 2) ** 2;
  const chord = latitudes + Math.cos(radians(from.lat)) * Math.cos(radians(to.lat)) * longitudes;
  return 2 * EARTH_RADIUS_KM * Math.asin(Math.sqrt(chord));
}
