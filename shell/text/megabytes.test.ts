import { formatMegabytes } from "./megabytes";

test.each([
  [52_428_800, "50,0 МБ"],
  [262_144, "0,3 МБ"],
  [1_048_576, "1,0 МБ"],
])("%p bytes are %s", (bytes, text) => {
  expect(formatMegabytes(bytes)).toBe(text);
});
