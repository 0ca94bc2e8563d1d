/*
 * Plays calls between two members against a fake portal and checks where they end up when
 * requests, replies or events are lost, doubled, late or overtaken. A test brings up its members
 * with twoMembers, ringing or talking, sets its trouble on the portal or on a member's event
 * stream, and then presses through start, accept and hangUp. Between the steps settle lets the
 * pending work run, and phases compares the outcome. Trouble has to be set before the press, or
 * the request it is meant for may already be gone. Counts of requests and connections show repeats
 * that the phases alone would hide.
 */
import {
  accept,
  askPermission,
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
  type World,
} from "./fake-members";

/**
 * Jest lifts the mock above the imports and lets its factory use an outer variable only if the
 * name starts with "mock". The counter is read when an id is asked for, so the ids run id-1, id-2
 * and so on, without starting over between tests.
 */
let mockIds = 0;
jest.mock("@/platform/crypto", () => ({ randomUuid: () => `id-${(mockIds += 1)}` }));

setUpFakeCalls();

describe("a call connects although", () => {
  // Each trouble gets a world in which the call is already ringing, and runs just before the
  // answer is pressed.
  const troubles: [string, (world: World) => unknown][] = [
    ["the caller's event stream is down at the answer", ({ anna }) => anna.breakStream()],
    ["the callee's event stream is down from the answer on", ({ boris }) => boris.breakStream()],
    [
      "signals come only when asked for",
      ({ anna, boris }) => {
        anna.breakStream();
        boris.breakStream();
      },
    ],
    [
      "everything on the event stream comes twice",
      ({ anna, boris }) => {
        anna.echoes = true;
        boris.echoes = true;
      },
    ],
    [
      "signals are late",
      ({ portal }) => {
        // The delay begins at once, since portal.delay runs right here and returns the function
        // that lets the signals go. The timer calls that function after 9000 ms, which leaves ten
        // of the 19 seconds that the test waits.
        setTimeout(portal.delay("anna", "signal"), 9000);
      },
    ],
    [
      "signals get lost on their way out",
      ({ portal }) => {
        // "lost" means that the server never acts on the request, "unanswered" that it acts but
        // the sender hears nothing back. So Anna has to send again what never arrived, while a
        // repeat from Boris may reach a server that has it already.
        portal.fail("anna", "signal", "lost", 3);
        portal.fail("boris", "signal", "unanswered", 2);
      },
    ],
    ["the answer's reply is lost", ({ portal }) => portal.fail("boris", "accept", "unanswered")],
    ["the first catch-up fails", ({ portal }) => portal.fail("boris", "signals", "lost", 2)],
    ["no list of servers comes at first", ({ portal }) => portal.fail("boris", "iceServers", "lost", 2)],
    [
      "the callee has no network for some seconds",
      ({ portal }) => {
        portal.fail("boris", "iceServers", "lost", 5);
        portal.fail("boris", "accept", "lost", 7);
      },
    ],
  ];

  test.each(troubles)("%s", async (_, trouble) => {
    const world = await ringing();
    trouble(world);
    accept(world.boris);
    // Has to outlast the slowest trouble, the signals held back for nine seconds, and the repeats
    // after seven lost answers.
    await settle(19_000);
    expect(phases(world.anna, world.boris)).toEqual(["active", "active"]);
    // One live connection on each side: an echoed event or a repeated request must not leave a
    // second one running beside the first.
    expect([world.anna.alive.connections, world.boris.alive.connections]).toEqual([1, 1]);
  });

  test("the callee's event stream is down when it rings", async () => {
    const { anna, boris } = await twoMembers();
    boris.breakStream();
    start(anna);
    await settle();
    // Boris can't know of the call yet. Reopening his stream has to make up for the missed event,
    // and his answer must wait until then.
    expect(phases(anna, boris)).toEqual(["outgoing", "idle"]);
    boris.reopenStream();
    await settle();
    accept(boris);
    await settle();
    expect(phases(anna, boris)).toEqual(["active", "active"]);
  });

  test("the reply to its start is lost or late", async () => {
    const { portal, anna, boris } = await twoMembers();
    anna.breakStream();
    // The server makes the call, as Boris's ringing shows, but Anna gets neither the reply nor an
    // event. The count of one below proves that she stays in the call without sending a second
    // start.
    portal.fail("anna", "start", "unanswered");
    start(anna);
    await settle();
    expect(phases(anna, boris)).toEqual(["outgoing", "incoming"]);
    expect(portal.countOf("anna start")).toBe(1);
    hangUp(anna);
    anna.reopenStream();
    await settle(5000);

    // Now the reply is held until the call is active. When it comes at last it describes an older
    // state, and must not set Anna back to ringing.
    const reply = portal.delay("anna", "start", "reply");
    start(anna);
    await settle();
    accept(boris);
    await settle();
    expect(phases(anna, boris)).toEqual(["active", "active"]);
    reply();
    await settle();
    expect(phases(anna, boris)).toEqual(["active", "active"]);
  });

  test("only the event stream tells the caller of it", async () => {
    const { portal, anna, boris } = await twoMembers();
    portal.fail("anna", "start", "unanswered");
    // With the start's reply gone and her question for the active call lost as well, the event
    // stream is what is left to tell Anna of her call.
    portal.fail("anna", "active", "lost");
    start(anna);
    await settle();
    accept(boris);
    await settle();
    expect(phases(anna, boris)).toEqual(["active", "active"]);
  });
});

