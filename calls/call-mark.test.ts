/*
 * Checks that a call's mark survives a restart of the app. Storage is a map that outlasts the
 * module resets, while each run loads a fresh copy of the module.
 */
import type * as Mark from "./call-mark";

const mockStored = new Map<string, string>();
jest.mock("@/platform/call-mark", () => ({
  loadCallMark: (key: string) => mockStored.get(key) ?? "",
  storeCallMark: (key: string, text: string) => void mockStored.set(key, text),
}));

/** The app starts anew. */
function nextRun(): typeof Mark {
  // The module holds the mark in memory; only a fresh copy has to read storage.
  jest.resetModules();
  return jest.requireActual<typeof Mark>("./call-mark");
}

test("the mark of a call outlives the app, and ends with the call", () => {
  for (const [muted, cameraOff] of [
    [false, false],
    [true, false],
    [false, true],
  ]) {
    nextRun().callMark.set({ callId: "call 1", lastSeq: 12, muted, cameraOff });
    expect(nextRun().callMark.get()).toEqual({ callId: "call 1", lastSeq: 12, muted, cameraOff });
  }
  expect(nextRun().groupCallMark.get()).toBeNull();
  nextRun().callMark.set(null);
  expect(nextRun().callMark.get()).toBeNull();
  // Text that doesn't fit the stored format reads as no mark.
  for (const key of mockStored.keys()) mockStored.set(key, "spoilt");
  expect(nextRun().callMark.get()).toBeNull();
});
