import {
  appAuthRedirect,
  appCapabilities,
  capabilitiesFor,
  schemeFromConfig,
  variantFromExtra,
} from "./app-variant";
import { resolveVariant } from "./build-keys";

const mockConfig = { variant: {}, scheme: "talinkora-dev" };
jest.mock("@/platform/build-config", () => ({ buildConfig: () => mockConfig, webAuthReturn: () => null }));

test("the running app reads back what the build stored", () => {
  mockConfig.variant = resolveVariant({ APP_CHANNEL: "store" });
  expect(appCapabilities()).toMatchObject({ selfUpdate: false, siteServiceLinks: true });
  expect(appAuthRedirect()).toBe("talinkora-dev://auth");
});

test.each([
  [" https://files.test ", "https://files.test"],
  ["  ", null],
  [5, null],
])("a stored download address of %p reads as %p", (stored, expected) => {
  expect(variantFromExtra({ contour: "ru", downloadBaseUrl: stored, later: 1 })).toEqual({
    contour: "ru",
    downloadBaseUrl: expected,
    later: 1,
  });
});

test("a build without a variant, or with an unknown channel, says so", () => {
  expect(() => variantFromExtra(undefined)).toThrow(
    "В сборке нет extra.variant: приложение собрано без app.config",
  );
  const unknown = variantFromExtra({ channel: "toString" });
  expect(() => capabilitiesFor(unknown)).toThrow(
    'Канал "toString" не описан в таблице возможностей capabilities',
  );
});

test.each([
  [["first", "second"], "first"],
  [" own ", "own"],
  [" ", "talinkora"],
  [undefined, "talinkora"],
])("the configured scheme %p is %p", (configured, scheme) => {
  expect(schemeFromConfig(configured)).toBe(scheme);
});
