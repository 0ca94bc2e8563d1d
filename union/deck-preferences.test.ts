/*
 * Runs the preference readers and writers against a mocked secure storage: first with a range of
 * stored values, then with a storage that rejects each call. The mock's wrappers look up
 * `mockStorage` only when called, because Jest hoists `jest.mock` above the constant.
 */
import { readDensity, readHintSeen, rememberHintSeen, writeDensity } from "./deck-preferences";

const mockStorage = { getItem: jest.fn(), setItem: jest.fn() };
jest.mock("@/platform/secure-storage", () => ({
  secureStorage: {
    getItem: (key: string) => mockStorage.getItem(key),
    setItem: (key: string, value: string) => mockStorage.setItem(key, value),
  },
}));

test.each([
  ["1", true, 2],
  ["3", false, 3],
  ["2", false, 2],
  ["03", false, 2],
  ["true", false, 2],
  ["", false, 2],
  [null, false, 2],
])("stored %p reads as seen %p and as %p columns", async (stored, seen, columns) => {
  // One stored value answers both reads, so "1" is seen yet falls back to 2 columns, and "3" is
  // the reverse.
  mockStorage.getItem.mockResolvedValue(stored);
  expect(await readHintSeen("swipeHint")).toBe(seen);
  expect(await readDensity()).toBe(columns);
});

test("a store that fails costs the setting, nothing else", async () => {
  mockStorage.getItem.mockRejectedValue(new Error("locked"));
  mockStorage.setItem.mockRejectedValue(new Error("locked"));
  expect(await readHintSeen("photoHint")).toBe(false);
  expect(await readDensity()).toBe(2);
  await rememberHintSeen("photoHint");
  await writeDensity(3);
  // Both writes were tried and both promises resolved, though the storage rejected them.
  expect(mockStorage.setItem.mock.calls).toEqual([
    ["tk.union.photoHintSeen", "1"],
    ["tk.union.gridDensity", "3"],
  ]);
});
