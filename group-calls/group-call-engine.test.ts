import {
  ask,
  enter,
  expectAllHear,
  family,
  NOTHING,
  settle,
  setUpFakeGroupCalls,
  signIn,
  talking,
  type World,
} from "./engine/fake-group-members";
import { HEARTBEAT_LOST_MESSAGE } from "./heartbeat-rules";

let mockIds = 0;
jest.mock("@/platform/crypto", () => ({ randomUuid: () => `id-${(mockIds += 1)}` }));

setUpFakeGroupCalls();

describe("entering", () => {
  test("opens the call's screen, and a second press changes nothing", async () => {
    const { portal, anna } = await family();
    enter(anna);
    enter(anna);
    await settle();
    enter(anna);
    await settle();
    expect([portal.countOf("anna start"), anna.opened, anna.captured.length]).toEqual([1, ["call-1"], 1]);
  });

  test("by the call's id leads into the same call", async () => {
    const { anna, boris } = await family();
    enter(anna);
    await settle();
    void boris.view.join("call-1");
    await settle();
    expectAllHear(anna, boris);
  });

  test("that the server refuses tells why, and there is nothing to leave", async () => {
    const { portal, anna } = await family();
    portal.fail("anna", "start", "refused");
    enter(anna);
    await settle();
    expect(anna.state).toMatchObject({ phase: "ended", call: null, error: "Не получится" });
    expect(portal.countOf("anna leave")).toBe(0);
    enter(anna);
    await settle();
    expect(anna.state).toMatchObject({ phase: "active", error: null });
  });

  test("without a microphone gives the place back", async () => {
    const { portal, anna } = await family();
    anna.refuses.add("microphone");
    enter(anna);
    await settle();
    expect(anna.state.error).toBe("Нет доступа к микрофону или камере — разрешите его в настройках телефона");
    expect(portal.of("anna")).toBeNull();
    expect(anna.opened).toEqual([]);
    // Nobody sees the call's screen, so the reason goes by itself.
    await settle(5000);
    expect(anna.state.phase).toBe("idle");
  });

  test("a call whose reply got lost happens once", async () => {
    const { portal, anna, boris } = await family();
    enter(anna);
    await settle();
    portal.fail("boris", "start", "unanswered", 2);
    enter(boris);
    await settle(2000);
    expectAllHear(anna, boris);
  });
});

describe("whoever joins is heard although", () => {
  const troubles: [string, (world: World) => unknown][] = [
    [
      "another one is still being asked for the microphone",
      ({ boris }) => setTimeout(ask(boris, "microphone"), 60_000),
    ],
    [
      "the reply to another one's entry is late",
      ({ portal }) => setTimeout(portal.delay("boris", "start", "reply"), 4000),
    ],
    ["the first catch-up fails", ({ portal }) => portal.fail("boris", "signals", "lost", 2)],
    ["signals get lost on their way out", ({ portal }) => portal.fail("vera", "signal", "lost", 3)],
    [
      "the event streams are down",
      ({ anna, boris, vera }) => [anna, boris, vera].forEach((device) => device.breakStream()),
    ],
    ["the server is slow with its lists", ({ portal }) => portal.fail("vera", "iceServers", "lost", 2)],
  ];

  test.each(troubles)("%s", async (_, trouble) => {
    const world = await family();
    const { anna, boris, vera } = world;
    enter(anna);
    await settle(1000);
    trouble(world);
    enter(boris);
    await settle(100);
    enter(vera);
    await settle(70_000);
    expectAllHear(anna, boris, vera);
  });

  test("all press at the same moment", async () => {
    const { anna, boris, vera } = await family();
    [vera, anna, boris].forEach((device) => enter(device));
    await settle(3000);
    expectAllHear(anna, boris, vera);
  });
});