describe("a second press and a late outcome change nothing", () => {
  test("of a start", async () => {
    const { portal, anna, boris } = await twoMembers();
    // Holds the start itself, so the second and third press fall into the time before the server
    // knows of any call. The first press wins with its kind: one start, and an audio call although
    // video was asked for later.
    const arrives = portal.delay("anna", "start");
    start(anna);
    start(anna, "video");
    await settle();
    start(anna, "video");
    await settle();
    arrives();
    await settle();
    expect([portal.countOf("anna start"), portal.call?.kind]).toEqual([1, "audio"]);
    expect([anna.connections.length, phases(anna, boris)]).toEqual([1, ["outgoing", "incoming"]]);
  });

  test("of an answer", async () => {
    const { portal, anna, boris } = await ringing();
    accept(boris);
    // Two presses in the same turn, before any state could come back from the server, and a third
    // once the call is connected: one request and one connection must come of them.
    accept(boris);
    await settle();
    accept(boris);
    await settle();
    expect([portal.countOf("boris accept"), boris.connections.length]).toEqual([1, 1]);
    expect(phases(anna, boris)).toEqual(["active", "active"]);
  });

  test("a microphone allowed after the caller has given up stays off", async () => {
    const { portal, anna, boris } = await ringing();
    // Keeps the permission question open until allow is called, so that the caller's hang-up falls
    // between the press and the microphone.
    const allow = askPermission(boris);
    accept(boris);
    await settle();
    hangUp(anna);
    await settle();
    allow();
    await settle();
    expect(boris.alive).toEqual(NOTHING);
    expect(boris.state.endedStatus).toBe("cancelled");
    // The sum is zero only if both counts are: the call was over before the microphone was
    // granted, so there was nothing left to accept or to decline.
    expect(portal.countOf("boris accept") + portal.countOf("boris decline")).toBe(0);
  });

  test("an answer that fails late doesn't end the next call", async () => {
    const { portal, anna, boris } = await ringing();
    // The answer to the first call is still on its way when the second one rings. Its failure
    // belongs to the first call and must neither end nor decline the one that Boris holds by then.
    const reply = portal.delay("boris", "accept");
    accept(boris);
    await settle();
    hangUp(anna);
    await settle(5000);
    start(anna);
    await settle();
    expect(phases(anna, boris)).toEqual(["outgoing", "incoming"]);
    reply();
    await settle();
    expect(phases(anna, boris)).toEqual(["outgoing", "incoming"]);
    expect(portal.countOf("boris decline")).toBe(0);
    accept(boris);
    await settle();
    expect(phases(anna, boris)).toEqual(["active", "active"]);
  });

  test("a start that is refused late doesn't disturb the call that came meanwhile", async () => {
    const { portal, anna, boris } = await twoMembers();
    // Anna's own start hangs while Boris calls her, so she rings with a start still open. It gets
    // through once she has answered, and its refusal must leave the running call and its single
    // connection alone.
    const reply = portal.delay("anna", "start");
    start(anna);
    await settle();
    start(boris);
    await settle();
    expect(phases(anna, boris)).toEqual(["incoming", "outgoing"]);
    accept(anna);
    await settle();
    reply();
    await settle();
    expect(phases(anna, boris)).toEqual(["active", "active"]);
    expect(anna.alive.connections).toBe(1);
  });

  test("a call that was hung up before the reply to its start stays over", async () => {
    const { portal, anna, boris } = await twoMembers();
    // Here the server has the start and only the reply is held. The reply names a call that Anna
    // has ended meanwhile: it must not bring the call back, nor cause a second end request.
    const reply = portal.delay("anna", "start", "reply");
    start(anna);
    await settle();
    hangUp(anna);
    await settle();
    reply();
    await settle();
    expect(phases(anna, boris)).toEqual(["ended", "ended"]);
    expect(portal.countOf("anna end")).toBe(1);
  });
});

