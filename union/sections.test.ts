import { badgeText } from "./sections";

test.each([
  [0, null],
  [-3, null],
  [NaN, null],
  [Infinity, null],
  [1, "1"],
  [2.7, "2"],
  [99, "99"],
  [100, "99+"],
])("%p likes wait: %p", (count, text) => {
  expect(badgeText(count)).toBe(text);
});
