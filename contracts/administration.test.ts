import { canAdminService, isPortalAdmin, isPortalStaff, serviceCardName } from "./administration";

test.each([
  [{ role: "admin" }, "unheard-of", true],
  [{ role: "service-admin", adminServices: ["music"] }, "music", true],
  [{ role: "service-admin", adminServices: ["music"] }, "Music", false],
  [{ role: "service-admin" }, "music", false],
  [{ role: "member", adminServices: ["music"] }, "music", false],
])("%j and the service %s: %s", (account, slug, allowed) => {
  expect(canAdminService(account, slug)).toBe(allowed);
});

test("a service's administrator is an administrator, but not staff", () => {
  expect(isPortalAdmin({ role: "service-admin" })).toBe(true);
  expect(isPortalStaff("service-admin")).toBe(false);
  expect(isPortalStaff("admin")).toBe(true);
  expect(isPortalAdmin({ role: "member" })).toBe(false);
});

test.each([
  [" Music ", "en", "Music"],
  ["  ", "en", "Музыка"],
  [null, "en", "Музыка"],
  ["Music", "ru", "Музыка"],
])("the card with the English name %j in %s says %s", (nameEn, locale, shown) => {
  expect(serviceCardName({ name: "Музыка", nameEn }, locale)).toBe(shown);
});