describe("a call on the member's other phone", () => {
  // Signs the same member in once more at the same portal. The wait lets the new phone find out
  // about a call that is already there, and requests of both phones count under "boris".
  async function secondPhone(world: World) {
    const tablet = signIn(world.portal, "boris");
    await settle();
    return tablet;
  }

  test("stops ringing here when it is answered there, also without the event", async () => {
    for (const isHeard of [true, false]) {
      const world = await ringing();
      const tablet = await secondPhone(world);
      expect(tablet.state.phase).toBe("incoming");
      // In the second round the tablet hears no event, so it has to find out in another way,
      // within the five seconds below, that the ringing is over.
      if (!isHeard) tablet.breakStream();
      accept(world.boris);
      await settle(5000);
      expect(phases(world.anna, world.boris, tablet)).toEqual(["active", "active", "idle"]);
      expect(tablet.alive).toEqual(NOTHING);
    }
  });

  test("is neither taken over nor ended here", async () => {
    const world = await talking();
    const tablet = await secondPhone(world);
    // Makes the tablet catch up while the other phone is talking. It must not take the call for
    // its own, and a hang-up pressed on it must not reach that call.
    tablet.reopenStream();
    await settle();
    hangUp(tablet);
    await settle(5000);
    expect(phases(world.anna, world.boris, tablet)).toEqual(["active", "active", "idle"]);
    expect(tablet.connections).toEqual([]);
  });

  test("goes on although it was declined here at the same moment", async () => {
    const world = await ringing();
    const tablet = await secondPhone(world);
    // The decline is pressed first but arrives after the answer, so the server has to keep the
    // call that was answered.
    const arrives = world.portal.delay("boris", "decline");
    hangUp(tablet);
    accept(world.boris);
    await settle();
    arrives();
    await settle();
    const { length } = world.portal.requests;
    tablet.reopenStream();
    await settle(5000);
    expect(phases(world.anna, world.boris, tablet)).toEqual(["active", "active", "idle"]);
    // The set drops repeats, so it doesn't matter how often the tablet asks. What counts is that
    // it asks for the active call and nothing else: no further decline may follow.
    expect(new Set(world.portal.requests.slice(length))).toEqual(new Set(["boris active"]));
  });

  test("is not taken for one whose start got lost here", async () => {
    const world = await talking();
    const other = signIn(world.portal, "anna");
    await settle();
    // The server never sees this start, yet it does have a call of Anna's, the one on her first
    // phone. The second phone must report that the other side is busy instead of joining that
    // call.
    world.portal.fail("anna", "start", "lost");
    start(other);
    await settle();
    expect([other.state.phase, other.state.error]).toEqual(["idle", "Собеседник занят"]);
    expect(phases(world.anna, world.boris)).toEqual(["active", "active"]);
  });

  test("is left to that one when both have started it", async () => {
    const world = await twoMembers();
    const tablet = await secondPhone(world);
    // The tablet is pressed first but waits for its permission, so the start from the other phone
    // gets ahead of it.
    const allow = askPermission(tablet);
    start(tablet);
    start(world.boris);
    await settle();
    allow();
    await settle();
    expect(phases(world.boris, tablet)).toEqual(["outgoing", "idle"]);
    expect([tablet.state.error, tablet.alive]).toEqual(["Собеседник занят", NOTHING]);
    accept(world.anna);
    await settle();
    expect(phases(world.anna, world.boris)).toEqual(["active", "active"]);
  });

  test("goes on there when both answer at once", async () => {
    const world = await ringing();
    const tablet = await secondPhone(world);
    accept(world.boris);
    accept(tablet);
    await settle();
    expect(phases(world.anna, world.boris, tablet)).toEqual(["active", "active", "idle"]);
    expect([tablet.state.error, tablet.alive]).toEqual([null, NOTHING]);
    expect(tablet.told.at(-1)).toBe("answered_elsewhere call-1");
    // The phone that comes second has to go quietly. A decline or an end from it would be sent in
    // the name of the same member, whose call goes on at the other phone.
    expect(world.portal.countOf("boris decline") + world.portal.countOf("boris end")).toBe(0);
  });

  test("keeps the answer that came first", async () => {
    const world = await ringing();
    const tablet = await secondPhone(world);
    // The order of the presses doesn't decide. The tablet's answer waits for its permission, so
    // the other phone's answer is the first to reach the server.
    const allow = askPermission(tablet);
    accept(tablet);
    await settle();
    accept(world.boris);
    await settle();
    allow();
    await settle();
    expect(phases(world.anna, world.boris, tablet)).toEqual(["active", "active", "idle"]);
    expect(tablet.alive).toEqual(NOTHING);
  });
});

