/*
 * Holds the catalogue of lineages with their groups and texts, and decides whose content a member
 * is shown. Ids, options and types are derived from the one catalogue. Outside values pass through
 * the type guards, where a group is told from a lineage by its prefix, and lookups then scan the
 * options and give null for an unknown id. For a member, an explicit preference comes first, and
 * the member's own lineage counts only at the devotee stage.
 */
import type { AudienceStage } from "./audience-stages";
import { isOneOf } from "./option-list";

/**
 * This order is also the order in which lineagesByGroup returns the groups.
 */
export const LINEAGE_GROUPS = ["iskcon", "gaudiya_math", "parivara"] as const;
export type LineageGroup = (typeof LINEAGE_GROUPS)[number];

export const LINEAGE_GROUP_LABELS = {
  iskcon: "ISKCON",
  gaudiya_math: "Гаудия-матх",
  parivara: "Паривары",
} as const satisfies Record<LineageGroup, string>;

export const LINEAGE_GROUP_DETAIL_PROMPTS = {
  iskcon: "Какая именно линия",
  gaudiya_math: "Какой именно матх",
  parivara: "Какой именно паривар",
} as const satisfies Record<LineageGroup, string>;

interface LineageTexts {
  readonly group: LineageGroup;
  readonly label: string;
  /** For chips and compact lists. */
  readonly shortLabel: string;
  /** Spells out an abbreviated label. */
  readonly hint?: string;
}

/**
 * The literal types are kept so that LineageId can be derived from the ids, while `satisfies`
 * still checks the fields and group of each entry. Entries of one group are listed in the order
 * they have here.
 */
const CATALOGUE = [
  {
    id: "iskcon",
    group: "iskcon",
    label: "ISKCON",
    shortLabel: "ISKCON",
    hint: "Международное общество сознания Кришны",
  },
  {
    id: "sri_chaitanya_gaudiya_math",
    group: "gaudiya_math",
    label: "Шри Чайтанья Гаудия Матх",
    shortLabel: "Шри Чайтанья Матх",
  },
  {
    id: "sri_chaitanya_saraswat_math",
    group: "gaudiya_math",
    label: "Шри Чайтанья Сарасват Матх",
    shortLabel: "Шри Чайтанья Сарасват Матх",
  },
  {
    id: "sri_gopinath_gaudiya_math",
    group: "gaudiya_math",
    label: "Шри Гопинатх Гаудия Матх",
    shortLabel: "Шри Гопинатх Гаудия-матх",
  },
  {
    id: "ipbys",
    group: "gaudiya_math",
    label: "IPBYS",
    shortLabel: "IPBYS",
    hint: "Международное общество чистой бхакти-йоги",
  },
  {
    id: "nityananda_vamsha",
    group: "parivara",
    label: "Нитьянанда-вамша",
    shortLabel: "Нитьянанда-вамша",
  },
  {
    id: "advaita_vamsha",
    group: "parivara",
    label: "Адвайта-вамша",
    shortLabel: "Адвайта-вамша",
  },
  {
    id: "gadadhara_parivara",
    group: "parivara",
    label: "Гададхара-паривара",
    shortLabel: "Гададхара-паривара",
  },
  {
    id: "narottama_parivara",
    group: "parivara",
    label: "Нароттама-паривара",
    shortLabel: "Нароттама-паривара",
  },
  {
    id: "shyamananda_parivara",
    group: "parivara",
    label: "Шьямананда-паривара",
    shortLabel: "Шьямананда-паривара",
  },
] as const satisfies readonly (LineageTexts & { id: string })[];

export type LineageId = (typeof CATALOGUE)[number]["id"];

export interface LineageOption extends LineageTexts {
  readonly id: LineageId;
}

/**
 * The wider type makes `hint` readable on any option, though only some entries have one.
 */
export const LINEAGES: readonly LineageOption[] = CATALOGUE;
export const LINEAGE_IDS: readonly LineageId[] = CATALOGUE.map(({ id }) => id);

/** The lineage whose content is shown to a member who has none. */
export const DEFAULT_CONTENT_LINEAGE = "iskcon" satisfies LineageId;

/** The choice of every lineage at once. */
export const LINEAGE_ALL = "all";

const GROUP_FILTER_PREFIX = "group:";

/**
 * The prefix is needed because "iskcon" names both a lineage and a group: "iskcon" filters by the
 * lineage, "group:iskcon" by the group.
 */
export type LineageFilterValue = LineageId | `${typeof GROUP_FILTER_PREFIX}${LineageGroup}`;
/** null while nothing is chosen. */
export type LineagePreference = LineageFilterValue | typeof LINEAGE_ALL | null;

export interface LineageBadge {
  group: LineageGroup;
  label: string;
  /** The lineage's own label; null when it is the only one of its group. */
  detail: string | null;
}

export interface LineageGroupOptions {
  group: LineageGroup;
  label: string;
  items: LineageOption[];
}

/** The fields of a member that decide about lineages. */
export interface LineageMember {
  spiritualStage?: AudienceStage | null;
  /**
   * An empty string counts as no lineage, just like null.
   */
  lineage?: LineageId | "" | null;
}

// Reading values

export function isLineageId(value: unknown): value is LineageId {
  return isOneOf(LINEAGE_IDS, value);
}

export function toLineageId(value: unknown): LineageId | null {
  return isLineageId(value) ? value : null;
}

