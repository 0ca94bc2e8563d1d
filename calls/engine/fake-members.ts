/*
 * Signs fake devices in to one fake portal and leads a pair of them through the first stages of a
 * call. Each stage builds on the one before, lets the fake clock settle and then checks the
 * phases, so a test that starts from a talk fails early if the ringing was wrong. The devices are
 * remembered for the whole module, and the hook after each test shuts them down before it counts
 * timers.
 */
import type { CallPlatform } from "../call-rules";
import { FakePortal } from "./fake-calls-portal";
import { FakeDevice } from "./fake-device";

/**
 * Even with 0 this runs the timers that are due and lets pending promise callbacks go on.
 */
export const settle = (ms = 0) => jest.advanceTimersByTimeAsync(ms);

/** What is left of calls that are over. */
export const NOTHING = { connections: 0, microphones: 0, sounds: [], outside: [], holds: 0, mark: null };

const devices: FakeDevice[] = [];

/** To be called at the top of a test file. Afterwards no timer may be left anywhere. */
export function setUpFakeCalls(): void {
  beforeEach(() => {
    jest.useFakeTimers();
    jest.spyOn(console, "warn").mockImplementation(() => undefined);
  });
  afterEach(() => {
    // `splice(0)` empties the list as it hands the devices over, so the next test starts with
    // none. The count has to come before the real timers return.
    for (const device of devices.splice(0)) device.shutDown();
    expect(jest.getTimerCount()).toBe(0);
    jest.useRealTimers();
    jest.restoreAllMocks();
  });
}

export function signIn(portal: FakePortal, memberId: string, platform?: CallPlatform): FakeDevice {
  const device = new FakeDevice(portal, memberId, platform);
  // Remembered before signing in, so that a sign-in that throws still gets its device shut down.
  devices.push(device);
  device.signIn();
  return device;
}

export type World = { portal: FakePortal; anna: FakeDevice; boris: FakeDevice };

export async function twoMembers(): Promise<World> {
  const portal = new FakePortal();
  const world = { portal, anna: signIn(portal, "anna"), boris: signIn(portal, "boris") };
  await settle();
  return world;
}

export const phases = (...all: FakeDevice[]) => all.map(({ state }) => state.phase);

export const start = (device: FakeDevice, kind: "audio" | "video" = "audio") =>
  device.engine.get().start("room", kind);
export const accept = (device: FakeDevice) => device.engine.get().accept();
export const hangUp = (device: FakeDevice) => device.engine.get().hangUp();

/** Anna calls Boris. */
export async function ringing(kind: "audio" | "video" = "audio"): Promise<World> {
  const world = await twoMembers();
  start(world.anna, kind);
  await settle();
  expect(phases(world.anna, world.boris)).toEqual(["outgoing", "incoming"]);
  return world;
}

export async function talking(kind: "audio" | "video" = "audio"): Promise<World> {
  const world = await ringing(kind);
  accept(world.boris);
  await settle();
  expect(phases(world.anna, world.boris)).toEqual(["active", "active"]);
  return world;
}

/** The member is asked for microphone and camera; the result allows them. */
export function askPermission(device: FakeDevice): () => void {
  // A promise runs its executor at once, so `allow` is already the resolver when it is returned.
  let allow = () => {};
  device.permission = new Promise((resolve) => (allow = resolve));
  return allow;
}
