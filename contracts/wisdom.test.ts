/*
 * Checks exact, case-sensitive matching; the reserved word "wisdom" is neither a locale nor a
 * topic.
 */
import { isWisdomLocale, isWisdomTopic } from "./wisdom";

test("locales and topics are matched exactly", () => {
  expect(["ru", "RU", "wisdom", null].filter(isWisdomLocale)).toEqual(["ru"]);
  expect(["gita", "Gita", "wisdom", undefined].filter(isWisdomTopic)).toEqual(["gita"]);
});
