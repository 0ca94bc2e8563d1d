/*
 * Without a location even a member with a profile is sent there first.
 */
import { unionEntry } from "./entry";

test.each([
  ["/union/location", false, true],
  ["/union/profile", true, false],
  ["/union/recommendations", true, true],
])("leads to %s", (route, hasLocation, hasProfile) => {
  expect(unionEntry({ hasLocation, hasProfile })).toBe(route);
});
