/*
 * Drives the media engine from outside, as the member, the phone, a call and the portal would, and
 * checks what can be heard, what the state shows and what the portal is told. setStage wires one
 * engine to a fake player and an in-memory portal, and the tests change the portal's fields to
 * make answers slow, failing or short-lived. Time is faked, so a test acts at a chosen millisecond
 * of a load and then lets the clock run. Sources are named by track and request number, which
 * tells a reload from a source that was kept.
 */
import { BUFFERING_MS, createFakeAudioPlayer, REPORT_MS, type FakeAudioPlayer } from "./fake-audio-player";
import type { Listening, MediaTrack } from "./media-api";
import { createMediaEngine, type MediaEngine } from "./media-engine";

import type { AudioOwner } from "@/shell/audio/audio-arbiter";

/**
 * A load first waits for the audio mode and then for the address, so by default the source reaches
 * the player 10 + 300 = 310 ms after the tap. Tests that act in the middle of a load count from
 * this sum.
 */
const ANSWER_MS = 300;
const AUDIO_MODE_MS = 10;
/**
 * The long default leaves room for places such as 5400, since the engine clamps a seek to the
 * duration.
 */
const track = (id: string, durationSeconds = 10_000): MediaTrack => ({
  id,
  title: `Пьеса ${id}`,
  artist: null,
  album: null,
  coverUrl: null,
  durationSeconds,
});
const [first, second, third] = [track("1"), track("2"), track("3")];

type Stage = {
  engine: MediaEngine;
  /** Made with the first load. */
  player: () => FakeAudioPlayer;
  /** Another sound of the app starts. */
  start: (owner: AudioOwner) => void;
  /**
   * Tests write to this object while the engine runs. The fake API reads it again at each request,
   * so a change needs no new stage.
   */
  portal: {
    answerMs: number;
    fails: boolean;
    lifeSec: number;
    /** How many it has handed out. */
    addresses: number;
    /**
     * Heartbeats and stops share one list, because their order is part of what is checked.
     */
    reports: (Listening | "stop")[];
  };
  announced: AudioOwner[];
};

function setStage(): Stage {
  // Collects each player the engine makes, so that a second one is noticed.
  const players: FakeAudioPlayer[] = [];
  const announced: AudioOwner[] = [];
  const portal: Stage["portal"] = {
    ...{ answerMs: ANSWER_MS, fails: false, lifeSec: 21_600, addresses: 0 },
    reports: [],
  };
  // The engine registers its handler while it is being created, which replaces this placeholder
  // before the stage is handed out.
  let start: Stage["start"] = () => undefined;
  const engine = createMediaEngine({
    createPlayer(onStatus) {
      const player = createFakeAudioPlayer(onStatus);
      players.push(player);
      return player;
    },
    api: {
      async streamUrl(id) {
        // The number is taken before the wait, so it follows the order of the requests, not of the
        // answers. Failed requests use up a number too.
        const address = ++portal.addresses;
        // The delay is read as the request begins. Changing answerMs afterwards affects later
        // requests and leaves this one as it was.
        await new Promise((resolve) => setTimeout(resolve, portal.answerMs));
        // Read after the wait, unlike the delay, so a request already under way can still be made
        // to fail.
        if (portal.fails) throw new TypeError("Network request failed");
        // The first request, for track 1, gives "1#1"; a reload of the same track after it gives
        // "1#2".
        return { url: `${id}#${address}`, expiresInSeconds: portal.lifeSec };
      },
      async heartbeat(listening) {
        portal.reports.push(listening);
      },
      async stopListening() {
        portal.reports.push("stop");
      },
    },
    // Takes time on purpose: a pause, a call or a recording can come between the announcement and
    // the first sound.
    ensureAudioMode: () => new Promise((resolve) => setTimeout(resolve, AUDIO_MODE_MS)),
    ensureChannel: async () => undefined,
    announce: (owner) => announced.push(owner),
    onYield: (_owner, handler) => (start = handler),
    now: Date.now,
  });
  const player = () => {
    // One player has to serve all tracks. Calling this before the first load throws too, as there
    // is none yet.
    const [only, ...others] = players;
    if (!only || others.length > 0) throw new Error(`${players.length} players`);
    return only;
  };
  return { engine, player, start: (owner) => start(owner), portal, announced };
}

