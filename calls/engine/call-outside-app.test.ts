import {
  accept,
  hangUp,
  NOTHING,
  phases,
  ringing,
  settle,
  signIn,
  start,
  talking,
  twoMembers,
  setUpFakeCalls,
} from "./fake-members";

let mockIds = 0;
jest.mock("@/platform/crypto", () => ({ randomUuid: () => `id-${(mockIds += 1)}` }));

setUpFakeCalls();

/** Boris's phone has been put away and has shown the call by itself, as a push made it do. */
async function ringingByPush() {
  const world = await twoMembers();
  const { anna, boris } = world;
  boris.become("background");
  boris.breakStream();
  start(anna);
  await settle();
  boris.outside.set("call-1", "ringing");
  expect(boris.state.phase).toBe("idle");
  return world;
}

describe("a call that the app doesn't know yet", () => {
  test("is fetched and answered when the member accepts it outside the app", async () => {
    const { portal, anna, boris } = await ringingByPush();
    portal.fail("boris", "active", "lost", 2);
    boris.native?.onAnswer("call-1");
    await settle(10_000);
    expect(phases(anna, boris)).toEqual(["active", "active"]);
    expect(portal.countOf("boris accept")).toBe(1);
    expect(boris.told).not.toContain("ringtone incoming");
  });

  test("is declined on the server when the member declines it outside the app", async () => {
    const { portal, anna, boris } = await ringingByPush();
    portal.fail("boris", "decline", "lost");
    boris.native?.onDecline("call-1");
    await settle(1000);
    expect(portal.call?.status).toBe("declined");
    boris.outside.clear();
    boris.reopenStream();
    await settle(5000);
    expect(phases(anna, boris)).toEqual(["idle", "idle"]);
  });

  test("is over when the member accepts it too late", async () => {
    const { anna, boris } = await ringingByPush();
    hangUp(anna);
    boris.native?.onAnswer("call-1");
    await settle(5000);
    expect(boris.alive).toEqual(NOTHING);
    start(anna);
    await settle();
    boris.reopenStream();
    await settle();
    expect(boris.state.phase).toBe("incoming");
  });
});

describe("an app that a call brings up", () => {
  const launchCall = { callId: "call-1", callerName: "Анна", kind: "audio", avatarUrl: null };

  test("answers the call that was accepted before", async () => {
    const { anna, boris } = await ringingByPush();
    boris.launchCall = { ...launchCall, action: "answer" };
    boris.become("active");
    boris.restart();
    await settle();
    expect(phases(anna, boris)).toEqual(["active", "active"]);
  });

  test("shows who calls before the server has told", async () => {
    const { portal, boris } = await ringingByPush();
    const reply = portal.delay("boris", "active");
    boris.launchCall = { ...launchCall, action: "open" };
    boris.become("active");
    boris.restart();
    expect(boris.state).toMatchObject({ phase: "incoming", call: { caller: { name: "Анна" } } });
    reply();
    await settle();
    expect(boris.state).toMatchObject({ callIsPreview: false, call: { caller: { id: "anna" } } });
  });
});

describe("a phone that is put away while it still places the call", () => {
  async function placing() {
    const world = await twoMembers();
    const reply = world.portal.delay("anna", "start");
    start(world.anna);
    await settle();
    expect(world.anna.alive.outside).toEqual([["starting", "dialing"]]);
    return { ...world, reply };
  }

  test("goes on with it", async () => {
    const { anna, boris, reply } = await placing();
    anna.reopenStream();
    await settle();
    expect(anna.alive.outside).toEqual([["starting", "dialing"]]);
    reply();
    await settle();
    expect(anna.alive.outside).toEqual([["call-1", "dialing"]]);
    expect(boris.state.phase).toBe("incoming");
  });

  test("gives it up when the member hangs up out there", async () => {
    const { portal, anna, boris, reply } = await placing();
    anna.native?.onEnd("starting");
    reply();
    await settle(5000);
    expect([anna.alive, phases(anna, boris)]).toEqual([NOTHING, ["idle", "idle"]]);
    expect(portal.call?.status).toBe("cancelled");
  });
});

describe("one ringtone at a time", () => {
  test("outside the app while it is away, and there until the call is taken", async () => {
    const { boris } = await ringing();
    expect(boris.alive).toMatchObject({ sounds: ["ringtone incoming"], outside: [] });
    boris.become("background");
    expect(boris.alive).toMatchObject({ sounds: [], outside: [["call-1", "ringing"]] });
    boris.become("active");
    expect(boris.alive.sounds).toEqual([]);
    accept(boris);
    await settle();
    expect(boris.alive.outside).toEqual([["call-1", "active"]]);
  });

  test("none once the member has pressed the green button", async () => {
    const { boris } = await ringing();
    boris.permission = new Promise(() => {});
    accept(boris);
    // The question for the microphone sends the app to the background.
    boris.become("background");
    expect(boris.alive).toMatchObject({ sounds: [], outside: [["call-1", "active"]] });
  });

  test("a browser rings on in a window that is out of sight", async () => {
    const { portal, anna } = await twoMembers();
    const browser = signIn(portal, "boris", "web");
    browser.become("background");
    start(anna);
    await settle();
    expect(browser.alive).toMatchObject({ sounds: ["ringtone incoming"], outside: [] });
  });
});

describe("the picture", () => {
  test("a camera switched off while it rings is told of", async () => {
    const { anna, boris } = await ringing("video");
    anna.engine.get().toggleCamera();
    accept(boris);
    await settle();
    expect(anna.connection.isCameraOff).toBe(true);
    expect(boris.engine.get()).toMatchObject({ remoteVideoOn: false, sendingVideo: true });
    expect(anna.engine.get().remoteVideoOn).toBe(true);
  });

  test("goes while the app is away, and comes back with it", async () => {
    const { anna, boris } = await talking("video");
    anna.become("background");
    await settle();
    expect([anna.connection.isCameraOff, boris.engine.get().remoteVideoOn]).toEqual([true, false]);
    anna.become("active");
    await settle();
    expect([anna.connection.isCameraOff, boris.engine.get().remoteVideoOn]).toEqual([false, true]);
  });

  test("is announced anew to a side that was out of reach", async () => {
    const { anna, boris } = await talking("video");
    anna.engine.get().toggleCamera();
    await anna.connection.restartIce();
    await settle();
    boris.restart();
    await settle();
    anna.connection.handlers.onDisconnected();
    await anna.connection.restartIce();
    await settle();
    expect(boris.engine.get().remoteVideoOn).toBe(false);
  });
});

test("a change of network leads the caller to a new way, at most once in 5 seconds", async () => {
  const { anna, boris } = await talking();
  const change = (transport: "wifi" | "cellular" | "none") => {
    for (const device of [anna, boris]) device.reportTransport(transport);
  };
  change("wifi");
  expect(anna.connection.restarts).toBe(0);
  change("cellular");
  change("wifi");
  expect(anna.connection.restarts).toBe(1);
  await settle(5000);
  change("none");
  expect(anna.connection.restarts).toBe(1);
  change("cellular");
  expect([anna.connection.restarts, boris.connection.restarts]).toEqual([2, 0]);
});

test("a phone that is in another call places none", async () => {
  const { portal, anna } = await twoMembers();
  anna.isBusy = true;
  start(anna);
  expect(anna.state).toMatchObject({ phase: "idle", error: "Устройство сейчас занято другим звонком" });
  await settle(5000);
  expect([anna.state.error, portal.countOf("anna start")]).toEqual([null, 0]);
});
