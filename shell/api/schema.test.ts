/*
 * Checks how lists cope with unusable entries and which values count as a time.
 */
import * as v from "valibot";

import { id, read, rows, shownRows, time } from "./schema";

const row = v.object({ id });

// The two readers differ only when every entry is bad: rows gives an empty list, while shownRows
// fails and reads as null.
test.each([
  ["one bad entry of two", [{ id: "a" }, { id: "" }], [{ id: "a" }], [{ id: "a" }]],
  ["none at all", [], [], []],
  ["bad ones alone", [null, {}], [], null],
  ["no list", { 0: { id: "a" } }, null, null],
])("a list with %s", (_case, value, kept, shown) => {
  expect(read(rows(row), value)).toEqual(kept);
  expect(read(shownRows(row), value)).toEqual(shown);
});

test.each([
  ["2024-03-01T10:00:00.000Z", true],
  ["2024-03-01T13:00:00+03:00", true],
  ["", false],
  ["вчера", false],
  [1709287200000, false],
])("%p is a time: %p", (value, readable) => {
  // A readable time comes back as the same string, not as a date.
  expect(read(time, value)).toBe(readable ? value : null);
});
