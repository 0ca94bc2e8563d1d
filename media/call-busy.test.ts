import { isCallBusy } from "./call-busy";

test.each([
  ["incoming", undefined, true],
  ["connecting", "idle", true],
  ["ended", "joining", true],
  ["idle", "active", true],
  ["ended", "ended", false],
  [undefined, undefined, false],
] as const)("a call that is %s and a group call that is %s: %s", (call, groupCall, busy) => {
  expect(isCallBusy(call, groupCall)).toBe(busy);
});
