import { readdirSync } from "node:fs";

import { CALL_ROUTES, GUEST_ROUTES, ONBOARDING_ROUTES, OPEN_ROUTES, SIGNED_ROUTES } from "./routes";

test("every screen says who may open it", () => {
  const screens = readdirSync("app", { recursive: true, encoding: "utf8" })
    .filter((file) => file.endsWith(".tsx") && !/_layout|\.web\.|^\(tabs\)/.test(file))
    .map((file) => file.replace(".tsx", ""));
  const named = [...GUEST_ROUTES, ...ONBOARDING_ROUTES, ...SIGNED_ROUTES, ...CALL_ROUTES, ...OPEN_ROUTES];
  expect(named.filter((name) => name !== "(tabs)").sort()).toEqual(screens.sort());
});