describe("the record that counts", () => {
  test("on entry is the newest that the event stream has brought", async () => {
    const { portal, anna, boris, vera } = await family();
    enter(anna);
    enter(vera);
    await settle();
    const reply = portal.delay("boris", "start", "reply");
    enter(boris);
    await settle();
    void vera.view.leave();
    await settle();
    reply();
    await settle();
    expectAllHear(anna, boris);
    expect(boris.links.map(({ userId }) => userId)).toEqual(["anna"]);
  });

  test("isn't one from before the entry that comes late", async () => {
    const { portal, anna, boris } = await family();
    enter(anna);
    await settle();
    const old = portal.liveIn("family");
    boris.breakStream();
    enter(boris);
    await settle();
    if (old) boris.tell({ type: "group-call.updated", call: old });
    expect(boris.state.phase).toBe("active");
    boris.reopenStream();
    await settle(1000);
    expectAllHear(anna, boris);
  });

  test("changes no connection when it only writes the times in another way", async () => {
    const { portal, anna, boris, vera } = await talking();
    const [call] = portal.calls;
    portal.change(
      "call-1",
      (call?.participants ?? []).map((each) => ({ ...each, joinedAt: each.joinedAt.replace("Z", "+00:00") })),
    );
    await settle();
    expect([anna, boris, vera].map(({ links }) => links.length)).toEqual([2, 2, 2]);
  });

  test("isn't an answer that was overtaken by the event stream", async () => {
    const { portal, anna, boris, vera } = await family();
    enter(anna);
    enter(boris);
    await settle(1000);
    const reply = portal.delay("anna", "heartbeat", "reply");
    anna.reopenStream();
    await settle();
    enter(vera);
    await settle(1000);
    const { length } = anna.links;
    reply();
    await settle(1000);
    expectAllHear(anna, boris, vera);
    expect(anna.links).toHaveLength(length);
  });
});