/**
 * The async variant lets promises settle between timers. A load is a chain of awaits, and with the
 * synchronous one its later timers would not yet be set when the clock moves.
 */
const pass = (ms: number) => jest.advanceTimersByTimeAsync(ms);
/**
 * Enough for a load with the default delays. Tests that raise answerMs have to add to it.
 */
const LOADED = 1000;

/**
 * Uses up address 1, so the next request in a test gets number 2. The seek comes after the start
 * and therefore goes to the player itself, not through the load.
 */
async function playing(piece: MediaTrack = first, atSec = 0): Promise<Stage> {
  const stage = setStage();
  stage.engine.playQueue([piece]);
  await pass(LOADED);
  if (atSec > 0) stage.engine.seekTo(atSec);
  await pass(LOADED);
  expect(stage.engine.get().status).toBe("playing");
  return stage;
}

// Has to run before setStage, which hands Date.now to the engine by reference. Taken earlier, it
// would be the real clock, and addresses would not age with the fake time.
beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test("plays a track, shows it on the lock screen and follows its clock", async () => {
  const { engine, player, announced } = setStage();
  engine.playQueue([first]);
  // Checked without any wait: the state changes within the tap, before the first await of the
  // load.
  expect(engine.get()).toMatchObject({ status: "loading", durationSec: 10_000 });
  await pass(3000);
  expect(player().heard()).toBe("1#1");
  expect(player().shown()).toEqual({ title: "Пьеса 1" });
  expect(engine.get()).toMatchObject({ status: "playing", positionSec: player().position() });
  // A single entry: the player's own report that it plays agrees with what the engine wants, so it
  // isn't announced again.
  expect(announced).toEqual(["media"]);
});

describe("what comes while an address is still being fetched", () => {
  // Each row holds a name, what interrupts, and what lets the music play again. After a voice
  // message or a recording the member has to press play; after a call its end is enough.
  const INTERRUPTIONS: [string, (stage: Stage) => void, (stage: Stage) => void][] = [
    ["a pause", ({ engine }) => engine.pause(), ({ engine }) => engine.play()],
    ["a voice message", ({ start }) => start("voice"), ({ engine }) => engine.play()],
    ["a recording", ({ start }) => start("recording"), ({ engine }) => engine.play()],
    ["a call", ({ engine }) => engine.setCallBusy(true), ({ engine }) => engine.setCallBusy(false)],
    [
      "a ringing phone",
      ({ engine, start }) => {
        // The ringing comes first and sets a timer of 2000 ms that would bring the music back. It
        // finds the call busy by then and does nothing.
        start("ringtone");
        engine.setCallBusy(true);
      },
      ({ engine }) => engine.setCallBusy(false),
    ],
  ];

  test.each(INTERRUPTIONS)("%s keeps the new track silent until it may play", async (_, interrupt, allow) => {
    const stage = await playing();
    stage.engine.playQueue([second]);
    // At 150 ms the audio mode is ready and the address is still due, while the first track goes
    // on sounding.
    await pass(ANSWER_MS / 2);
    interrupt(stage);
    expect(stage.player().heard()).toBeNull();
    // Outlasts both the arrival of the address and the timer set by the ringing.
    await pass(60_000);
    expect(stage.player().heard()).toBeNull();
    expect(stage.engine.get().status).toBe("paused");

    allow(stage);
    await pass(LOADED);
    // Number 2 shows that the load finished in silence and its source was kept. A new load would
    // have given "2#3".
    expect(stage.player().heard()).toBe("2#2");
    expect(stage.engine.get().status).toBe("playing");
  });

  test("a pause that is taken back plays once, from one address", async () => {
    const { engine, player, portal } = await playing();
    engine.playQueue([second]);
    await pass(50);
    engine.pause();
    await pass(50);
    // The load is still under way, so resume neither starts another nor plays. The load sees at
    // its end that sound is wanted again and starts it once.
    engine.play();
    await pass(LOADED);
    expect(player().heard()).toBe("2#2");
    expect(portal.addresses).toBe(2);
  });

  test("a seek holds", async () => {
    const { engine, player } = await playing();
    engine.playQueue([second]);
    // The player still holds the first track, so the seek goes into the state alone. The load
    // reads the place from there once the new source is in.
    engine.seekTo(500);
    await pass(LOADED);
    expect(player().heard()).toBe("2#2");
    expect(engine.get().positionSec).toBeGreaterThanOrEqual(500);
  });

  // The stop falls at 100 ms, during the wait for the address, or at 315 ms, when the source is in
  // and the load awaits the player's seek. Each wait needs its own check that the load is still
  // the last.
  test.each([
    ["the address comes", 100, false],
    ["no address comes", 100, true],
    ["the player was looking for the place", ANSWER_MS + AUDIO_MODE_MS + 5, false],
  ])("after a stop nothing plays or is shown, though %s", async (_, stopAfterMs, fails) => {
    const { engine, player, portal } = await playing();
    portal.fails = fails;
    engine.playQueue([second]);
    // Without a place to seek to, the load would not wait for the player, and the third row would
    // test nothing of its own.
    engine.seekTo(500);
    await pass(stopAfterMs);
    engine.stop();
    const told = jest.fn();
    // Subscribed after the stop, so any call comes from a load that was given up and still touched
    // the state.
    engine.subscribe(told);
    await pass(LOADED);
    expect([player().heard(), player().shown()]).toEqual([null, null]);
    expect(engine.get().status).toBe("idle");
    expect(told).not.toHaveBeenCalled();
  });

  test("the track chosen last plays, whichever address comes first", async () => {
    const { engine, player, portal } = await playing();
    portal.answerMs = 900;
    engine.playQueue([second]);
    await pass(100);
    // The second track's answer is due at 910 ms, the third's at 100 + 10 + 100 = 210 ms. The
    // older request thus answers last and has to be dropped.
    portal.answerMs = 100;
    engine.playQueue([third]);
    await pass(5000);
    expect(player().heard()).toBe("3#3");
    expect(player().shown()).toEqual({ title: "Пьеса 3" });

    engine.pause();
    await pass(LOADED);
    // Resuming asks whether the remembered address is fresh for this track. Had the late answer
    // displaced it, the track would be loaded again as "3#4".
    engine.play();
    await pass(LOADED);
    expect(player().heard()).toBe("3#3");
  });
});