describe("an answer that doesn't get through", () => {
  // Brings Boris to the point where he has pressed answer but the server doesn't know. A thousand
  // losses stand for "until heal is called", and the broken stream keeps events from helping him.
  // He shows connecting and has stopped ringing, while Anna still waits.
  async function answering(): Promise<World> {
    const world = await ringing();
    world.portal.fail("boris", "accept", "lost", 1000);
    world.boris.breakStream();
    accept(world.boris);
    await settle(5000);
    expect([phases(world.anna, world.boris), world.boris.alive.sounds]).toEqual([
      ["outgoing", "connecting"],
      ["in-call audio"],
    ]);
    return world;
  }

  test("can be taken back at once", async () => {
    const { portal, anna, boris } = await answering();
    const attempts = portal.countOf("boris accept");
    hangUp(boris);
    await settle();
    expect([phases(anna, boris), boris.alive]).toEqual([["ended", "ended"], NOTHING]);
    // The number of attempts must stay where it was at the hang-up. One more could answer a call
    // that Boris has just given up.
    expect(portal.countOf("boris accept")).toBe(attempts);
  });

  test("tells that the caller has given up meanwhile", async () => {
    const { portal, anna, boris } = await answering();
    hangUp(anna);
    // Healed only after Anna has hung up, so the next attempt meets a call that is over. Boris has
    // to see it as cancelled, without an error and without telling the server of an end himself.
    portal.heal();
    await settle(2000);
    expect(boris.state).toMatchObject({ phase: "ended", endedStatus: "cancelled", error: null });
    expect([portal.countOf("boris decline"), portal.countOf("boris end")]).toEqual([0, 0]);
  });

  test.each([
    ["the member hangs up there", hangUp],
    ["it gives up", () => settle(30_000)],
  ])("leaves the talk on the other phone alone when %s", async (_, end) => {
    const { portal, anna, boris } = await answering();
    const tablet = signIn(portal, "boris");
    await settle();
    // The losses apply to "boris accept" from either phone, so they must be lifted before the
    // tablet answers. No wait comes in between, which lets the tablet's answer go ahead of the
    // first phone's next attempt.
    portal.heal();
    accept(tablet);
    await settle();
    await end(boris);
    await settle(5000);
    expect(phases(anna, boris, tablet)).toEqual(["active", "idle", "active"]);
  });
});

