import {
  askWithoutPip,
  setPipEligible,
  subscribeToNativeCallEvents,
  subscribeToNetworkTransportChanges,
} from "./calls-native";

const mockListeners = new Map<string, (event: object) => void>();
const mockPip: boolean[] = [];
jest.mock("expo", () => ({
  requireOptionalNativeModule: () => ({
    setPipEligible: (eligible: boolean) => void mockPip.push(eligible),
    addListener(name: string, listener: (event: object) => void) {
      mockListeners.set(name, listener);
      return { remove: () => mockListeners.delete(name) };
    },
  }),
}));

test("tells late listeners which network the phone is on", async () => {
  const early: string[] = [];
  const late: string[] = [];
  const stopEarly = subscribeToNetworkTransportChanges((transport) => early.push(transport));
  mockListeners.get("networkTransportChanged")?.({ transport: "wifi" });
  const stopLate = subscribeToNetworkTransportChanges((transport) => late.push(transport));
  await null;
  mockListeners.get("networkTransportChanged")?.({ transport: "satellite" });
  expect([early, late]).toEqual([
    ["wifi", "other"],
    ["wifi", "other"],
  ]);
  stopEarly();
  expect(mockListeners.size).toBe(1);
  stopLate();
  expect(mockListeners.size).toBe(0);
});

test("all three call listeners go together", () => {
  const heard: string[] = [];
  const hear = (name: string) => (callId: string) => void heard.push(`${name} ${callId}`);
  const stop = subscribeToNativeCallEvents({
    onAnswer: hear("answer"),
    onDecline: hear("decline"),
    onEnd: hear("end"),
  });
  for (const [name, tell] of mockListeners) tell({ callId: name });
  expect(heard).toEqual(["answer answer", "end end", "decline decline"]);
  stop();
  expect(mockListeners.size).toBe(0);
});

test("no question of the system shrinks the call, whatever the member answers", async () => {
  setPipEligible(true);
  const refused = askWithoutPip(async () => {
    expect(mockPip.at(-1)).toBe(false);
    throw new Error("NotAllowedError");
  });
  await expect(refused).rejects.toThrow();
  expect(mockPip.at(-1)).toBe(true);
  await askWithoutPip(async () => setPipEligible(false));
  expect(mockPip.at(-1)).toBe(false);
});
