import { Platform } from "react-native";

import { openChannelSettings, readChannelState } from "./notification-settings";

const { changeAppPhase } = jest.requireMock<typeof import("./__mocks__/app-state")>("./app-state");
jest.mock("./app-state");

const mockStart = jest.fn<Promise<unknown>, [action: string, options: { extra: object }]>();
const mockOpenAppSettings = jest.fn<Promise<void>, []>();
const mockReadChannel = jest.fn<Promise<unknown>, []>();
jest.mock("expo-intent-launcher", () => ({
  ActivityAction: { APP_NOTIFICATION_SETTINGS: "app", CHANNEL_NOTIFICATION_SETTINGS: "channel" },
  startActivityAsync: (action: string, options: { extra: object }) => mockStart(action, options),
}));
jest.mock("./browser", () => ({ openAppSettings: () => mockOpenAppSettings() }));
jest.mock("expo-constants", () => ({
  __esModule: true,
  default: { expoConfig: { android: { package: "com.test" } } },
}));
jest.mock("expo-notifications", () => ({
  AndroidImportance: { UNKNOWN: 0, NONE: 2 },
  getNotificationChannelAsync: () => mockReadChannel(),
}));

const androidVersion = jest.spyOn(Platform, "Version", "get");

beforeEach(() => {
  jest.resetAllMocks();
  androidVersion.mockReturnValue(34);
});

test.each([
  [{ importance: 2 }, "off"],
  [{ importance: 3 }, "on"],
  [{ importance: 0 }, "unknown"],
  [null, "unknown"],
])("the channel %j is %s", async (channel, state) => {
  mockReadChannel.mockResolvedValue(channel);
  await expect(readChannelState("messages")).resolves.toBe(state);
});

test("a channel that can't be read is unknown", async () => {
  mockReadChannel.mockRejectedValue(new Error("no service"));
  await expect(readChannelState("messages")).resolves.toBe("unknown");
});

test("a phone without a settings page gets the next wider one", async () => {
  mockStart.mockRejectedValue(new Error("No Activity found"));
  mockOpenAppSettings.mockRejectedValue(new Error("none either"));
  await openChannelSettings("calls");
  expect(mockStart.mock.calls).toEqual([
    [
      "channel",
      {
        extra: {
          "android.provider.extra.APP_PACKAGE": "com.test",
          "android.provider.extra.CHANNEL_ID": "calls",
        },
      },
    ],
    ["app", { extra: { "android.provider.extra.APP_PACKAGE": "com.test" } }],
  ]);
  expect(mockOpenAppSettings).toHaveBeenCalledTimes(1);
});

test("the page counts as opened once the app is left, though the launcher never answers", async () => {
  mockStart.mockReturnValue(new Promise(() => undefined));
  const opened = openChannelSettings("calls");
  changeAppPhase("background");
  await opened;
  expect(mockStart).toHaveBeenCalledTimes(1);
});

test("a phone from before the categories opens the app's own page at once", async () => {
  androidVersion.mockReturnValue(25);
  await openChannelSettings("calls");
  expect(mockStart).not.toHaveBeenCalled();
  expect(mockOpenAppSettings).toHaveBeenCalledTimes(1);
});
