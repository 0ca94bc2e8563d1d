import { buildBlogTextPreview } from "./blog-preview";

const letters = (length: number) => "а".repeat(length);

test.each<[string, string, string, boolean]>([
  ["four lines", "раз\r\nдва\rтри\nчетыре", "раз\nдва\nтри…", true],
  ["three lines and blank ones", "раз\r\nдва\nтри\n \n\n", "раз\nдва\nтри\n \n\n", false],
  ["a word without end", letters(130), `${letters(120)}…`, true],
  ["a late space", `${letters(100)} ${letters(24)}`, `${letters(100)}…`, true],
  ["an early space", `${letters(80)} ${letters(44)}`, `${letters(80)} ${letters(39)}…`, true],
  ["a comma and a dash at the cut", "один\nдва\nтри, — \nчетыре", "один\nдва\nтри…", true],
  ["a full sentence at the cut", "один\nдва\nтри.\nчетыре", "один\nдва\nтри.", true],
  ["an emoji at the cut", `${letters(119)}🌸${letters(9)}`, `${letters(119)}…`, true],
])("shortens %s", (_case, text, expected, truncated) => {
  expect(buildBlogTextPreview(text)).toEqual({ text: expected, truncated });
});
