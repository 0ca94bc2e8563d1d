/*
 * Checks how raw facts about the build and the phone become the lines and the text of a device
 * report. The first tests pass facts straight to deviceReportLines, so each expected line follows
 * from the facts beside it. The last one goes through readDeviceFacts, with the device and build
 * modules replaced by mocks that read one shared object, mockDevice. That test changes the object
 * between reads.
 */
import { deviceReportLines, deviceReportText, readDeviceFacts, type DeviceFacts } from "./device-report";

/**
 * Jest lifts the mock calls above the imports and lets their factories use outer variables whose
 * names begin with "mock". Both factories read this object when called, so a test can change it
 * after the import.
 */
const mockDevice: { constants: object; variant: unknown } = { constants: {}, variant: { channel: "store" } };
jest.mock("@/platform/device", () => ({ deviceConstants: () => mockDevice.constants }));
jest.mock("@/platform/build-config", () => ({
  buildConfig: () => ({ version: "1.4.0", androidVersionCode: 10400, variant: mockDevice.variant }),
}));

const PIXEL: DeviceFacts = {
  appVersion: "1.4.0",
  versionCode: 57,
  channel: "site",
  platform: "android",
  osVersion: "14",
  brand: "google",
  model: "Pixel 7",
};

test("the whole report", () => {
  const report = deviceReportText(deviceReportLines(PIXEL, "chat"));
  expect(report).toBe(
    [
      "— Сведения из приложения —",
      "Приложение: Talinkora 1.4.0 (сборка 57, с сайта)",
      "Устройство: Google Pixel 7, Android 14",
      "Экран: Переписка",
    ].join("\n"),
  );
  // Four lines of 26, 48, 38 and 16 signs with three line breaks make 131. The draft tests use a
  // report of the same length.
  expect(report).toHaveLength(131);
  expect(deviceReportText([])).toBe("");
});

// Each case overrides some of PIXEL's facts. A version code of 1 isn't worth showing, a blank
// version drops the whole app line, and a brand that already opens the model's name isn't
// repeated. With neither name nor system, no line is left.
test.each<[Partial<DeviceFacts>, string[]]>([
  [
    { versionCode: 1, channel: null },
    ["Приложение: Talinkora 1.4.0", "Устройство: Google Pixel 7, Android 14"],
  ],
  [{ appVersion: " \n" }, ["Устройство: Google Pixel 7, Android 14"]],
  [{ appVersion: null, brand: "xiaomi", model: "Xiaomi  13T" }, ["Устройство: Xiaomi 13T, Android 14"]],
  [{ appVersion: null, brand: "nokia", model: null }, ["Устройство: Nokia, Android 14"]],
  [{ appVersion: null, brand: null, osVersion: "" }, ["Устройство: Pixel 7, Android"]],
  [
    { appVersion: null, brand: null, model: null, platform: "web", osVersion: "" },
    ["Устройство: веб-версия"],
  ],
  [{ appVersion: null, brand: null, model: null, platform: " " }, []],
])("with %p it says %p", (facts, lines) => {
  expect(deviceReportLines({ ...PIXEL, ...facts }, null)).toEqual(lines);
});

// Blank strings and values that aren't strings are passed over: " " gives way to "34", undefined
// to "Google", and a model of "" ends up null.
test("of each fact the first source that says anything counts", () => {
  mockDevice.constants = {
    platform: "android",
    osVersions: [" ", "34"],
    brands: [undefined, "Google"],
    model: "",
  };
  const facts = { appVersion: "1.4.0", versionCode: 10400, osVersion: "34", brand: "Google", model: null };
  expect(readDeviceFacts()).toMatchObject({ ...facts, channel: "store" });
  // Without a variant the channel alone becomes null; the other facts must come through as before.
  mockDevice.variant = undefined;
  expect(readDeviceFacts()).toMatchObject({ ...facts, channel: null });
});
