import { unionEntry } from "./entry";

import { isRouteReady } from "@/shell/routes";

jest.mock("@/shell/routes", () => ({ isRouteReady: jest.fn() }));

test.each([
  ["/union/location", false, true, true],
  ["/union/profile", true, false, true],
  ["/union/recommendations", true, true, true],
  ["/union/profile", true, true, false],
])("leads to %s", (route, hasLocation, hasProfile, feedReady) => {
  jest.mocked(isRouteReady).mockReturnValue(feedReady);
  expect(unionEntry({ hasLocation, hasProfile })).toBe(route);
});