describe("a member who", () => {
  test("leaves and comes back is heard again", async () => {
    const { anna, boris, vera } = await talking();
    void boris.view.leave();
    await settle();
    expectAllHear(anna, vera);
    expect(Object.keys(anna.view.remoteStreams)).toEqual(["vera"]);
    enter(boris);
    await settle(1000);
    expectAllHear(anna, boris, vera);
  });

  test("came back while another one's event stream was down is heard there, too", async () => {
    const { portal, anna, boris, vera } = await talking();
    vera.breakStream();
    void boris.view.leave();
    await settle(500);
    enter(boris);
    await settle(500);
    // The new offer has to wait until it is known that the former connection is dead.
    setTimeout(portal.delay("vera", "heartbeat", "reply"), 500);
    vera.reopenStream();
    await settle(1000);
    expectAllHear(anna, boris, vera);
  });

  test("came back is heard soon by one whose event stream has broken unnoticed", async () => {
    const { anna, boris, vera } = await talking();
    vera.breakStream();
    void boris.view.leave();
    await settle(500);
    enter(boris);
    await settle(5000);
    expectAllHear(anna, boris, vera);
  });

  test("has left gets nothing more from the others", async () => {
    const { portal, anna, boris } = await family();
    enter(anna);
    await settle();
    portal.fail("anna", "signal", "lost", 99);
    enter(boris);
    await settle(1000);
    void boris.view.leave();
    await settle();
    const count = portal.countOf("anna signal");
    await settle(20_000);
    expect(portal.countOf("anna signal")).toBe(count);
  });

  test("has opened the page anew leaves no ghost", async () => {
    const { portal, anna, boris, vera } = await talking();
    boris.restart();
    await settle(3000);
    expectAllHear(anna, boris, vera);
    expect(portal.countOf("boris leave")).toBe(1);
  });

  test("has lost the connection to one other gets it back", async () => {
    const { anna, boris, vera } = await talking();
    anna.linkTo("boris").lose();
    expect(anna.state.peerStates.boris).toBe("reconnecting");
    await settle(3000);
    expectAllHear(anna, boris, vera);
  });

  test("holds the call on another phone isn't joined by this one, unless it is told to", async () => {
    const { portal, anna, boris, vera } = await talking();
    const tablet = signIn(portal, "boris");
    await settle(1000);
    expect([tablet.state.phase, tablet.alive]).toEqual(["idle", NOTHING]);
    enter(tablet);
    await settle(1000);
    expect([boris.state.phase, boris.alive]).toEqual(["ended", NOTHING]);
    expectAllHear(anna, tablet, vera);
  });

  test("has taken the call up on another phone is out of it here, even if that wasn't heard of", async () => {
    const { portal, anna, boris, vera } = await talking();
    boris.breakStream();
    const tablet = signIn(portal, "boris");
    enter(tablet);
    await settle(1000);
    boris.reopenStream();
    await settle(1000);
    expect(boris.alive).toEqual(NOTHING);
    expectAllHear(anna, tablet, vera);
  });

  test("isn't put out of it by late news from before the entry", async () => {
    const { anna, boris, vera } = await talking();
    boris.breakStream();
    boris.restart();
    await settle(100);
    const now = boris.state.call;
    if (!now) throw new Error("no call");
    const before = { ...now, participants: now.participants.filter(({ user }) => user.id !== "boris") };
    boris.tick();
    await settle(100);
    boris.tell({ type: "group-call.updated", call: before });
    boris.tell({ type: "group-call.updated", call: now });
    await settle(3000);
    expect(boris.state.phase).toBe("active");
    expectAllHear(anna, boris, vera);
  });

  test("turns the camera on is seen by one whose event stream has broken unnoticed", async () => {
    const { anna, boris } = await talking();
    expect(anna.view.remoteVideoOff.boris).toBe(true);
    anna.breakStream();
    // The server tells of the camera before there is a picture.
    const allow = ask(boris, "camera");
    void boris.view.toggleCamera();
    await settle(20_000);
    allow();
    await settle(20_000);
    expect(anna.view.remoteVideoOff.boris).toBe(false);
  });

  test("had the microphone off comes back with it off, though the server never heard of that", async () => {
    const { portal, anna, boris, vera } = await talking();
    portal.fail("boris", "setMuted", "lost", 3);
    boris.view.toggleMute();
    await settle(2000);
    boris.restart();
    await settle(3000);
    expectAllHear(anna, boris, vera);
    expect(boris.state.muted).toBe(true);
    expect(boris.captured.at(-1)?.track.enabled).toBe(false);
    expect(anna.state.call?.participants.find(({ user }) => user.id === "boris")?.muted).toBe(true);
    // Or it was another phone on which he had turned it off.
    if (boris.mark) boris.mark = { ...boris.mark, muted: false };
    boris.restart();
    await settle(3000);
    expect(boris.state.muted).toBe(true);
  });

  test("comes back too late to a call that is over finds nothing, and isn't told of it", async () => {
    const { anna } = await family();
    anna.mark = { callId: "call-0", lastSeq: 0 };
    anna.restart();
    await settle();
    expect([anna.state, anna.mark]).toMatchObject([{ phase: "idle", error: null }, null]);
  });

  test("has no connection at the start comes back with the event stream", async () => {
    const { portal, anna, boris, vera } = await talking();
    portal.fail("boris", "active", "lost", 4);
    boris.restart();
    await settle(5000);
    expect(boris.state.phase).toBe("idle");
    boris.reopenStream();
    await settle(1000);
    expectAllHear(anna, boris, vera);
  });
});

