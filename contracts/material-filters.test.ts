/*
 * Pins down how a member's stage and lineage filters come about and what they let through. The
 * cases follow the data: raw lists are normalised, a profile yields defaults or saved filters, an
 * unknown value is parsed, and the result decides on a material or becomes a label. An empty list
 * stands for no restriction until the effective functions turn it into null.
 */
import { AUDIENCE_STAGES } from "./audience-stages";
import { LINEAGE_IDS, lineagesOfGroup } from "./lineages";
import {
  audienceStagesLabel,
  defaultMaterialFilters,
  effectiveAudienceStages,
  effectiveLineageIds,
  lineageIdsLabel,
  materialMatchesFilters,
  normalizeMaterialFilters,
  parseMaterialFilters,
  resolveMaterialFilters,
  type MaterialFilters,
} from "./material-filters";

test("a list of all values restricts nothing", () => {
  // The extra "devotee" and the reversed lineages don't matter, because the lists are reduced to
  // catalogue values before their length is compared with the full catalogue.
  expect(
    normalizeMaterialFilters({
      stages: ["devotee", ...AUDIENCE_STAGES],
      lineages: [...LINEAGE_IDS].reverse(),
    }),
  ).toEqual({ stages: [], lineages: [] });
  expect(normalizeMaterialFilters({ stages: ["devotee", "seeker", "bad"], lineages: ["ipbys"] })).toEqual({
    stages: ["seeker", "devotee"],
    lineages: ["ipbys"],
  });
});

// A valid worldview group decides alone: "in_goodness" gives no stage, so the "devotee" stage
// beside it isn't looked at and the lineage falls away as well. showAllStages empties only the
// stages, since the lineage depends on the stage found before that switch applies.
test.each([
  [null, [], []],
  [{ worldviewGroup: "devotee", lineage: "iskcon" }, ["devotee"], ["iskcon"]],
  [{ worldviewGroup: "devotee", lineage: "iskcon", showAllStages: true }, [], ["iskcon"]],
  [{ worldviewGroup: "in_goodness", spiritualStage: "devotee", lineage: "iskcon" }, [], []],
  [{ worldviewGroup: "bad", spiritualStage: "devotee", lineage: "bad" }, ["devotee"], []],
  [{ spiritualStage: "yogi", lineage: "iskcon" }, ["yogi"], []],
  [{ spiritualStage: "devotee", lineage: "iskcon", showAllStages: true }, [], ["iskcon"]],
])("the profile %j starts with the stages %j and the lineages %j", (profile, stages, lineages) => {
  expect(defaultMaterialFilters(profile)).toEqual({ stages, lineages });
});

test("saved filters take the place of the defaults", () => {
  const profile = {
    spiritualStage: "yogi",
    materialStages: ["bad", "seeker"],
    materialLineages: LINEAGE_IDS,
  };
  // Without materialFiltersSetAt the saved lists are ignored, however full they are.
  expect(resolveMaterialFilters(profile)).toEqual({ stages: ["yogi"], lineages: [], custom: false });
  // Now "bad" is dropped from the stages, and the complete lineage list collapses to an empty one.
  expect(resolveMaterialFilters({ ...profile, materialFiltersSetAt: "2025-01-01" })).toEqual({
    stages: ["seeker"],
    lineages: [],
    custom: true,
  });
});

// One unknown stage spoils the whole value here, whereas normalising alone would just drop it.
test.each([
  [null, null],
  [undefined, undefined],
  [[], undefined],
  ["all", undefined],
  [{ stages: [] }, undefined],
  [{ stages: ["seeker", "bad"], lineages: [] }, undefined],
  [
    { stages: ["yogi", "seeker"], lineages: ["ipbys", "ipbys"] },
    { stages: ["seeker", "yogi"], lineages: ["ipbys"] },
  ],
])("the value %j is read as %j", (value, filters) => {
  expect(parseMaterialFilters(value)).toEqual(filters);
});

test("a preference goes before the filters", () => {
  const filters: MaterialFilters = { stages: [], lineages: ["ipbys"] };
  expect(effectiveLineageIds("all", filters)).toBeNull();
  // The group's five lineages replace the single one in the filters; the two aren't intersected.
  expect(effectiveLineageIds("group:parivara", filters)).toHaveLength(5);
  expect(effectiveLineageIds(null, filters)).toEqual(["ipbys"]);
  expect(effectiveLineageIds("", { stages: [], lineages: [] })).toBeNull();
  expect(effectiveAudienceStages(filters)).toBeNull();
});

// Both halves have to match: each of the last two cases fails on one and leaves the other unnamed.
test.each([
  [{}, true],
  [{ audienceStages: [], lineage: null }, true],
  [{ audienceStages: ["seeker", "yogi"] as const, lineage: "iskcon" as const }, true],
  [{ audienceStages: ["devotee"] as const }, false],
  [{ lineage: "ipbys" as const }, false],
])("a yogi of ISKCON is shown %j: %s", (material, shown) => {
  expect(materialMatchesFilters(material, { stages: ["yogi"], lineages: ["iskcon"] })).toBe(shown);
});

// A single id gets the label with its group, several get short labels in catalogue order. Four
// repeats of "ipbys" don't pass for a full group, because the group's items that occur are
// counted, not the ids.
test.each([
  [null, null],
  [["iskcon"], "ISKCON"],
  [["ipbys"], "Гаудия-матх — IPBYS"],
  [lineagesOfGroup("gaudiya_math").map(({ id }) => id), "Гаудия-матх"],
  [["ipbys", "iskcon"], "ISKCON, IPBYS"],
  [["ipbys", "ipbys", "ipbys", "ipbys"], "IPBYS"],
  [["bad", "worse"], ""],
])("the lineages %j are called %j", (ids, label) => {
  expect(lineageIdsLabel(ids)).toBe(label);
});

test("the label of an audience", () => {
  expect(audienceStagesLabel(["devotee", "seeker"])).toBe("Ищущий, Вайшнав");
  expect(audienceStagesLabel(AUDIENCE_STAGES)).toBeNull();
  expect(audienceStagesLabel([])).toBeNull();
});
