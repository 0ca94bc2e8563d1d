/*
 * Checks how post categories and the formats of authors' files are read. Case matters for a
 * category but not for an extension.
 */
import { blogAuthorFileFormatOf, isBlogPostCategory, normalizeBlogPostCategory } from "./blog";

test.each([
  ["news", "other"],
  ["calendar", "other"],
  ["knowledge", "knowledge"],
  ["Knowledge", null],
  ["", null],
  [undefined, null],
])("the category %j is read as %j", (value, category) => {
  expect(normalizeBlogPostCategory(value)).toBe(category);
});

test("a former category is none any more", () => {
  expect(isBlogPostCategory("news")).toBe(false);
});

// "mpeg4" is short enough to be an extension but is no listed format; "b" is too short.
test.each([
  ["Книга.DJV", "djvu"],
  ["Песня.MP3 ", "mp3"],
  [".pdf", "pdf"],
  ["архив.tar.gz", null],
  ["видео.mpeg4", null],
  ["a.b", null],
  ["книга", null],
  ["книга.пдф", null],
])("the format of %j is %j", (fileName, format) => {
  expect(blogAuthorFileFormatOf(fileName)).toBe(format);
});