describe("heartbeats", () => {
  test("from timer, phone and return to the app keep one gap", async () => {
    const { portal, anna } = await family();
    enter(anna);
    await settle();
    const count = () => portal.countOf("anna heartbeat");
    for (let second = 0; second < 60; second += 5) {
      anna.tick();
      await settle(5000);
    }
    expect(count()).toBe(7);
    anna.become("background");
    await settle(1000);
    anna.become("active");
    await settle();
    expect(count()).toBe(8);
  });

  test("end the call when three in a row are lost, and not before", async () => {
    const { portal, anna } = await family();
    enter(anna);
    await settle();
    portal.fail("anna", "heartbeat", "lost", 2);
    await settle(40_000);
    // The event stream is back, and asks as well.
    anna.reopenStream();
    await settle();
    portal.fail("anna", "heartbeat", "lost", 3);
    await settle(21_000);
    // This one fails, too, but it doesn't count.
    anna.reopenStream();
    await settle(1000);
    expect(anna.state).toMatchObject({ phase: "active", error: null });
    portal.fail("anna", "heartbeat", "lost");
    await settle(14_000);
    expect(anna.state).toMatchObject({ phase: "ended", error: HEARTBEAT_LOST_MESSAGE });
  });

  test("go on when the phone's clock is put back", async () => {
    const { anna, boris, vera } = await talking();
    await settle(20_000);
    jest.setSystemTime(Date.now() - 3_600_000);
    await settle(60_000);
    expectAllHear(anna, boris, vera);
  });

  test("keep the place while the member is asked for the microphone", async () => {
    const { portal, anna } = await family();
    const allow = ask(anna, "microphone");
    enter(anna);
    await settle(120_000);
    expect(portal.of("anna")).not.toBeNull();
    allow();
    await settle();
    expect(anna.state.phase).toBe("active");
  });

  test("that come to nothing because the member leaves are no reason for the end", async () => {
    const { portal, anna } = await family();
    enter(anna);
    await settle();
    portal.fail("anna", "heartbeat", "lost", 2);
    await settle(31_000);
    setTimeout(portal.delay("anna", "heartbeat"), 14_000);
    anna.reopenStream();
    anna.become("active");
    await settle();
    void anna.view.leave();
    await settle();
    expect(anna.state).toMatchObject({ phase: "ended", error: null });
    // Two of its own may be lost in the next call, too.
    portal.fail("anna", "heartbeat", "lost", 2);
    enter(anna, "garden");
    await settle(31_000);
    expect(anna.state).toMatchObject({ phase: "active", call: { conversationId: "garden" } });
  });
});

test("the others see a microphone that was turned off, even before the call stood", async () => {
  const { portal, anna, boris } = await family();
  enter(anna);
  const allow = ask(boris, "microphone");
  enter(boris);
  await settle();
  boris.view.toggleMute();
  allow();
  await settle();
  const isMuted = () => portal.of("boris")?.participants.find(({ user }) => user.id === "boris")?.muted;
  const [{ track }] = boris.captured as [(typeof boris.captured)[0]];
  expect([track.enabled, isMuted()]).toEqual([false, true]);
  // The last press counts, however the requests fare.
  portal.fail("boris", "setMuted", "lost");
  boris.view.toggleMute();
  boris.view.toggleMute();
  await settle(5000);
  expect([track.enabled, isMuted()]).toEqual([false, true]);
  portal.fail("boris", "setMuted", "lost", 3);
  boris.view.toggleMute();
  await settle(20_000);
  expect([track.enabled, isMuted()]).toEqual([true, false]);
});

test("who speaks is drawn when it changes, not with every sample", async () => {
  const { anna, boris } = await talking();
  const { draws } = anna;
  anna.linkTo("boris").level = 0.3;
  await settle(400);
  expect([anna.state.speaking, anna.draws]).toEqual([["boris"], draws + 1]);
  await settle(10_000);
  expect(anna.draws).toBe(draws + 1);
  boris.view.toggleMute();
  await settle(400);
  expect(anna.state.speaking).toEqual([]);
});

describe("the calls of conversations", () => {
  test("are known from the event stream and by asking", async () => {
    const { anna, boris, vera } = await family();
    vera.breakStream();
    enter(anna);
    await settle();
    expect(boris.view.callInConversation("family")?.id).toBe("call-1");
    expect(vera.view.callInConversation("family")).toBeNull();
    vera.view.watchConversation("family");
    await settle();
    expect(vera.view.callInConversation("family")?.id).toBe("call-1");
    void anna.view.leave();
    await settle();
    expect(boris.view.callInConversation("family")).toBeNull();
    vera.reopenStream();
    await settle();
    expect(vera.view.callInConversation("family")).toBeNull();
  });

  test("keep what came after a question whose answer is late", async () => {
    const { portal, anna, boris } = await family();
    const reply = portal.delay("boris", "active", "reply");
    boris.view.watchConversation("family");
    await settle();
    enter(anna);
    await settle();
    reply();
    await settle();
    expect(boris.view.callInConversation("family")?.id).toBe("call-1");
  });
});