test("where the next track can't be had, the one before falls silent and is not taken for it", async () => {
  const { engine, player, portal } = await playing();
  await pass(10_000);
  Object.assign(portal, { fails: true, answerMs: 2000 });
  engine.playQueue([second]);
  await pass(1900);
  // The old track may sound until the new source is there, but its reports are ignored during the
  // load, so the new track's position stays 0.
  expect(player().heard()).toBe("1#1");
  expect(engine.get()).toMatchObject({ status: "loading", positionSec: 0 });
  await pass(LOADED);
  // A request that fails is not repeated by itself; the automatic second try is for sources that
  // break down in the player.
  expect(portal.addresses).toBe(2);
  const failed = {
    status: "error",
    error: "Нет связи с сервером. Проверьте интернет и повторите.",
    positionSec: 0,
  };
  expect(player().heard()).toBeNull();
  expect(engine.get()).toMatchObject(failed);

  // The lock screen still has a button, and the player its old source.
  player().play();
  // The stray start is paused and taken as a wish to play the current track, which begins another
  // load. The wait covers that load's failure as well.
  await pass(2000 + LOADED);
  expect(player().heard()).toBeNull();
  expect(engine.get()).toMatchObject(failed);

  portal.fails = false;
  engine.play();
  await pass(2000 + LOADED);
  // The number is left open, since it depends on how many attempts failed before.
  expect(player().heard()).toMatch(/^2#/);
  // The report belongs to the change of track and the stop to the failure. The failed attempts in
  // between add nothing.
  expect(portal.reports).toEqual([
    { trackId: "1", positionSeconds: expect.any(Number), listenedSeconds: expect.any(Number) },
    "stop",
  ]);
});

describe("a call", () => {
  test.each([
    ["at once", 0],
    ["after a while", 60_000],
  ])("gives the music back %s, also when an update was under way at its start", async (_, lengthMs) => {
    const { engine, player } = await playing(first, 5400);
    // Between a report of the player and its arrival.
    while (player().position() === engine.get().positionSec) await pass(1);
    engine.setCallBusy(true);
    // Two report intervals let the late update arrive. It says "playing" while the player is
    // already paused, so it must not be taken for a press of a button.
    await pass(REPORT_MS * 2 + lengthMs);
    expect(player().heard()).toBeNull();
    expect(engine.get()).toMatchObject({ status: "paused", resumeAfterCall: true });
    engine.play();
    // A button of the headphones, perhaps meant for the call.
    player().play();
    // The player really does start here. The engine pauses it again and keeps the promise to come
    // back after the call.
    await pass(LOADED);
    expect(player().heard()).toBeNull();
    expect(engine.get()).toMatchObject({ status: "paused", resumeAfterCall: true });

    engine.setCallBusy(false);
    await pass(LOADED);
    expect(player().heard()).toBe("1#1");
    expect(engine.get().positionSec).toBeGreaterThan(5400);
  });

  test("that is over before the phone could ring gives the music back as well", async () => {
    const { engine, player, start } = await playing();
    start("ringtone");
    expect(player().heard()).toBeNull();
    // No call makes itself known within 2000 ms of the ringing, so the timer gives the music back.
    await pass(5000);
    expect(player().heard()).toBe("1#1");
    start("ringtone");
    engine.setCallBusy(true);
    await pass(60_000);
    expect(player().heard()).toBeNull();
  });

  test("that silenced the phone before the app knew of it gives the music back as well", async () => {
    const { engine, player } = await playing();
    // Pausing the player directly stands for the phone doing so. The engine notes that the pause
    // came from outside, and the later start during the call then counts as music that the call
    // interrupted.
    player().pause();
    await pass(LOADED);
    engine.setCallBusy(true);
    player().play();
    await pass(LOADED);
    expect(player().heard()).toBeNull();
    engine.setCallBusy(false);
    await pass(LOADED);
    expect(player().heard()).toBe("1#1");
  });

  test("gives back a track that became ready during it, though the news comes late", async () => {
    const { engine, player } = setStage();
    engine.playQueue([first]);
    engine.setCallBusy(true);
    // Ends the call one millisecond before the sum of all waits, so the state has not yet heard
    // that the track is ready.
    await pass(AUDIO_MODE_MS + ANSWER_MS + BUFFERING_MS + REPORT_MS - 1);
    engine.setCallBusy(false);
    await pass(LOADED);
    expect(player().heard()).toBe("1#1");
  });

  test("leaves music paused that was paused before", async () => {
    const { engine, player } = await playing();
    // A pause in the app clears the note of an outside pause. That is the difference from the
    // phone silencing the player itself: here the start during the call leaves nothing to bring
    // back.
    engine.pause();
    await pass(LOADED);
    engine.setCallBusy(true);
    // The button of the headphones was meant for the call.
    player().play();
    await pass(LOADED);
    engine.setCallBusy(false);
    await pass(LOADED);
    expect(player().heard()).toBeNull();
  });

  test("brings back at its place what broke down meanwhile", async () => {
    const { engine, player } = await playing(first, 5400);
    engine.setCallBusy(true);
    await pass(LOADED);
    // The first failure is answered by a silent reload, the second ends in an error. Both keep the
    // promise to resume, and the end of the call makes the third request at the kept place.
    player().breakDown();
    await pass(LOADED);
    expect(player().heard()).toBeNull();
    player().breakDown();
    await pass(LOADED);
    expect(engine.get()).toMatchObject({ status: "error", resumeAfterCall: true });

    engine.setCallBusy(false);
    await pass(LOADED);
    expect(player().heard()).toBe("1#3");
    expect(player().position()).toBeGreaterThanOrEqual(5400);
  });

  test("doesn't keep the member from choosing another track", async () => {
    const { engine, player } = await playing();
    engine.setCallBusy(true);
    // Choosing a track starts it even during a call, whereas the play button is ignored then.
    engine.playQueue([second]);
    await pass(LOADED);
    expect(player().heard()).toBe("2#2");
  });
});

test("a source that breaks down is loaded again once, and by the member at the same place", async () => {
  const { engine, player } = await playing(first, 5400);
  player().breakDown();
  await pass(LOADED);
  expect(player().heard()).toBe("1#2");
  expect(engine.get()).toMatchObject({ status: "playing", error: null });

  // The reload has played for about a second, less than the 5 needed to count as recovered, so
  // this failure is final.
  player().breakDown();
  await pass(LOADED);
  expect(player().heard()).toBeNull();
  expect(engine.get()).toMatchObject({
    status: "error",
    error: "Не удалось воспроизвести запись. Проверьте интернет и повторите.",
  });

  // Pressing play after an error begins afresh: the one automatic reload is available again.
  engine.play();
  await pass(LOADED);
  expect(player().heard()).toBe("1#3");
  expect(player().position()).toBeGreaterThanOrEqual(5400);

  // Each reload that has played for a while earns the next one.
  for (const address of ["1#4", "1#5", "1#6"]) {
    player().breakDown();
    await pass(10_000);
    expect(player().heard()).toBe(address);
  }

  // Also further back.
  player().breakDown();
  await pass(LOADED);
  // The reload happened beyond 5400, and the mark is lowered to about 100 with this seek. Ten
  // seconds of playing then pass 105 and earn the next reload; with the old mark they would not.
  engine.seekTo(100);
  await pass(10_000);
  player().breakDown();
  await pass(LOADED);
  expect(player().heard()).toBe("1#8");
});

test("a source that the phone refuses is offered again", async () => {
  const { engine, player } = await playing();
  // Fails once, inside the load and after the address was fetched. The address is not forgotten,
  // so the second attempt offers the same "2#2".
  jest.spyOn(player(), "replace").mockImplementationOnce(() => {
    throw new Error("no such source");
  });
  engine.playQueue([second]);
  await pass(LOADED);
  expect(engine.get()).toMatchObject({
    status: "error",
    error: "Не удалось включить запись. Повторите.",
  });
  engine.play();
  await pass(LOADED);
  expect(player().heard()).toBe("2#2");
});

test("a source that breaks down before it could start is loaded again as well", async () => {
  const { engine, player } = await playing();
  engine.playQueue([second]);
  engine.seekTo(500);
  // At 311 ms the source is in and the load still waits for the seek to 500. Reports are mostly
  // ignored during a load, but an error of the new source has to count.
  await pass(ANSWER_MS + AUDIO_MODE_MS + 1);
  player().breakDown();
  await pass(LOADED);
  expect(player().heard()).toBe("2#3");
  expect(player().position()).toBeGreaterThanOrEqual(500);
});

test("a source that breaks down while paused stays silent", async () => {
  const { engine, player } = await playing(first, 5400);
  engine.pause();
  await pass(LOADED);
  player().breakDown();
  await pass(LOADED);
  expect(player().heard()).toBeNull();
  // The reload goes on in silence and seeks to the place in the state, so player and state agree
  // again.
  expect(engine.get()).toMatchObject({ status: "paused", positionSec: player().position() });
});

test("the buttons of the lock screen count", async () => {
  const { engine, player, start, announced } = await playing();
  // Pressed on the player, past the engine, which learns of it from the next status report.
  player().pause();
  await pass(LOADED);
  expect(engine.get().status).toBe("paused");
  player().play();
  await pass(LOADED);
  expect(engine.get().status).toBe("playing");
  // The second entry comes from the play button: music started outside the app has to stop the
  // other sounds as well.
  expect(announced).toEqual(["media", "media"]);
  start("voice");
  expect(player().heard()).toBeNull();

  // Before anything could be heard.
  engine.playQueue([second]);
  // The load has just ended and told the player to play, but nothing has sounded yet.
  await pass(ANSWER_MS + AUDIO_MODE_MS + 1);
  player().pause();
  await pass(LOADED);
  expect(engine.get()).toMatchObject({ status: "paused", positionSec: 0 });
});

test("a recording that starts right after the play button is left in peace", async () => {
  const { engine, player, start } = await playing();
  engine.pause();
  await pass(LOADED);
  engine.play();
  // Comes in the 10 ms while play waits for the audio mode. Resume has to look again after that
  // wait, or it would play over the recording.
  start("recording");
  await pass(LOADED);
  expect(player().heard()).toBeNull();
  expect(engine.get().status).toBe("paused");
});

test("what the phone starts by itself after a stop is silenced", async () => {
  const { engine, player } = await playing();
  engine.stop();
  // The player still holds its source after a stop. With nothing loaded in the engine's eyes the
  // start is refused, and in the idle state play does nothing more.
  player().play();
  await pass(LOADED);
  expect(player().heard()).toBeNull();
  expect(engine.get().status).toBe("idle");
});

test("a second tap pauses, a third goes on", async () => {
  const { engine, player, portal } = setStage();
  const tap = () => engine.playQueue([first]);
  tap();
  await pass(LOADED);
  expect(player().heard()).toBe("1#1");
  tap();
  await pass(LOADED);
  expect(player().heard()).toBeNull();
  tap();
  await pass(LOADED);
  expect(player().heard()).toBe("1#1");
  // Tapping the current track toggles it, so the source stays and no further address is asked for.
  expect(portal.addresses).toBe(1);
});

test("a track that has ended stays silent when the member seeks back, and starts anew when tapped", async () => {
  const { engine, player } = await playing();
  player().finish();
  await pass(LOADED);
  expect(engine.get()).toMatchObject({ status: "ended", positionSec: 10_000 });
  // Seeking leaves the ended state for a paused one. The player was paused at the end, since
  // otherwise it would start by itself on the seek.
  engine.seekTo(100);
  await pass(LOADED);
  expect(player().heard()).toBeNull();
  expect(engine.get()).toMatchObject({ status: "paused", positionSec: 100 });

  player().finish();
  await pass(LOADED);
  // An ended track is exempt from the toggle and is loaded from its start, again with the address
  // that is still fresh.
  engine.playQueue([first]);
  await pass(LOADED);
  expect(player().heard()).toBe("1#1");
  expect(player().position()).toBeLessThan(5);
});

test("an hour later goes on at the same place, with a new address where the old one has run out", async () => {
  const { engine, player, portal } = await playing(first, 5400);
  portal.lifeSec = 3600;
  engine.playQueue([second]);
  await pass(LOADED);
  engine.seekTo(700);
  engine.pause();
  // The address was fetched about a second before the pause and lives 3600 s, so after another
  // 3600 s it has run out.
  await pass(60 * 60 * 1000);
  engine.play();
  await pass(LOADED);
  expect(player().heard()).toBe("2#3");
  expect(player().position()).toBeGreaterThanOrEqual(700);
});

test("goes to the next track and back, first to the start of this one", async () => {
  const { engine, player } = setStage();
  engine.playQueue([first, second]);
  await pass(5000);
  engine.next();
  await pass(5000);
  expect(player().heard()).toBe("2#2");
  // About 5 s into the track the index stays the same, so the engine moves the player to 0 at
  // once. A second later the same button changes the track.
  engine.previous();
  expect(player().position()).toBe(0);
  await pass(1000);
  expect(player().heard()).toBe("2#2");
  engine.previous();
  await pass(LOADED);
  expect(player().heard()).toBe("1#3");
});

test("reports what was listened to: every half minute, at a pause with a stop, at another track without", async () => {
  const { engine, portal } = setStage();
  // Empties the list as it reads, so each expectation covers what came since the one before.
  const reports = () =>
    portal.reports.splice(0).map((report) => {
      return report === "stop" ? report : `${report.listenedSeconds} s of ${report.trackId}`;
    });
  engine.playQueue([first]);
  await pass(65_000);
  // The remaining 5 s or so are not lost; they are part of the next report.
  expect(reports()).toEqual(["30 s of 1", "30 s of 1"]);
  engine.skip(3);
  await pass(5000);
  engine.pause();
  await pass(LOADED);
  // About 5 s left over plus 5 s after the skip. The 3 s skipped were not heard and don't count,
  // or it would be 13.
  expect(reports()).toEqual(["10 s of 1", "stop"]);

  engine.play();
  await pass(10_000);
  engine.playQueue([second]);
  await pass(10_000);
  engine.stop();
  engine.stop();
  // The second track sounded for less than 10 s because its loading took part of them. The second
  // stop in a row tells the portal nothing.
  expect(reports()).toEqual(["10 s of 1", "9 s of 2", "stop"]);

  // Paused before the next track has come, while the last one could still be heard.
  engine.playQueue([first]);
  await pass(10_000);
  engine.playQueue([second]);
  await pass(100);
  engine.pause();
  await pass(LOADED);
  // The change of track reports the first one. The stop is sent when the second has loaded without
  // being allowed to sound.
  expect(reports()).toEqual([expect.stringMatching("s of 1"), "stop"]);
});

test("a pause while the phone waits for data holds, whatever the phone reports", async () => {
  const { engine, player } = await playing();
  engine.seekTo(3000);
  // So shortly after the seek the player still waits for data, and its reports can differ from
  // what it was told. The pause and the place 3000 have to outlast them.
  await pass(5);
  engine.setCallBusy(true);
  await pass(LOADED);
  expect(player().heard()).toBeNull();
  expect(engine.get()).toMatchObject({ status: "paused", positionSec: 3000, resumeAfterCall: true });
});
