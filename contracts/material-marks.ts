import { isLineageId, type LineageId } from "./lineages";
import { isOneOf } from "./option-list";
import { isWorldviewGroup, type WorldviewGroup } from "./profile";

/** Not marked yet, meant for everyone, or meant for those listed. */
const MARK_MODES = ["unmarked", "universal", "specific"] as const;
export type MaterialMarkMode = (typeof MARK_MODES)[number];

/** Whom a material is meant for. */
export interface MaterialMark {
  audienceMode: MaterialMarkMode;
  audienceStages: WorldviewGroup[];
  lineageMode: MaterialMarkMode;
  lineageIds: LineageId[];
  /** Whether the mark is the material's own or taken from a channel. */
  inheritance: "own" | "channel";
  /** The channel's id. */
  sourceId: string | null;
}

/** The stored fields of a material that its mark is read from. */
export interface MaterialMarkRow {
  audienceMode?: string | null;
  audienceStages?: readonly string[] | null;
  lineageMode?: string | null;
  lineageIds?: readonly string[] | null;
  lineages?: readonly string[] | null;
  lineage?: string | null;
  markInheritance?: string | null;
  sourceChannelId?: string | null;
  displayAudienceMode?: string | null;
  displayAudienceStages?: readonly string[] | null;
  displayLineageMode?: string | null;
  displayLineageIds?: readonly string[] | null;
  displayInheritance?: string | null;
  displaySourceChannelId?: string | null;
}

export const PORTAL_MATERIAL_EVENTS = {
  library: "library.material.changed",
  music: "music.material.changed",
  pothika: "pothika.material.changed",
  motivation: "motivation.material.changed",
} as const;

/** Strict reading: null for anything that contradicts itself. */
export function parseMaterialMark(value: unknown): MaterialMark | null {
  if (typeof value !== "object" || value === null) return null;
  const mark: Partial<Record<keyof MaterialMark, unknown>> = value;
  const { audienceMode, audienceStages, lineageMode, lineageIds, inheritance = "own", sourceId } = mark;

  if (!isOneOf(MARK_MODES, audienceMode) || !isOneOf(MARK_MODES, lineageMode)) return null;
  if (!Array.isArray(audienceStages) || !audienceStages.every(isWorldviewGroup)) return null;
  if (!Array.isArray(lineageIds) || !lineageIds.every(isLineageId)) return null;
  if ((audienceMode === "specific") !== audienceStages.length > 0) return null;
  if ((lineageMode === "specific") !== lineageIds.length > 0) return null;

  const parsed = {
    audienceMode,
    audienceStages: [...new Set(audienceStages)],
    lineageMode,
    lineageIds: [...new Set(lineageIds)],
  };
  if (inheritance === "own") return { ...parsed, inheritance, sourceId: null };
  if (inheritance !== "channel" || typeof sourceId !== "string" || !sourceId.trim()) return null;
  return { ...parsed, inheritance, sourceId };
}

/** Marks name worldview groups, so the filters' stages have to be given as groups too. */
export function materialMarkMatches(
  mark: MaterialMark,
  filters: { stages: readonly WorldviewGroup[]; lineages: readonly LineageId[] },
): boolean {
  return (
    modeMatches(mark.audienceMode, mark.audienceStages, filters.stages) &&
    modeMatches(mark.lineageMode, mark.lineageIds, filters.lineages)
  );
}

function modeMatches<T>(mode: MaterialMarkMode, marked: readonly T[], wanted: readonly T[]): boolean {
  return mode !== "specific" || wanted.length === 0 || marked.some((value) => wanted.includes(value));
}

/** How many of the two modes were decided. */
export function materialMarkCompleted(mark: MaterialMark): number {
  return [mark.audienceMode, mark.lineageMode].filter((mode) => mode !== "unmarked").length;
}

/** The mark that is stored with a material. A row may lack the modes and name stages in place of groups. */
export function rowMaterialMark(row: MaterialMarkRow): MaterialMark {
  const audienceStages = (row.audienceStages ?? []).map(toWorldviewGroup).filter(isWorldviewGroup);
  const lineageIds = storedLineages(row).filter(isLineageId);
  return {
    audienceMode: storedMode(row.audienceMode, audienceStages),
    audienceStages,
    lineageMode: storedMode(row.lineageMode, lineageIds),
    lineageIds,
    inheritance: row.markInheritance === "channel" ? "channel" : "own",
    sourceId: row.sourceChannelId ?? null,
  };
}

function toWorldviewGroup(stage: string): string {
  if (stage === "practitioner") return "in_goodness";
  return stage === "yogi" ? "in_tradition" : stage;
}

function storedLineages({ lineageIds, lineages, lineage }: MaterialMarkRow): readonly string[] {
  if (lineageIds?.length) return lineageIds;
  if (lineages?.length) return lineages;
  return lineage ? [lineage] : [];
}

function storedMode(mode: string | null | undefined, marked: readonly string[]): MaterialMarkMode {
  if (mode === "universal" || mode === "unmarked") return mode;
  return marked.length > 0 ? "specific" : "unmarked";
}

/** The mark that a material is shown with: its display fields, or the stored mark when it has none. */
export function rowDisplayAudience(row: MaterialMarkRow): MaterialMark {
  const { displayAudienceMode, displayLineageMode } = row;
  if ((displayAudienceMode ?? displayLineageMode ?? null) === null) return rowMaterialMark(row);
  const mark = rowMaterialMark({
    audienceMode: displayAudienceMode ?? "universal",
    audienceStages: row.displayAudienceStages,
    lineageMode: displayLineageMode ?? "universal",
    lineageIds: row.displayLineageIds,
    markInheritance: row.displayInheritance,
    sourceChannelId: row.displaySourceChannelId,
  });
  return {
    ...mark,
    audienceMode: displayAudienceMode === "specific" ? "specific" : mark.audienceMode,
    lineageMode: displayLineageMode === "specific" ? "specific" : mark.lineageMode,
  };
}

export function universalDisplayAudience(): MaterialMark {
  return {
    audienceMode: "universal",
    audienceStages: [],
    lineageMode: "universal",
    lineageIds: [],
    inheritance: "own",
    sourceId: null,
  };
}
