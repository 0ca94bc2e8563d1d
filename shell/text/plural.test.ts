import { plural, withPlural } from "./plural";

const form = (n: number) => plural(n, "one", "few", "many");

test.each([
  ["one", [1, 21, 101, 121, -1, 1.5]],
  ["few", [2, 3, 4, 22, 104, 122, -22, 2.9]],
  ["many", [0, 5, 11, 12, 14, 20, 25, 100, 111, 112, 0.5, NaN, Infinity]],
])("%s", (expected, numbers) => {
  expect(numbers.map(form)).toEqual(numbers.map(() => expected));
});

test("writes the number as given", () => {
  expect(withPlural(22, "участник", "участника", "участников")).toBe("22 участника");
});
