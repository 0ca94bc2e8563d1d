import { openInstaller } from "./installer";

const { changeAppPhase } = jest.requireMock<typeof import("./__mocks__/app-state")>("./app-state");
jest.mock("./app-state");

const mockStart = jest.fn<Promise<unknown>, [string, object]>();
const mockOpen = jest.fn<Promise<void>, [string]>();
jest.mock("expo-intent-launcher", () => ({
  startActivityAsync: (action: string, params: object) => mockStart(action, params),
}));
jest.mock("expo", () => ({ requireOptionalNativeModule: () => ({ open: (uri: string) => mockOpen(uri) }) }));

const settle = () => new Promise((resolve) => setTimeout(resolve, 0));

beforeEach(() => jest.resetAllMocks());

test("hands the file over and lets the installer read it", async () => {
  mockStart.mockResolvedValue({ resultCode: 0 });
  await openInstaller("content://update");
  expect(mockStart.mock.calls).toEqual([
    [
      "android.intent.action.INSTALL_PACKAGE",
      { data: "content://update", flags: 1, type: "application/vnd.android.package-archive" },
    ],
  ]);
  expect(mockOpen).not.toHaveBeenCalled();
});

test("a launcher that still waits for another page doesn't keep the installer shut", async () => {
  mockStart.mockRejectedValue(new Error("IntentLauncher activity is already started."));
  mockOpen.mockResolvedValue();
  let isBack = false;
  const opened = openInstaller("content://update").then(() => (isBack = true));
  await settle();
  expect(mockOpen.mock.calls).toEqual([["content://update"]]);
  changeAppPhase("background");
  await settle();
  expect(isBack).toBe(false);
  changeAppPhase("active");
  await opened;
});

test("the member's return counts, though the launcher never answers", async () => {
  mockStart.mockReturnValue(new Promise(() => undefined));
  const opened = openInstaller("content://update");
  changeAppPhase("background");
  changeAppPhase("active");
  await opened;
});

test("a phone without an installer says so", async () => {
  mockStart.mockRejectedValue(new Error("No Activity found"));
  mockOpen.mockRejectedValue(new Error("none here either"));
  await expect(openInstaller("content://update")).rejects.toThrow("none here either");
});
