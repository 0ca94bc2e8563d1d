// Jest reads the sources by itself.
jest.mock("tsx/cjs", () => ({}));

const INSTALL_PACKAGES = "android.permission.REQUEST_INSTALL_PACKAGES";

test.each([
  ["site", true],
  ["store", false],
])("whether an app for the %s may ask to install packages: %p", (channel, mayAsk) => {
  jest.replaceProperty(process, "env", { ...process.env, APP_CHANNEL: channel });
  jest.isolateModules(() => {
    const { default: config }: typeof import("./app.config") = require("./app.config");
    expect(config.android?.permissions?.includes(INSTALL_PACKAGES) ?? false).toBe(mayAsk);
  });
});
