/*
 * Checks the formats of book files, the label of a verse's source and the lineage inherited from
 * categories.
 */
import { authorLineageFor, libraryBookFormatOf, libraryShlokaSourceLabel } from "./library";

test.each([
  [" Книга.DJV ", "djvu"],
  ["книга.fb2", "fb2"],
  ["книга.fb2.zip", null],
  ["книга", null],
])("the format of %j is %j", (fileName, format) => {
  expect(libraryBookFormatOf(fileName)).toBe(format);
});

// Only titles below the last category of shlokas count, and blank ones are left out. The letter Ś
// is recognised both as one character and as S with a combining accent.
test.each([
  [["Шлоки"], "Гита"],
  [["Книги", "ŚLOKA", "Веды", " "], "Веды, Гита"],
  [["Шлоки", "Веды", "S\u0301loka", "Упанишады"], "Упанишады, Гита"],
  [["Книги", "Веды"], "Гита"],
  [[], "Гита"],
])("the source of a verse below %j is %j", (ancestors, label) => {
  const nodes = ancestors.map((titleRu) => ({ titleRu }));
  expect(libraryShlokaSourceLabel(nodes, { titleRu: " ", titleEn: " Гита " })).toBe(label);
});

test("a verse called a shloka is no source of itself", () => {
  expect(libraryShlokaSourceLabel([{ titleRu: "Веды" }], { titleRu: "Шлока 1" })).toBe("Шлока 1");
});

describe("the lineage an entry inherits", () => {
  // The climb allows four lookups per category: from "1" they end at "4", one short of "near",
  // while from "2" they just reach it. "circle" is its own parent and shows that the climb ends.
  const nodes = new Map([
    ["top", { lineage: "ipbys" }],
    ["middle", { lineage: "of old", parentId: "top" }],
    ["low", { lineage: null, parentId: "middle" }],
    ["near", { lineage: "iskcon" }],
    ["circle", { parentId: "circle" }],
    ["1", { parentId: "2" }],
    ["2", { parentId: "3" }],
    ["3", { parentId: "4" }],
    ["4", { parentId: "near" }],
  ]);
  const lineageFor = (...ids: string[]) => authorLineageFor(ids, (id) => nodes.get(id));

  test.each([
    [["low", "near"], "ipbys"],
    [["lost", "circle", "near"], "iskcon"],
    [["1"], null],
    [["2"], "iskcon"],
    [[], null],
  ])("of %j is %s", (ids, lineage) => {
    expect(lineageFor(...ids)).toBe(lineage);
  });
});
