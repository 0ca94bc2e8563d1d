/*
 * Checks the fallback for a moment's background and the pattern for colours.
 */
import { CHAT_COLOR_HEX_PATTERN, CHAT_MOMENT_BACKGROUNDS, chatMomentBackground } from "./chat";

test("an index without a background gets the first one", () => {
  // Index 5 is the last of six backgrounds, so 6 already falls back.
  expect(chatMomentBackground(5).from).toBe("#DA4453");
  for (const index of [6, -1, 2.5, NaN, null]) {
    expect(chatMomentBackground(index)).toBe(CHAT_MOMENT_BACKGROUNDS[0]);
  }
});

test("a colour is a sign and six digits, with nothing around them", () => {
  const values = ["#aB09fF", "#aB09f", "aB09fF", "#aB09fF ", "#aB09fF\n", " #aB09fF"];
  expect(values.filter((value) => CHAT_COLOR_HEX_PATTERN.test(value))).toEqual(["#aB09fF"]);
});
