/*
 * Checks which calls the phone is told to drop, first on the pure selection and then on the
 * wrapper that asks the phone.
 */
import { reconcileNativeConnections, selectConnectionsToEnd } from "./native-connections";

/**
 * Reached through arrow functions, because jest lifts the mock above this constant.
 */
const mockPhone = { list: jest.fn(), end: jest.fn() };
jest.mock("@/platform/calls-native", () => ({
  listNativeConnections: () => mockPhone.list(),
  endNativeConnections: (callIds: string[]) => mockPhone.end(callIds),
}));

const connection = (callId: string, state: string, ageMs: number) => ({ callId, state, ageMs });

// With 200 ms spent asking, an age of 200 is ended and 199 is kept; the two known calls stay
// whatever their age.
test("ends what neither the server nor the app knows, unless it began while the server was asked", () => {
  const connections = [
    connection("server's", "active", 900_000),
    connection("own", "ringing", 900_000),
    connection("left over", "active", 200),
    connection("just begun", "ringing", 199),
  ];
  const known = { serverActiveCallId: "server's", localCallId: "own" };
  expect(selectConnectionsToEnd({ connections, ...known, requestElapsedMs: 200 })).toEqual(["left over"]);
});

test("a call that rings for too long ends however long the server took", () => {
  const connections = [connection("stale", "ringing", 60_000), connection("live", "active", 60_000)];
  // Both ages lie below 70 000, so only the ring limit of 60 000 can end the stale one.
  const asked = { serverActiveCallId: null, localCallId: null, requestElapsedMs: 70_000 };
  expect(selectConnectionsToEnd({ connections, ...asked })).toEqual(["stale"]);
});

test("a phone that fails to answer changes nothing", () => {
  const warn = jest.spyOn(console, "warn").mockImplementation();
  mockPhone.list.mockImplementation(() => {
    throw new Error("no phone");
  });
  expect(reconcileNativeConnections(null, null, 0)).toEqual([]);
  expect(mockPhone.end).not.toHaveBeenCalled();
  warn.mockRestore();
});
