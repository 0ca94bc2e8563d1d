import {
  accept,
  askPermission,
  hangUp,
  NOTHING,
  phases,
  ringing,
  settle,
  start,
  talking,
  twoMembers,
  setUpFakeCalls,
  type World,
} from "./fake-members";

let mockIds = 0;
jest.mock("@/platform/crypto", () => ({ randomUuid: () => `id-${(mockIds += 1)}` }));

setUpFakeCalls();

test("a call has everything it needs, once, and tells the phone of each step", async () => {
  const { anna, boris } = await talking();
  const alive = {
    connections: 1,
    microphones: 1,
    sounds: ["in-call audio", "companion"],
    outside: [["call-1", "active"]],
    holds: 1,
  };
  const mark = { callId: "call-1", muted: false, cameraOff: false };
  expect(anna.alive).toEqual({ ...alive, mark: { ...mark, lastSeq: 3 } });
  expect(boris.alive).toEqual({ ...alive, mark: { ...mark, lastSeq: 1 } });
  expect(anna.told).toEqual([
    "dialing starting",
    "hush",
    "ringtone outgoing",
    "dialing call-1",
    "ended starting",
    "in-call audio",
    "active call-1",
    "companion",
    "active call-1",
  ]);
  expect([anna.opened, boris.opened]).toEqual([["call-1"], ["call-1"]]);
});

describe("nothing stays alive after a call", () => {
  const waysToEnd: [string, () => Promise<World>][] = [
    [
      "the caller hangs up",
      async () => {
        const world = await talking();
        hangUp(world.anna);
        return world;
      },
    ],
    [
      "the callee hangs up outside the app",
      async () => {
        const world = await talking();
        world.boris.native?.onEnd("call-1");
        return world;
      },
    ],
    [
      "the caller gives up",
      async () => {
        const world = await ringing();
        hangUp(world.anna);
        return world;
      },
    ],
    [
      "the callee declines",
      async () => {
        const world = await ringing();
        world.boris.engine.get().decline();
        return world;
      },
    ],
    [
      "nobody answers",
      async () => {
        const world = await ringing();
        world.portal.settle("missed");
        return world;
      },
    ],
    [
      "the connection breaks for good",
      async () => {
        const world = await talking();
        world.anna.connection.handlers.onDisconnected();
        world.anna.connection.handlers.onFailed();
        return world;
      },
    ],
    [
      "the phones never find each other",
      async () => {
        const world = await ringing();
        world.anna.isDeaf = true;
        accept(world.boris);
        await settle(60_000);
        return world;
      },
    ],
    [
      "the callee forbids the microphone",
      async () => {
        const world = await ringing();
        world.boris.refusesMedia = true;
        accept(world.boris);
        return world;
      },
    ],
    [
      "the caller forbids the microphone",
      async () => {
        const world = await twoMembers();
        world.anna.refusesMedia = true;
        start(world.anna);
        return world;
      },
    ],
    [
      "the server refuses the call",
      async () => {
        const world = await twoMembers();
        world.portal.fail("anna", "start", "refused");
        start(world.anna);
        return world;
      },
    ],
    [
      "the server refuses the answer",
      async () => {
        const world = await ringing();
        world.portal.fail("boris", "accept", "refused");
        accept(world.boris);
        return world;
      },
    ],
    [
      "both lose the event stream, and one hangs up",
      async () => {
        const world = await talking();
        world.anna.breakStream();
        world.boris.breakStream();
        hangUp(world.anna);
        await settle();
        world.boris.reopenStream();
        return world;
      },
    ],
    [
      "the sign-in expires",
      async () => {
        const world = await talking();
        world.anna.loseSignIn();
        hangUp(world.boris);
        return world;
      },
    ],
    [
      "a ringing phone loses every connection",
      async () => {
        const world = await ringing();
        for (const device of [world.anna, world.boris]) {
          device.breakStream();
          for (const operation of ["active", "end", "decline"] as const) {
            world.portal.fail(device.memberId, operation, "lost", 1000);
          }
        }
        await settle(120_000);
        return world;
      },
    ],
  ];

  test.each(waysToEnd)("%s", async (_, end) => {
    const { anna, boris } = await end();
    await settle();
    expect([anna.alive, boris.alive]).toEqual([NOTHING, NOTHING]);
    await settle(10_000);
    expect(phases(anna, boris)).toEqual(["idle", "idle"]);
    expect(jest.getTimerCount()).toBe(0);
  });
});

describe("signing out leaves the call, and the server knows", () => {
  const moments: [string, () => Promise<World>, string][] = [
    [
      "while a call is being placed",
      async () => {
        const world = await twoMembers();
        const answer = world.portal.delay("anna", "start");
        start(world.anna);
        await settle();
        setTimeout(answer, 500);
        return world;
      },
      "anna end",
    ],
    ["while the other phone rings", ringing, "anna end"],
    ["while they talk", talking, "anna end"],
  ];

  test.each(moments)("%s", async (_, reach, request) => {
    const { portal, anna, boris } = await reach();
    let isDone = false;
    void anna.engine.beforeSignOut().then(() => (isDone = true));
    await settle(1000);
    expect(isDone).toBe(true);
    expect(portal.requests).toContain(request);
    anna.loseSignIn();
    await settle();
    expect([anna.alive, boris.alive]).toEqual([NOTHING, NOTHING]);
    await settle(5000);
    expect(phases(anna, boris)).toEqual(["idle", "idle"]);
  });

  test.each([
    ["ringing", () => undefined],
    ["being answered", accept],
  ])("while the own phone is %s", async (_, prepare) => {
    const { portal, anna, boris } = await ringing();
    askPermission(boris);
    prepare(boris);
    await boris.engine.beforeSignOut();
    expect(portal.call?.status).toBe("declined");
    boris.loseSignIn();
    await settle();
    expect([anna.alive, boris.alive]).toEqual([NOTHING, NOTHING]);
  });
});
