import { FakeGroupDevice } from "./fake-group-device";
import { FakeGroupPortal } from "./fake-group-portal";

export const settle = (ms = 0) => jest.advanceTimersByTimeAsync(ms);

/** What is left of calls that are over. */
export const NOTHING = { links: 0, tracks: [], phone: [], holds: 0, mark: null };

const devices: FakeGroupDevice[] = [];
const portals: FakeGroupPortal[] = [];

/** To be called at the top of a test file. Afterwards nothing may be left anywhere. */
export function setUpFakeGroupCalls(): void {
  beforeEach(() => {
    jest.useFakeTimers();
    jest.spyOn(console, "warn").mockImplementation(() => undefined);
  });
  afterEach(async () => {
    for (const device of devices) device.shutDown();
    await settle(60_000);
    for (const device of devices.splice(0)) expect(device.alive).toEqual(NOTHING);
    for (const portal of portals.splice(0)) portal.stop();
    expect(jest.getTimerCount()).toBe(0);
    jest.useRealTimers();
    jest.restoreAllMocks();
  });
}

function openPortal(): FakeGroupPortal {
  const portal = new FakeGroupPortal();
  portals.push(portal);
  return portal;
}

export function signIn(portal: FakeGroupPortal, memberId: string): FakeGroupDevice {
  const device = new FakeGroupDevice(portal, memberId);
  devices.push(device);
  device.signIn();
  return device;
}

export const enter = (device: FakeGroupDevice, conversationId = "family") =>
  void device.view.startOrJoin(conversationId);

export type World = {
  portal: FakeGroupPortal;
  anna: FakeGroupDevice;
  boris: FakeGroupDevice;
  vera: FakeGroupDevice;
};

/** Three members of a conversation, none of them in a call yet. */
export async function family(): Promise<World> {
  const portal = openPortal();
  const [anna, boris, vera] = ["anna", "boris", "vera"].map((id) => signIn(portal, id)) as [
    FakeGroupDevice,
    FakeGroupDevice,
    FakeGroupDevice,
  ];
  await settle();
  return { portal, anna, boris, vera };
}

/** All three are in one call, in the order of their names. */
export async function talking(): Promise<World> {
  const world = await family();
  for (const device of [world.anna, world.boris, world.vera]) {
    enter(device);
    await settle(1000);
  }
  expectAllHear(world.anna, world.boris, world.vera);
  return world;
}

/** Each hears each of the others, by one connection, and the server knows of nobody else. */
export function expectAllHear(...together: FakeGroupDevice[]): void {
  const ids = together.map(({ memberId }) => memberId);
  for (const device of together) {
    const others = ids.filter((id) => id !== device.memberId).sort();
    expect([device.memberId, device.state.phase, device.company.sort()]).toEqual([
      device.memberId,
      "active",
      others,
    ]);
    expect(device.state.peerStates).toEqual(Object.fromEntries(others.map((id) => [id, "connected"])));
    expect(device.state.call?.participants.map(({ user }) => user.id).sort()).toEqual([...ids].sort());
  }
}

/** The member is asked for something; the result allows it. */
export function ask(device: FakeGroupDevice, source: "microphone" | "camera" | "screen"): () => void {
  let allow = () => {};
  device.permission[source] = new Promise((resolve) => (allow = resolve));
  return allow;
}
