import type { FakeGroupDevice } from "./engine/fake-group-device";
import {
  ask,
  enter,
  expectAllHear,
  family,
  NOTHING,
  settle,
  setUpFakeGroupCalls,
  type World,
} from "./engine/fake-group-members";

let mockIds = 0;
jest.mock("@/platform/crypto", () => ({ randomUuid: () => `id-${(mockIds += 1)}` }));

setUpFakeGroupCalls();

async function signOut(device: FakeGroupDevice): Promise<void> {
  await device.engine.beforeSignOut();
  device.loseSignIn();
}

type Way = [string, (world: World) => unknown];

const LEFT: Way[] = [
  ["the member leaves", ({ boris }) => boris.view.leave()],
  ["the member signs out", ({ boris }) => signOut(boris)],
  ["the member answers a one-to-one call", ({ boris }) => boris.engine.followOtherCall(true)],
  ["the app's window closes", ({ boris }) => boris.shutDown()],
];
const ENDED: Way[] = [
  ["the server ends it", ({ portal }) => portal.end("call-1")],
  ["the server drops the member", ({ portal }) => portal.leave("call-1", "boris")],
  ["three heartbeats are lost", ({ portal }) => portal.fail("boris", "heartbeat", "lost", 3)],
  ["the sign-in is lost", ({ boris }) => boris.loseSignIn()],
];

test.each([...LEFT, ...ENDED])("nothing is left of a call when %s", async (_, end) => {
  const world = await family();
  const { portal, anna, boris, vera } = world;
  enter(anna);
  enter(vera);
  await settle(1000);
  const timers = jest.getTimerCount();

  boris.view.reportScreenMounted(true);
  enter(boris);
  await settle(1000);
  void boris.view.toggleCamera();
  await settle();
  expect(boris.alive.phone).toContain("picture-in-picture");
  void boris.view.toggleScreenShare();
  await settle();
  boris.view.toggleMute();
  boris.linkTo("anna").lose();
  expect(boris.alive).toMatchObject({ links: 2, tracks: ["microphone", "screen"], holds: 1 });

  await end(world);
  await settle(60_000);
  expect(boris.alive).toEqual(NOTHING);
  expect(boris.view).toMatchObject({
    cameraOn: false,
    screenOn: false,
    localVideoStream: null,
    localScreenStream: null,
    remoteStreams: {},
    remoteVideoOff: {},
  });
  expect(portal.of("boris")).toBeNull();
  // All that the others had for this one has gone as well.
  if (portal.liveIn("family")) expectAllHear(anna, vera);
  expect(jest.getTimerCount()).toBeLessThanOrEqual(timers);
});

describe("a call that is still being joined when", () => {
  const moments: [string, (world: World) => () => void][] = [
    ["the request is on its way", ({ portal }) => portal.delay("boris", "start")],
    ["the reply is on its way", ({ portal }) => portal.delay("boris", "start", "reply")],
    ["the member is asked for the microphone", ({ boris }) => ask(boris, "microphone")],
  ];
  const cases = LEFT.flatMap(([way, end]) =>
    moments.map(([moment, hold]) => [way, moment, end, hold] as const),
  );

  test.each(cases)("%s is given up while %s", async (_way, _moment, end, hold) => {
    const world = await family();
    const { portal, anna, boris } = world;
    enter(anna);
    await settle();
    const release = hold(world);
    enter(boris);
    await settle(500);
    const ended = end(world);
    await settle(500);
    release();
    await ended;
    await settle(10_000);
    expect(boris.alive).toEqual(NOTHING);
    expect([boris.opened, portal.of("boris")]).toEqual([[], null]);
  });
});

test("a sign-out waits until the others are told", async () => {
  const { portal, anna, boris } = await family();
  enter(anna);
  enter(boris);
  await settle(1000);
  await boris.engine.beforeSignOut();
  expect(portal.of("boris")).toBeNull();
});

test("a leave that is late doesn't end the stay that follows", async () => {
  const { portal, anna, boris } = await family();
  enter(anna);
  enter(boris);
  await settle(1000);
  const arrives = portal.delay("boris", "leave");
  void boris.view.leave();
  await settle();
  // Only that one is late.
  portal.delay("boris", "leave")();
  enter(boris);
  await settle(2000);
  arrives();
  await settle(2000);
  expectAllHear(anna, boris);
});

test("the last screen of a call that the member has left tells when all are gone", async () => {
  const { anna, boris } = await family();
  enter(anna);
  enter(boris);
  await settle(1000);
  await boris.view.leave();
  expect(boris.state.call?.participants).toHaveLength(2);
  await anna.view.leave();
  expect(boris.state).toMatchObject({ phase: "ended", call: { participants: [] } });
});

test("the next call starts afresh", async () => {
  const { portal, anna, boris } = await family();
  enter(anna);
  enter(boris);
  await settle(1000);
  boris.view.toggleMute();
  portal.end("call-1");
  await settle();
  expect(boris.state).toMatchObject({ phase: "ended", call: { id: "call-1", participants: [] } });
  enter(boris);
  enter(anna);
  await settle(2000);
  expectAllHear(anna, boris);
  expect(boris.state).toMatchObject({ muted: false, call: { id: "call-2" } });
});

test("the end of another call changes nothing", async () => {
  const { portal, anna, boris, vera } = await family();
  enter(vera, "garden");
  await settle();
  const reply = portal.delay("boris", "start", "reply");
  enter(anna);
  enter(boris);
  await settle();
  portal.end("call-1");
  expect(boris.state.phase).toBe("joining");
  reply();
  await settle(1000);
  expectAllHear(anna, boris);
});

describe("with a one-to-one call on this device", () => {
  test("no group call is joined, and the member is told why", async () => {
    const { portal, boris } = await family();
    boris.engine.followOtherCall(true);
    enter(boris);
    await settle();
    expect(boris.state).toMatchObject({
      phase: "ended",
      error: "Устройство сейчас занято другим звонком",
    });
    expect(portal.countOf("boris start")).toBe(0);
    boris.engine.followOtherCall(false);
    enter(boris);
    await settle();
    expect(boris.state.phase).toBe("active");
  });
});
