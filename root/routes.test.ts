import { existsSync } from "node:fs";

import { CALL_ROUTES, GUEST_ROUTES, ONBOARDING_ROUTES, OPEN_ROUTES } from "./routes";

test.each([...GUEST_ROUTES, ...ONBOARDING_ROUTES, ...CALL_ROUTES, ...OPEN_ROUTES])("there is %s", (name) => {
  expect(existsSync(`app/${name}.tsx`)).toBe(true);
});
