import {
  AUDIENCE_STAGES_MAX,
  AUDIENCE_STAGE_LABELS,
  isAudienceStage,
  toAudienceStages,
  type AudienceStage,
} from "./audience-stages";
import {
  isLineageId,
  LINEAGE_ALL,
  LINEAGE_IDS,
  lineageFilterIds,
  lineageFilterLabel,
  lineagesByGroup,
  type LineageId,
  type LineagePreference,
} from "./lineages";
import { optionsAmong } from "./option-list";
import { isWorldviewGroup } from "./profile";

/** What a member sees of the portal's materials. An empty list means no restriction. */
export interface MaterialFilters {
  stages: AudienceStage[];
  lineages: LineageId[];
}

export interface ResolvedMaterialFilters extends MaterialFilters {
  /** True for the member's own choice, false for the defaults. */
  custom: boolean;
}

/** The fields of a member that decide about the filters. */
export interface MaterialProfile {
  worldviewGroup?: string | null;
  spiritualStage?: string | null;
  lineage?: string | null;
  showAllStages?: boolean | null;
  /** Set once the member saved filters of their own. */
  materialFiltersSetAt?: string | number | null;
  materialStages?: readonly string[] | null;
  materialLineages?: readonly string[] | null;
}

export interface FilteredMaterial {
  audienceStages?: readonly AudienceStage[] | null;
  lineage?: LineageId | "" | null;
}

export function toMaterialLineages(values: readonly unknown[] | null | undefined): LineageId[] {
  return optionsAmong(LINEAGE_IDS, values);
}

/** Every value once, in catalogue order; a list of all values restricts nothing and becomes empty. */
export function normalizeMaterialFilters(filters: {
  stages?: readonly unknown[] | null;
  lineages?: readonly unknown[] | null;
}): MaterialFilters {
  const stages = toAudienceStages(filters.stages);
  const lineages = toMaterialLineages(filters.lineages);
  return {
    stages: stages.length === AUDIENCE_STAGES_MAX ? [] : stages,
    lineages: lineages.length === LINEAGE_IDS.length ? [] : lineages,
  };
}

/** The filters of a member who chose none. */
export function defaultMaterialFilters(profile: MaterialProfile | null | undefined): MaterialFilters {
  if (!profile) return { stages: [], lineages: [] };
  const stage = restrictingStage(profile);
  const { lineage, showAllStages } = profile;
  return {
    stages: stage && !showAllStages ? [stage] : [],
    lineages: stage === "devotee" && isLineageId(lineage) ? [lineage] : [],
  };
}

/** A worldview group goes before the stage, and of the groups only devotees are restricted to their own. */
function restrictingStage({ worldviewGroup, spiritualStage }: MaterialProfile): AudienceStage | null {
  if (isWorldviewGroup(worldviewGroup)) return worldviewGroup === "devotee" ? worldviewGroup : null;
  return isAudienceStage(spiritualStage) ? spiritualStage : null;
}

export function resolveMaterialFilters(profile: MaterialProfile | null | undefined): ResolvedMaterialFilters {
  if (!profile?.materialFiltersSetAt) return { ...defaultMaterialFilters(profile), custom: false };
  const { materialStages: stages, materialLineages: lineages } = profile;
  return { ...normalizeMaterialFilters({ stages, lineages }), custom: true };
}

/** null stands for no filters, undefined for an invalid value. */
export function parseMaterialFilters(value: unknown): MaterialFilters | null | undefined {
  if (value === null) return null;
  if (typeof value !== "object" || !("stages" in value) || !("lineages" in value)) return undefined;
  const { stages, lineages } = value;
  const valid =
    Array.isArray(stages) &&
    Array.isArray(lineages) &&
    stages.every(isAudienceStage) &&
    lineages.every(isLineageId);
  return valid ? normalizeMaterialFilters({ stages, lineages }) : undefined;
}

/** The lineages to restrict to, null for no restriction. A preference goes before the filters. */
export function effectiveLineageIds(
  preference: LineagePreference | "" | undefined,
  filters: MaterialFilters,
): LineageId[] | null {
  if (preference === LINEAGE_ALL) return null;
  if (preference) return lineageFilterIds(preference);
  return filters.lineages.length > 0 ? [...filters.lineages] : null;
}

export function effectiveAudienceStages(filters: MaterialFilters): AudienceStage[] | null {
  return filters.stages.length > 0 ? [...filters.stages] : null;
}

/** A material that names no audience, or no lineage, is meant for all of them. */
export function materialMatchesFilters(material: FilteredMaterial, filters: MaterialFilters): boolean {
  const { audienceStages, lineage } = material;
  const stageMatches =
    filters.stages.length === 0 ||
    !audienceStages?.length ||
    filters.stages.some((stage) => audienceStages.includes(stage));
  const lineageMatches = filters.lineages.length === 0 || !lineage || filters.lineages.includes(lineage);
  return stageMatches && lineageMatches;
}

/** A group that is there in full is named as a group. */
export function lineageIdsLabel(ids: readonly string[] | null | undefined): string | null {
  if (!ids?.length) return null;
  if (ids.length === 1) return lineageFilterLabel(ids[0]);
  return lineagesByGroup()
    .flatMap(({ label, items }) => {
      const named = items.filter(({ id }) => ids.includes(id));
      return named.length === items.length ? [label] : named.map(({ shortLabel }) => shortLabel);
    })
    .join(", ");
}

/** null for every audience. */
export function audienceStagesLabel(stages: readonly AudienceStage[] | null | undefined): string | null {
  const named = toAudienceStages(stages);
  if (!stages?.length || named.length === AUDIENCE_STAGES_MAX) return null;
  return named.map((stage) => AUDIENCE_STAGE_LABELS[stage]).join(", ");
}