export function isLineageGroup(value: unknown): value is LineageGroup {
  return isOneOf(LINEAGE_GROUPS, value);
}

/**
 * Only puts the prefix in front and doesn't check the group: "nowhere" becomes "group:nowhere",
 * which isLineageFilterValue then refuses. The type parameter keeps the exact group in the
 * result's type.
 */
export function lineageGroupFilter<Group extends string>(
  group: Group,
): `${typeof GROUP_FILTER_PREFIX}${Group}` {
  return `${GROUP_FILTER_PREFIX}${group}`;
}

export function lineageGroupFromFilter(value: unknown): LineageGroup | null {
  // A bare group name such as "parivara" is refused here; only the prefixed form is a group
  // filter.
  if (typeof value !== "string" || !value.startsWith(GROUP_FILTER_PREFIX)) return null;
  const group = value.slice(GROUP_FILTER_PREFIX.length);
  return isLineageGroup(group) ? group : null;
}

export function isLineageFilterValue(value: unknown): value is LineageFilterValue {
  return isLineageId(value) || lineageGroupFromFilter(value) !== null;
}

export function isLineagePreference(value: unknown): value is LineagePreference {
  return value === null || value === LINEAGE_ALL || isLineageFilterValue(value);
}

/**
 * null comes back both for a valid "nothing chosen" and for an invalid value; isLineagePreference
 * tells the two apart.
 */
export function toLineagePreference(value: unknown): LineagePreference {
  return isLineagePreference(value) ? value : null;
}

// Looking up

export function lineageOption(id: string | null | undefined): LineageOption | null {
  return LINEAGES.find((option) => option.id === id) ?? null;
}

export function lineageLabel(id: string | null | undefined): string | null {
  return lineageOption(id)?.label ?? null;
}

export function lineageGroupOf(id: string | null | undefined): LineageGroup | null {
  return lineageOption(id)?.group ?? null;
}

export function lineagesOfGroup(group: string | null | undefined): LineageOption[] {
  // The array is new on each call, but its options are the shared ones of the catalogue. An
  // unknown group gives an empty array.
  return LINEAGES.filter((option) => option.group === group);
}

export function lineagesByGroup(): LineageGroupOptions[] {
  return LINEAGE_GROUPS.map((group) => ({
    group,
    label: LINEAGE_GROUP_LABELS[group],
    items: lineagesOfGroup(group),
  }));
}

/** The id of the group's only lineage; null when the group holds several. */
export function soleLineageOfGroup(group: string | null | undefined): LineageId | null {
  // An unknown or empty group leaves `first` undefined and so gives null too, not only a group
  // with several lineages.
  const [first, ...others] = lineagesOfGroup(group);
  return first && others.length === 0 ? first.id : null;
}

/** The lineages that a filter lets through; null when the value is no filter. */
export function lineageFilterIds(value: unknown): LineageId[] | null {
  if (isLineageId(value)) return [value];
  const group = lineageGroupFromFilter(value);
  // A null group passes straight through as the result. "group:parivara" gives the five ids of
  // that group.
  return group && lineagesOfGroup(group).map(({ id }) => id);
}

// Texts

export function lineageBadge(id: string | null | undefined): LineageBadge | null {
  const option = lineageOption(id);
  if (!option) return null;
  const { group, label } = option;
  // Repeating the lineage would add nothing where it is alone in its group, so `detail` is null
  // for "iskcon" but "IPBYS" for "ipbys".
  return { group, label: LINEAGE_GROUP_LABELS[group], detail: soleLineageOfGroup(group) ? null : label };
}

export function lineageFilterLabel(value: unknown): string | null {
  // The group is tried first; any other value has to be a lineage id to get a badge, so "all" ends
  // in null.
  const group = lineageGroupFromFilter(value);
  if (group) return LINEAGE_GROUP_LABELS[group];
  const badge = lineageBadge(toLineageId(value));
  if (!badge) return null;
  return badge.detail === null ? badge.label : `${badge.label} — ${badge.detail}`;
}

// A member's lineage

export function isDevotee(member: LineageMember | null | undefined): boolean {
  return member?.spiritualStage === "devotee";
}

export function needsLineageChoice(member: LineageMember | null | undefined): boolean {
  // True only for a devotee with no lineage; members at other stages, and a missing member, have
  // nothing to choose.
  return isDevotee(member) && !member?.lineage;
}

/** The lineage or group whose content is shown; null for all content. */
export function resolveContentLineage(
  member: LineageMember | null | undefined,
  preference?: LineagePreference | "",
): LineageFilterValue | null {
  // Has to come before the next line, where "all" would be truthy and be returned as if it were a
  // filter.
  if (preference === LINEAGE_ALL) return null;
  // With null, undefined or an empty preference the member's own lineage decides. A devotee of
  // "ipbys" gets "ipbys", a yogi with the same lineage gets null and so all content.
  return preference || devoteeLineage(member);
}

/**
 * Unlike resolveContentLineage, this takes no preference and gives a lineage for every member,
 * even a missing one.
 */
export function defaultLineageFor(member: LineageMember | null | undefined): LineageId {
  return devoteeLineage(member) ?? DEFAULT_CONTENT_LINEAGE;
}

function devoteeLineage(member: LineageMember | null | undefined): LineageId | null {
  // `||` turns false, undefined and an empty lineage alike into null, which the `??` in
  // defaultLineageFor relies on: it would let false or an empty string through.
  return (isDevotee(member) && member?.lineage) || null;
}
