import {
  connectivityFromState,
  decideStartupView,
  shouldAutoRetryRestore,
  shouldReloadProfile,
  stalledCopy,
} from "./connectivity";

test.each([
  [{ isConnected: true }, "online"],
  [{ isConnected: true, isInternetReachable: false }, "offline"],
  [{ isConnected: false, isInternetReachable: true }, "offline"],
  [{ isInternetReachable: true }, "unknown"],
  [{}, "unknown"],
  [null, "unknown"],
])("a network state of %p means %s", (state, expected) => {
  expect(connectivityFromState(state)).toBe(expected);
});

test.each([
  ["loading", 11_999, "splash"],
  ["loading", 12_000, "stalled"],
  ["guest", 0, "app"],
  ["signed", 60_000, "app"],
] as const)("%s for %p ms shows %s", (status, loadingForMs, view) => {
  expect(decideStartupView({ status, loadingForMs })).toBe(view);
});

test("a return online tries again only what is missing", () => {
  const back = { previous: "offline", current: "online" } as const;
  expect(shouldReloadProfile({ ...back, status: "signed", hasUser: false })).toBe(true);
  expect(shouldReloadProfile({ ...back, status: "signed", hasUser: true })).toBe(false);
  expect(shouldAutoRetryRestore({ ...back, view: "stalled" })).toBe(true);
  expect(shouldAutoRetryRestore({ previous: "online", current: "online", view: "stalled" })).toBe(false);
  expect(stalledCopy("offline").body).not.toBe(stalledCopy("unknown").body);
});
