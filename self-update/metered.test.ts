/*
 * Puts network states through the question: a connection warns unless it is Wi-Fi, even with its
 * type missing, and no connection doesn't warn.
 */
import { shouldWarnBeforeDownloadNow } from "./metered";

const mockRead = jest.fn();
// Jest lifts this call above the const, so the arrow function reads mockRead only when it is
// called.
jest.mock("@/platform/network-state", () => ({ readNetworkState: () => mockRead() }));

test.each([
  [{ isConnected: true, type: "WIFI" }, false],
  [{ isConnected: true, type: "CELLULAR" }, true],
  [{ isConnected: true, type: "ETHERNET" }, true],
  [{ isConnected: true }, true],
  [{ isConnected: false, type: "NONE" }, false],
  [{}, false],
])("%j: warns %p", async (state, warns) => {
  mockRead.mockResolvedValue(state);
  await expect(shouldWarnBeforeDownloadNow()).resolves.toBe(warns);
});
