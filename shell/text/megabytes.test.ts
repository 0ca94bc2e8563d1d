import { formatMegabytes } from "./megabytes";

test.each([
  [52_428_800, "50,0\u00a0МБ"],
  [262_144, "0,3\u00a0МБ"],
  [1_048_576, "1,0\u00a0МБ"],
])("%p bytes are %s", (bytes, text) => {
  expect(formatMegabytes(bytes)).toBe(text);
});
