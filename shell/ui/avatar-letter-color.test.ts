import { avatarLetterColor } from "./avatar-letter-color";

// 32-bit FNV-1a of an ASCII id: "a" 0xe40c292c, "abc" 0x1a47e90b, "foobar" 0xbf9cf968.
test.each([
  ["", "cyan"],
  ["a", "magenta"],
  ["abc", "cyan"],
  ["foobar", ["magenta", "cyan", "gold", "violet", "blue"][0xbf9cf968 % 5]],
])("%j is %s", (id, color) => {
  expect(avatarLetterColor(id)).toBe(color);
});
