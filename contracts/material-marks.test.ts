/*
 * Sets the strict reader of marks beside the lenient one for stored rows. parseMaterialMark
 * refuses a mark that contradicts itself, while rowMaterialMark drops unknown values and works out
 * missing modes from the lists. Both return the same shape, so the universal mark serves as the
 * base for input and expectation alike.
 */
import {
  materialMarkCompleted,
  materialMarkMatches,
  parseMaterialMark,
  rowDisplayAudience,
  rowMaterialMark,
  universalDisplayAudience,
} from "./material-marks";

const UNIVERSAL = universalDisplayAudience();

// Each case alters a valid universal mark, so the refusal comes from that change alone. An
// inheritance of null is refused, while a missing one would count as "own".
test.each([
  ["a mark that lists nobody", { audienceMode: "specific" }],
  ["a universal mark with a list", { lineageIds: ["ipbys"] }],
  ["an unknown mode", { lineageMode: "some" }],
  ["a stage in place of a group", { audienceMode: "specific", audienceStages: ["yogi"] }],
  ["a channel without an id", { inheritance: "channel", sourceId: "  " }],
  ["an unknown inheritance", { inheritance: null }],
])("%s is refused", (_, change) => {
  expect(parseMaterialMark({ ...UNIVERSAL, ...change })).toBeNull();
});

test("a mark is read in the order given and without repeats", () => {
  const audienceStages = ["in_tradition", "seeker", "in_tradition"];
  // A mark of the material's own keeps no source, so the "7" comes back as null.
  expect(
    parseMaterialMark({ ...UNIVERSAL, audienceMode: "specific", audienceStages, sourceId: "7" }),
  ).toEqual({ ...UNIVERSAL, audienceMode: "specific", audienceStages: ["in_tradition", "seeker"] });
  // Trimming only serves the check for a blank id; the id itself is returned with its spaces.
  const fromChannel = { ...UNIVERSAL, inheritance: "channel", sourceId: " 7 " };
  expect(parseMaterialMark(fromChannel)).toEqual(fromChannel);
  expect(parseMaterialMark([])).toBeNull();
  expect(parseMaterialMark(null)).toBeNull();
});

test("a stored row with old stages and no modes", () => {
  // Old stages are mapped to groups before unknown ones are filtered out. The list ["bad"] isn't
  // empty, so it hides the lineage "ipbys", then loses its only entry and leaves the mode
  // "unmarked".
  const mark = rowMaterialMark({
    audienceStages: ["yogi", "practitioner", "bad", "seeker"],
    lineageIds: ["bad"],
    lineage: "ipbys",
    sourceChannelId: "7",
  });
  expect(mark).toEqual({
    audienceMode: "specific",
    audienceStages: ["in_tradition", "in_goodness", "seeker"],
    lineageMode: "unmarked",
    lineageIds: [],
    inheritance: "own",
    sourceId: "7",
  });
  expect(materialMarkCompleted(mark)).toBe(1);
  expect(rowMaterialMark({ lineageIds: [], lineage: "ipbys" }).lineageIds).toEqual(["ipbys"]);
  // A stored "universal" is kept even beside a list, a pair that parseMaterialMark would refuse.
  expect(rowMaterialMark({ audienceMode: "universal", audienceStages: ["seeker"] })).toMatchObject({
    audienceMode: "universal",
    audienceStages: ["seeker"],
  });
});

test("the display fields go before the stored mark", () => {
  const row = { audienceStages: ["seeker"], lineage: "ipbys" };
  expect(rowDisplayAudience(row)).toEqual(rowMaterialMark(row));
  // One display mode is enough to set the whole stored mark aside, and the mode that is absent
  // becomes "universal".
  expect(rowDisplayAudience({ ...row, displayLineageMode: "unmarked" })).toEqual({
    ...UNIVERSAL,
    lineageMode: "unmarked",
  });
  // "specific" survives without a list here, though rowMaterialMark alone would turn it into
  // "unmarked".
  expect(rowDisplayAudience({ ...row, displayAudienceMode: "specific" })).toEqual({
    ...UNIVERSAL,
    audienceMode: "specific",
  });
});

test("only a specific mark restricts", () => {
  // The row names no modes, so both become "specific" through their lists.
  const mark = rowMaterialMark({ audienceStages: ["devotee"], lineage: "ipbys" });
  expect(materialMarkMatches(mark, { stages: [], lineages: ["ipbys"] })).toBe(true);
  expect(materialMarkMatches(mark, { stages: ["devotee"], lineages: ["iskcon"] })).toBe(false);
  expect(materialMarkMatches(mark, { stages: ["seeker"], lineages: [] })).toBe(false);
  expect(materialMarkMatches(UNIVERSAL, { stages: ["seeker"], lineages: ["iskcon"] })).toBe(true);
});