describe("an app that starts anew in the middle of a call", () => {
  test("of the caller takes the call up again with a new offer", async () => {
    const { anna, boris } = await talking();
    anna.restart();
    await settle();
    expect(phases(anna, boris)).toEqual(["active", "active"]);
    expect([anna.alive.connections, boris.alive.connections]).toEqual([1, 1]);
  });

  test("of the callee waits for a new offer, and passes over the old one", async () => {
    const { anna, boris } = await talking();
    boris.restart();
    // Six seconds without a new offer leave Boris connecting. Anna's connection has to report a
    // break before she sends one, which the test brings about by hand, and within two more seconds
    // both are active.
    await settle(6000);
    expect([boris.state.phase, boris.connection.answered]).toEqual(["connecting", ""]);
    anna.connection.handlers.onDisconnected();
    await settle(2000);
    expect(phases(anna, boris)).toEqual(["active", "active"]);
    expect(anna.state.reconnecting).toBe(false);
  });

  test("of the callee, before the first offer, answers that one", async () => {
    const { portal, anna, boris } = await ringing();
    // The first offer is held for three seconds, so the restart comes before it, and the four
    // seconds after the restart are enough to receive and answer it.
    setTimeout(portal.delay("anna", "signal"), 3000);
    accept(boris);
    await settle();
    boris.restart();
    await settle(4000);
    expect(phases(anna, boris)).toEqual(["active", "active"]);
  });

  test("of the callee, before its answer got through, answers once more", async () => {
    const { portal, anna, boris } = await ringing();
    // Boris's answer never leaves his phone. After the restart he must answer the same offer
    // again, since Anna is still waiting for it.
    portal.fail("boris", "signal", "lost");
    accept(boris);
    await settle();
    boris.restart();
    await settle(4000);
    expect(phases(anna, boris)).toEqual(["active", "active"]);
  });

  test("of the callee, before the first answer has connected them, waits for a new offer", async () => {
    const { anna, boris } = await ringing();
    anna.isDeaf = true;
    accept(boris);
    await settle();
    anna.isDeaf = false;
    boris.restart();
    await settle(10_000);
    expect(phases(anna, boris)).toEqual(["active", "active"]);
  });

  test("turns on neither microphone nor camera that the member had turned off", async () => {
    const { anna, boris } = await talking("video");
    anna.engine.get().toggleMute();
    anna.engine.get().toggleCamera();
    // Two restarts, because the first could read the settings correctly and yet fail to keep them
    // for the next one.
    for (let starts = 0; starts < 2; starts += 1) {
      anna.restart();
      await settle();
      expect(phases(anna, boris)).toEqual(["active", "active"]);
      expect(anna.connection).toMatchObject({ isMuted: true, isCameraOff: true });
    }
  });

  test("while it rings there, goes on with the call", async () => {
    const { anna, boris } = await ringing();
    anna.restart();
    await settle();
    expect(anna.state.phase).toBe("outgoing");
    accept(boris);
    await settle();
    expect(phases(anna, boris)).toEqual(["active", "active"]);
  });

  test("without the mark of the call lets it be", async () => {
    const { anna } = await talking();
    // A restarted app knows its own call by this mark. Without it the call might belong to another
    // phone, so the app stays idle and opens no connection.
    anna.mark = null;
    anna.restart();
    await settle();
    expect(anna.state.phase).toBe("idle");
    expect(anna.connections).toEqual([]);
  });
});

