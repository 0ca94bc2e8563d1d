import { parseInstalledVersionCode, versionCodeOf } from "./version-code";

test("a later version has a greater code", () => {
  expect(["1.0.0", "1.2.3", "2.0.0"].map(versionCodeOf)).toEqual([10_000, 10_203, 20_000]);
});

test("only a whole number above 0 is a version code", () => {
  expect([42, 0, -1, 1.5, "42", undefined].map(parseInstalledVersionCode)).toEqual([
    42,
    ...Array(5).fill(null),
  ]);
});
