import { isOneOf, optionsAmong } from "./option-list";

export const AUDIENCE_STAGES = ["seeker", "practitioner", "yogi", "devotee"] as const;
export type AudienceStage = (typeof AUDIENCE_STAGES)[number];

export const AUDIENCE_STAGES_MAX = AUDIENCE_STAGES.length;

export const AUDIENCE_STAGE_LABELS = {
  seeker: "Ищущий",
  practitioner: "В благости",
  yogi: "В традиции",
  devotee: "Вайшнав",
} as const satisfies Record<AudienceStage, string>;

export function isAudienceStage(value: unknown): value is AudienceStage {
  return isOneOf(AUDIENCE_STAGES, value);
}

/** Strict reading: one wrong entry makes the whole audience invalid. */
export function parseAudienceStages(value: unknown): AudienceStage[] | null {
  return Array.isArray(value) && value.every(isAudienceStage) ? toAudienceStages(value) : null;
}

/** Lenient reading: wrong entries are dropped. */
export function toAudienceStages(values: readonly unknown[] | null | undefined): AudienceStage[] {
  return optionsAmong(AUDIENCE_STAGES, values);
}

/** The stage whose content the viewer sees; null for content of every stage. */
export function resolveAudienceStage(
  viewer: { spiritualStage?: string | null; showAllStages?: boolean | null } | null | undefined,
): AudienceStage | null {
  if (!viewer || viewer.showAllStages) return null;
  return isAudienceStage(viewer.spiritualStage) ? viewer.spiritualStage : null;
}

/** An empty audience is meant for everyone, and a viewer without a stage sees everything. */
export function audienceStagesMatch(
  stages: readonly AudienceStage[] | null | undefined,
  stage: AudienceStage | "" | null | undefined,
): boolean {
  return !stage || !stages?.length || stages.includes(stage);
}

export function isAudienceRestricted(stages: readonly unknown[] | null | undefined): boolean {
  const count = toAudienceStages(stages).length;
  return count > 0 && count < AUDIENCE_STAGES_MAX;
}