describe("a call that ended here", () => {
  test("is ended on the server too, however long that takes, and never comes back", async () => {
    const { portal, anna, boris } = await talking();
    portal.fail("anna", "end", "lost", 8);
    hangUp(anna);
    await settle(40_000);
    // All eight attempts are lost and no ninth is made, since that one would have got through and
    // ended Boris's call. Anna has been idle meanwhile, and her next catch-up with the server has
    // to finish the job.
    expect([portal.countOf("anna end"), phases(anna, boris)]).toEqual([8, ["idle", "active"]]);
    anna.reopenStream();
    await settle();
    expect(phases(anna, boris)).toEqual(["idle", "ended"]);
    expect(anna.connections).toHaveLength(1);
  });

  test("makes room for the next one, though the end got lost", async () => {
    const { portal, anna, boris } = await talking();
    // The first two end requests are lost, so the new start has to wait until a later one has
    // freed the line.
    portal.fail("anna", "end", "lost", 2);
    hangUp(anna);
    await settle();
    anna.engine.get().dismiss();
    start(anna);
    await settle(5000);
    expect(phases(anna, boris)).toEqual(["outgoing", "incoming"]);
  });

  test("holds up the next one for three seconds at most, and no longer than it is wanted", async () => {
    const { portal, anna } = await talking();
    const arrives = portal.delay("anna", "end");
    hangUp(anna);
    const startAnew = async () => {
      anna.engine.get().dismiss();
      start(anna);
      // Stops 100 ms short of the three seconds. The count of one is the start of the first call,
      // so the new one is still being held back.
      await settle(2900);
      expect([anna.state.startedHere, portal.countOf("anna start")]).toEqual([true, 1]);
    };
    await startAnew();
    // Ends the waiting call from outside the app, under the id it has there before the server
    // knows it. A second later the three seconds are over, and still no start may go out.
    anna.native?.onEnd("starting");
    await settle(1000);
    expect(portal.countOf("anna start")).toBe(1);
    await startAnew();
    await settle(100);
    // At 2900 + 100 = 3000 ms the start goes out although the end is still held. The server still
    // has the old call and refuses with busy.
    expect([anna.state.error, portal.countOf("anna start")]).toEqual(["Собеседник занят", 2]);
    arrives();
  });

  test("makes room for the one that rang meanwhile", async () => {
    const { anna, boris } = await talking();
    boris.breakStream();
    hangUp(anna);
    await settle(5000);
    start(anna);
    await settle();
    boris.reopenStream();
    await settle();
    // Boris has missed the end and the new call, and still holds the old one. Once its connection
    // fails he has to let go of it and ring for the new one.
    boris.connection.handlers.onFailed();
    await settle(5000);
    expect(phases(anna, boris)).toEqual(["outgoing", "incoming"]);
  });

  test.each(["call.ringing", "call.accepted"] as const)("ignores a late %s", async (type) => {
    const { portal, anna, boris } = await ringing();
    // Taken before the hang-up, so that the event carries the call as it was while it still rang.
    const { call } = portal;
    hangUp(boris);
    await settle();
    if (call) boris.tell({ type, call });
    expect(phases(anna, boris)).toEqual(["ended", "ended"]);
  });

  test("because its connection failed tells the server so", async () => {
    const { portal, anna } = await talking();
    anna.connection.handlers.onFailed();
    await settle();
    expect([portal.call?.status, anna.state.endedStatus]).toEqual(["failed", "failed"]);
  });
});

test("an answer of the server that names no call ends only one that was held when it was asked", async () => {
  const { portal, anna, boris } = await twoMembers();
  // The question is asked while Boris has no call, and its reply is held until one rings. "No
  // call" was true when he asked and says nothing about the call that came later.
  const reply = portal.delay("boris", "active", "reply");
  boris.reopenStream();
  await settle();
  start(anna);
  await settle();
  reply();
  await settle();
  expect(phases(anna, boris)).toEqual(["outgoing", "incoming"]);
});

test("the call's screen opens once, also when the member leaves it", async () => {
  const { anna, boris } = await ringing();
  anna.engine.get().reportCallScreenMounted(true);
  anna.engine.get().reportCallScreenMounted(false);
  accept(boris);
  await settle();
  boris.engine.get().reportCallScreenMounted(true);
  hangUp(boris);
  await settle();
  expect([anna.opened, boris.opened]).toEqual([["call-1"], ["call-1"]]);
  expect(phases(anna, boris)).toEqual(["ended", "ended"]);
  // Leaving the screen after the end clears Boris's call. Anna's screen was gone before the call
  // ended, so nothing clears hers here and she stays at ended.
  boris.engine.get().reportCallScreenMounted(false);
  expect(phases(anna, boris)).toEqual(["ended", "idle"]);
});
