/*
 * Checks which of two names is shown and which values pass as worldview groups.
 */
import { isWorldviewGroup, resolveDisplayName } from "./profile";

test.each([
  [{ name: "Иван", spiritualName: "  Ишвара дас " }, "Ишвара дас"],
  [{ name: " Иван ", spiritualName: "   " }, " Иван "],
  [{ name: "Иван", spiritualName: null }, "Иван"],
  [{ name: "Иван" }, "Иван"],
])("the display name of %j is %j", (person, shown) => {
  expect(resolveDisplayName(person)).toBe(shown);
});

test("worldview groups are not audience stages", () => {
  // The last entry is an array: membership compares without conversion, so `["seeker"]` doesn't
  // pass for the string inside it.
  const values = ["seeker", "in_goodness", "in_tradition", "devotee", "practitioner", "yogi", 1, ["seeker"]];
  expect(values.filter(isWorldviewGroup)).toEqual(["seeker", "in_goodness", "in_tradition", "devotee"]);
});
