import type * as Trip from "./trip-memory";

const mockStored = new Map<string, string>();
jest.mock("expo-secure-store", () => ({
  getItem: (key: string) => mockStored.get(key) ?? null,
  setItemAsync: async (key: string, value: string) => void mockStored.set(key, value),
  deleteItemAsync: async (key: string) => void mockStored.delete(key),
}));

/** The app starts anew. */
function nextRun(): typeof Trip {
  jest.resetModules();
  return jest.requireActual("./trip-memory");
}

beforeEach(() => jest.useFakeTimers());

test("the phone may end the app behind the sign-in page", () => {
  nextRun().tripMemory.set("verifier", "мой\nключ");
  const { tripMemory } = nextRun();
  expect(tripMemory.get("verifier")).toBe("мой\nключ");
  tripMemory.set("verifier", null);
  expect(tripMemory.get("verifier")).toBeNull();
  expect(nextRun().tripMemory.get("verifier")).toBeNull();
});

test("what an abandoned sign-in left behind is soon forgotten", () => {
  nextRun().tripMemory.set("verifier", "old");
  jest.advanceTimersByTime(60 * 60_000);
  expect(nextRun().tripMemory.get("verifier")).toBeNull();
});
