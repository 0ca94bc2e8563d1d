import type { ChatCallsApi } from "../calls-api";
import type { FakeConnection, FakeDevice } from "./fake-device";
import { accept, hangUp, setUpFakeCalls, settle, start, twoMembers } from "./fake-members";

let mockIds = 0;
jest.mock("@/platform/crypto", () => ({ randomUuid: () => `id-${(mockIds += 1)}` }));

setUpFakeCalls();

const STORMS = 200;
const OPERATIONS: readonly (keyof ChatCallsApi)[] = [
  "start",
  "accept",
  "decline",
  "end",
  "signal",
  "signals",
  "active",
  "iceServers",
];

/** The same numbers for the same storm, from 0 up to 1. */
function dice(storm: number): () => number {
  let state = storm + 1;
  return () => {
    state = (state * 48_271) % 2_147_483_647;
    return state / 2_147_483_647;
  };
}

const doMeet = (one: FakeConnection, other: FakeConnection) =>
  (one.offer !== "" && one.offer === other.answered) || (other.offer !== "" && other.offer === one.answered);

/** What a connection notices by itself when the other side has gone. */
function noticeLoss(device: FakeDevice, other: FakeDevice, lostFor: number): number {
  const own = device.connections.at(-1);
  const others = other.connections.at(-1);
  const isMet = own && others && other.alive.connections > 0 && doMeet(own, others);
  if (device.state.phase !== "active" || !own || isMet) return 0;
  if (lostFor === 5) own.handlers.onDisconnected();
  if (lostFor === 20) own.handlers.onFailed();
  return lostFor + 1;
}

test("whatever two members do on bad lines, in the end both talk or neither has anything left", async () => {
  for (let storm = 0; storm < STORMS; storm += 1) {
    const roll = dice(storm);
    const pick = <T>(list: readonly T[]) => list[Math.floor(roll() * list.length)];
    const { portal, anna, boris } = await twoMembers();
    const story: string[] = [];
    const lostFor = [0, 0] as [number, number];
    const seconds = setInterval(() => {
      lostFor[0] = noticeLoss(anna, boris, lostFor[0]);
      lostFor[1] = noticeLoss(boris, anna, lostFor[1]);
      const { call } = portal;
      if (call && Date.now() - Date.parse(call.createdAt) > 45_000 && call.status === "ringing")
        portal.settle("missed");
    }, 1000);

    for (let step = 0; step < 12; step += 1) {
      const device = roll() < 0.5 ? anna : boris;
      const operation = pick(OPERATIONS) ?? "active";
      const laterMs = roll() * 9000;
      const deeds = {
        press() {
          if (device.state.phase === "idle") start(device);
          else if (device.state.phase === "incoming") accept(device);
          else if (roll() < 0.3) hangUp(device);
        },
        restart: () => device.restart(),
        lose: () => portal.fail(device.memberId, operation, roll() < 0.5 ? "lost" : "unanswered", 2),
        delay: () => void setTimeout(portal.delay(device.memberId, operation), laterMs),
        silence() {
          device.breakStream();
          setTimeout(() => device.reopenStream(), laterMs);
        },
      };
      const deed =
        pick(["press", "press", "press", "restart", "lose", "delay", "silence"] as const) ?? "press";
      story.push(`${device.memberId}, ${device.state.phase}: ${deed} ${operation}`);
      deeds[deed]();
      await settle(roll() < 0.4 ? 20 : roll() * 4000);
    }
    await settle(100_000);
    clearInterval(seconds);

    const isTalk = anna.state.phase === "active" && boris.state.phase === "active";
    const left = [anna, boris].map(({ alive }) => [alive.connections, alive.microphones, alive.holds]);
    const expected = isTalk && doMeet(anna.connection, boris.connection) ? [1, 1, 1] : [0, 0, 0];
    expect([storm, story, left]).toEqual([storm, story, [expected, expected]]);
    anna.shutDown();
    boris.shutDown();
  }
});
