/*
 * Checks how runs of blank lines are shortened: a fractional limit is truncated, so 2.7 keeps two
 * of three, and a negative or non-finite one counts as 0.
 */
import { collapseBlankLines } from "./blank-lines";

test.each([
  ["a\n\n\nb", 0, "a\nb", 2],
  ["a\n\n\nb", 1, "a\n\nb", 1],
  ["a\n\n\n\nb", 2.7, "a\n\n\nb", 1],
  ["a\n\nb", -1, "a\nb", 1],
  ["a\n\nb", NaN, "a\nb", 1],
  ["a\n\nb", Infinity, "a\nb", 1],
  ["\n\na\n\n", 5, "a", 4],
  ["a\r\nb\rc", 0, "a\nb\nc", 0],
  ["a\n \t\nb", 1, "a\n\nb", 0],
  [" a \n b", 0, " a \n b", 0],
  ["", 0, "", 0],
])("%j keeping %d becomes %j with %d removed", (text, keep, collapsed, removed) => {
  expect(collapseBlankLines(text, keep)).toEqual({ text: collapsed, removed });
});
