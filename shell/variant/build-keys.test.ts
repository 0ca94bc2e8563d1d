import {
  appIdentity,
  devApiOrigin,
  firebaseConfigCovers,
  resolveBuildKind,
  resolveStoredVariant,
  resolveVariant,
} from "./build-keys";
import { PRODUCTION_API_ORIGINS, PRODUCTION_ORIGINS } from "./production-origins";

test("without any key it is a development build for the first contour and the site", () => {
  expect(appIdentity(resolveBuildKind({})).scheme).toBe("talinkora-dev");
  expect(resolveVariant({ APP_CONTOUR: " " })).toEqual({
    contour: "ru",
    channel: "site",
    apiOrigin: PRODUCTION_ORIGINS.ru.api,
    webOrigin: PRODUCTION_ORIGINS.ru.web,
    downloadBaseUrl: null,
    appDownloadPage: `${PRODUCTION_ORIGINS.ru.web}/app`,
    telegramBotHandle: "@talinkora_bot",
    pushProviders: ["rustore", "fcm"],
  });
});

test("keys are trimmed and reduced to what the app needs", () => {
  const variant = resolveVariant({
    APP_CONTOUR: " com ",
    APP_CHANNEL: "store",
    APP_API_ORIGIN: "https://api.test:443/",
    APP_WEB_ORIGIN: "http://site.test:8080",
    APP_DOWNLOAD_BASE_URL: " https://files.test/releases// ",
    APP_DOWNLOAD_PAGE: "https://site.test/get ",
    APP_TELEGRAM_BOT: "own_bot",
  });
  expect(variant).toEqual({
    contour: "com",
    channel: "store",
    apiOrigin: "https://api.test",
    webOrigin: "http://site.test:8080",
    downloadBaseUrl: "https://files.test/releases",
    appDownloadPage: "https://site.test/get",
    telegramBotHandle: "@own_bot",
    pushProviders: ["fcm"],
  });
});

test.each([
  [{ APP_CONTOUR: "COM" }, 'APP_CONTOUR="COM" не поддерживается, ожидается одно из: ru, com'],
  [{ APP_CHANNEL: "apk" }, 'APP_CHANNEL="apk" не поддерживается, ожидается одно из: site, store'],
  [{ APP_API_ORIGIN: "api.test" }, 'APP_API_ORIGIN="api.test" не является адресом'],
  [{ APP_API_ORIGIN: "ftp://a.test" }, 'APP_API_ORIGIN="ftp://a.test": нужен http или https'],
  [
    { APP_API_ORIGIN: "https://a.test/v1" },
    'APP_API_ORIGIN="https://a.test/v1": укажите только origin, без пути',
  ],
  [
    { APP_API_ORIGIN: "https://a.test?x" },
    'APP_API_ORIGIN="https://a.test?x": укажите только origin, без пути',
  ],
  [{ APP_API_ORIGIN: "nowhere", APP_WEB_ORIGIN: "-" }, 'APP_WEB_ORIGIN="-" не является адресом'],
  [{ APP_DOWNLOAD_BASE_URL: "ftp://a.test" }, 'APP_DOWNLOAD_BASE_URL="ftp://a.test": нужен http или https'],
])("%p stops the build", (keys, message) => {
  expect(() => resolveVariant(keys)).toThrow(new Error(message));
});

test("only a development build may talk to whatever serves it", () => {
  expect(resolveStoredVariant({ APP_API_ORIGIN: "self" })).toMatchObject({
    apiOrigin: "self",
    webOrigin: "self",
  });
  expect(
    resolveStoredVariant({ APP_API_ORIGIN: "self", APP_WEB_ORIGIN: "https://site.test" }).webOrigin,
  ).toBe("https://site.test");
  expect(() => resolveStoredVariant({ APP_BUILD_KIND: "release", APP_API_ORIGIN: "self" })).toThrow(
    "не является",
  );
});

test("a release that could reach nothing stops the build", () => {
  const plain = { APP_API_ORIGIN: "http://192.168.1.5:4000" };
  expect(resolveStoredVariant(plain).apiOrigin).toBe("http://192.168.1.5:4000");
  expect(() => resolveStoredVariant({ ...plain, APP_BUILD_KIND: "release" })).toThrow(
    'APP_API_ORIGIN="http://192.168.1.5:4000": для релиза нужен https',
  );
  const site = { APP_BUILD_KIND: "release", APP_WEB_ORIGIN: "http://site.test" };
  expect(resolveStoredVariant(site).webOrigin).toBe("http://site.test");
});

test.each([
  ["http://192.168.1.5:8081", PRODUCTION_ORIGINS.com.api, "http://192.168.1.5:4000"],
  ["http://192.168.1.5:8081", "https://staging.test", "https://staging.test"],
  ["192.168.1.5:8081", PRODUCTION_ORIGINS.ru.api, PRODUCTION_ORIGINS.ru.api],
  ["exp://192.168.1.5", PRODUCTION_ORIGINS.ru.api, PRODUCTION_ORIGINS.ru.api],
  [null, PRODUCTION_ORIGINS.ru.api, PRODUCTION_ORIGINS.ru.api],
])("served from %p, %p becomes %p", (machine, origin, expected) => {
  expect(devApiOrigin(machine, origin, PRODUCTION_API_ORIGINS)).toBe(expected);
});

test("the push configuration has to name the application", () => {
  const config = { client: [null, { client_info: { android_client_info: { package_name: "com.a" } } }] };
  expect(firebaseConfigCovers(config, "com.a")).toBe(true);
  expect(firebaseConfigCovers(config, "com.b")).toBe(false);
  expect(firebaseConfigCovers({ client: {} }, "com.a")).toBe(false);
});
