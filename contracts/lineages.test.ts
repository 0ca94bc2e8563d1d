/*
 * Checks how lineages and groups are read, named and chosen for a member. The values come in three
 * widths: a lineage id, a filter that may also be a prefixed group, and a preference that may also
 * be "all" or null. Several expectations rest on the catalogue, such as "iskcon" being alone in
 * its group, and change with it.
 */
import {
  defaultLineageFor,
  isLineageFilterValue,
  isLineagePreference,
  lineageBadge,
  lineageFilterIds,
  lineageFilterLabel,
  lineageGroupFilter,
  lineagesByGroup,
  needsLineageChoice,
  resolveContentLineage,
  soleLineageOfGroup,
  toLineagePreference,
  type LineageMember,
} from "./lineages";

// A lineage that shares its group is shown with the group's name in front; one that is alone shows
// the group's name only.
test.each([
  ["group:parivara", "Паривары"],
  ["ipbys", "Гаудия-матх — IPBYS"],
  ["iskcon", "ISKCON"],
  ["all", null],
  ["group:nowhere", null],
  ["constructor", null],
  [7, null],
])("the filter %j is called %j", (value, label) => {
  expect(lineageFilterLabel(value)).toBe(label);
});

test.each([
  [
    "group:gaudiya_math",
    ["sri_chaitanya_gaudiya_math", "sri_chaitanya_saraswat_math", "sri_gopinath_gaudiya_math", "ipbys"],
  ],
  ["ipbys", ["ipbys"]],
  ["all", null],
  ["group:", null],
  [null, null],
])("the filter %j lets through %j", (value, ids) => {
  expect(lineageFilterIds(value)).toEqual(ids);
});

test("a badge names the lineage only where its group holds several", () => {
  expect(lineageBadge("advaita_vamsha")).toEqual({
    group: "parivara",
    label: "Паривары",
    detail: "Адвайта-вамша",
  });
  expect(lineageBadge("iskcon")).toEqual({ group: "iskcon", label: "ISKCON", detail: null });
  expect(lineageBadge("")).toBeNull();
  expect(soleLineageOfGroup("iskcon")).toBe("iskcon");
  expect(soleLineageOfGroup("parivara")).toBeNull();
});

test("the groups hold one, four and five lineages", () => {
  expect(lineagesByGroup().map(({ group, items }) => [group, items.length])).toEqual([
    ["iskcon", 1],
    ["gaudiya_math", 4],
    ["parivara", 5],
  ]);
});

test.each([
  [null, true],
  ["all", true],
  ["ipbys", true],
  ["group:iskcon", true],
  [lineageGroupFilter("nowhere"), false],
  ["", false],
  [undefined, false],
])("%j is a preference: %s", (value, valid) => {
  expect(isLineagePreference(value)).toBe(valid);
  expect(toLineagePreference(value)).toBe(valid ? value : null);
  // null and "all" are valid preferences but narrow nothing, so they are no filters.
  expect(isLineageFilterValue(value)).toBe(valid && value !== null && value !== "all");
});

// A chosen preference wins over the member's own lineage, and "all" lifts the restriction even for
// a devotee.
test("only a devotee's own lineage decides about content", () => {
  const devotee: LineageMember = { spiritualStage: "devotee", lineage: "advaita_vamsha" };
  expect(resolveContentLineage(devotee)).toBe("advaita_vamsha");
  expect(resolveContentLineage(devotee, "all")).toBeNull();
  expect(resolveContentLineage(devotee, "group:iskcon")).toBe("group:iskcon");
  expect(defaultLineageFor(devotee)).toBe("advaita_vamsha");

  const yogi: LineageMember = { spiritualStage: "yogi", lineage: "ipbys" };
  // The yogi's stored "ipbys" is ignored: content stays unrestricted, and the default is the
  // general one.
  expect(resolveContentLineage(yogi, null)).toBeNull();
  expect(defaultLineageFor(yogi)).toBe("iskcon");
  expect(needsLineageChoice({ spiritualStage: "yogi" })).toBe(false);

  // Without a lineage a devotee still has to choose, and until then sees content of every lineage.
  const undecided: LineageMember = { spiritualStage: "devotee", lineage: null };
  expect(needsLineageChoice(undecided)).toBe(true);
  expect(needsLineageChoice(devotee)).toBe(false);
  expect(resolveContentLineage(undecided)).toBeNull();
  expect(defaultLineageFor(undecided)).toBe("iskcon");
});
