/*
 * Pins down how lists of stages are read, strictly or leniently, and how an audience is matched
 * with a viewer. Expected lists follow the order of the catalogue, whatever the order of the
 * input.
 */
import {
  audienceStagesMatch,
  isAudienceRestricted,
  parseAudienceStages,
  resolveAudienceStage,
  toAudienceStages,
} from "./audience-stages";

test("a list of stages comes back in order and without repeats", () => {
  expect(parseAudienceStages(["devotee", "seeker", "devotee"])).toEqual(["seeker", "devotee"]);
  expect(toAudienceStages(["yogi", "guru", "seeker"])).toEqual(["seeker", "yogi"]);
});

test("the strict reading refuses what the lenient one drops", () => {
  expect(parseAudienceStages(["seeker", "guru"])).toBeNull();
  expect(parseAudienceStages("seeker")).toBeNull();
  expect(parseAudienceStages([])).toEqual([]);
  expect(toAudienceStages(null)).toEqual([]);
});

// Naming all four stages shuts nobody out, so that audience counts as unrestricted, as does one
// that is empty once unknown entries are dropped.
test.each([
  [[], false],
  [["devotee"], true],
  [["yogi", "devotee", "seeker", "practitioner", "yogi"], false],
  [["guru"], false],
])("the audience %j is restricted: %s", (stages, restricted) => {
  expect(isAudienceRestricted(stages)).toBe(restricted);
});

test("content meets a viewer's stage", () => {
  expect(audienceStagesMatch([], "seeker")).toBe(true);
  expect(audienceStagesMatch(["devotee"], "seeker")).toBe(false);
  expect(audienceStagesMatch(["devotee"], "devotee")).toBe(true);
  expect(audienceStagesMatch(["devotee"], null)).toBe(true);
});

// An unknown stage gives null, the same as asking for every stage.
test.each([
  [{ spiritualStage: "devotee" }, "devotee"],
  [{ spiritualStage: "devotee", showAllStages: true }, null],
  [{ spiritualStage: "guru" }, null],
  [null, null],
])("the viewer %j sees the content of %s", (viewer, stage) => {
  expect(resolveAudienceStage(viewer)).toBe(stage);
});
