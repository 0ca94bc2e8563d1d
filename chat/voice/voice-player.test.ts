/*
 * Tests the voice player with fakes in place of the phone, while turns, order, handover and speed
 * run through the real modules. Pressing a voice makes a fake audio player that lands in
 * mockAudios, and a test then plays the phone's part by calling its report, which feeds the
 * player's status callback. A start waits for the audio mode before it sounds, so tests settle
 * between a press and a look at isPlaying. Turns, order and the recording flag are shared between
 * players, which is why the cleanup closes whatever was opened.
 */
import { setRecordingActive } from "./voice-recording-rules";
import { getLocalVoiceFile, registerLocalVoiceFile } from "./local-voice-files";
import { createVoicePlayer, isVoiceBusy } from "./voice-player";
import { setVoiceSpeed } from "./voice-speed";

import type * as AppState from "@/platform/__mocks__/app-state";
import type { AudioPlayer, AudioPlayerStatus } from "@/platform/audio-player";
import { announceAudioStart } from "@/shell/audio/audio-arbiter";

type FakeAudio = AudioPlayer & {
  source: string;
  rate: number;
  isPlaying: boolean;
  position: number;
  isReleased: boolean;
  report(status: Partial<AudioPlayerStatus>): void;
};

/**
 * The prefix "mock" is required: Jest lifts jest.mock above the imports and lets its factory refer
 * only to outside variables named that way.
 */
const mockAudios: FakeAudio[] = [];
jest.mock("@/platform/audio-player", () => ({
  createAudioPlayer(onStatus: (status: AudioPlayerStatus) => void): AudioPlayer {
    let status: AudioPlayerStatus = {
      isLoaded: false,
      playing: false,
      isBuffering: false,
      currentTime: 0,
      duration: 0,
      didJustFinish: false,
      error: null,
    };
    const audio: FakeAudio = {
      source: "",
      rate: 1,
      isPlaying: false,
      position: 0,
      isReleased: false,
      // didJustFinish and error last for one report unless passed again, while isLoaded, playing
      // and the times carry over from the report before.
      report(part) {
        status = { ...status, didJustFinish: false, error: null, ...part };
        onStatus(status);
      },
      // An address with "broken" in it throws at once, which is how a test reaches the failure to
      // open. Any other source starts unloaded at position 0.
      replace(uri) {
        if (uri.includes("broken")) throw new Error("no such source");
        Object.assign(audio, { source: uri, position: 0 });
        status = { ...status, isLoaded: false };
      },
      // isPlaying holds the last order given, the status what the phone has told. Before loading,
      // a play sets only the first, so a test must report the start itself.
      play() {
        audio.isPlaying = true;
        if (status.isLoaded) audio.report({ playing: true });
      },
      // Reporting only when the status was playing ends the loop in which a status makes the
      // player pause and the pause makes a new status.
      pause() {
        audio.isPlaying = false;
        if (status.playing) audio.report({ playing: false });
      },
      async seekTo(seconds) {
        audio.position = seconds;
      },
      setPlaybackRate(rate) {
        audio.rate = rate;
      },
      getStatus: () => status,
      showNowPlaying: () => undefined,
      release() {
        audio.isReleased = true;
      },
    };
    mockAudios.push(audio);
    return audio;
  },
}));
/**
 * Counts holds that haven't been given back. It isn't reset between tests, so it relies on the
 * closing in afterEach to return to 0.
 */
let mockScreenHolds = 0;
jest.mock("@/platform/keep-awake", () => ({
  keepScreenOn: () => {
    mockScreenHolds += 1;
    return () => (mockScreenHolds -= 1);
  },
}));
/**
 * The mock reads the answer at each call, so a test can put in an open promise and keep a voice
 * between its press and its sound.
 */
const mockMode = { answer: Promise.resolve() };
jest.mock("@/platform/audio-mode", () => ({ setAudioMode: () => mockMode.answer }));
jest.mock("@/platform/app-state");
jest.mock("@/platform/files", () => ({ fileExists: (uri: string) => !uri.includes("gone") }));
jest.mock("@/platform/secure-storage", () => ({
  secureStorage: { getItem: async () => null, setItem: async () => undefined },
}));
const { changeAppPhase } = jest.requireMock<typeof AppState>("@/platform/app-state");

/**
 * Moves the fake clock and lets promise callbacks run on the way; with 0 it only lets waiting
 * promises go on, along with timers already due.
 */
const settle = (ms = 0) => jest.advanceTimersByTimeAsync(ms);
const opened: { close: () => void }[] = [];

function showVoice(
  id: string,
  order = 0,
  url = `https://portal.test/${id}.m4a?signed=1`,
  conversationId = "room",
) {
  const player = createVoicePlayer(id);
  const leave = player.show({ url, durationSec: 10, conversationId, order });
  // Leaving comes first, so that the voice is out of the order and waits for no handover itself
  // when closing its player may hand the sound on.
  const close = () => {
    leave();
    player.close();
  };
  opened.push({ close });
  return { ...player, close };
}

/** The phone's player that was made last. */
function lastAudio(): FakeAudio {
  const audio = mockAudios.at(-1);
  if (!audio) throw new Error("nothing was played");
  return audio;
}

async function playVoice(id: string, order = 0) {
  const player = showVoice(id, order);
  player.press();
  await settle();
  const audio = lastAudio();
  // The fake doesn't load by itself. The reported 12 seconds also replace the 10 that the voice
  // was shown with.
  audio.report({ isLoaded: true, playing: true, duration: 12 });
  return { player, audio };
}

let warn: jest.SpyInstance;
beforeEach(() => {
  jest.useFakeTimers();
  warn = jest.spyOn(console, "warn").mockImplementation(() => undefined);
  // Emptied in place, because the mock's factory pushes into this very array.
  mockAudios.length = 0;
  mockMode.answer = Promise.resolve();
});
afterEach(() => {
  // splice empties the list and hands its content to the loop. Voices a test has closed are closed
  // again here, so closing twice must do no harm. It happens before the real timers return, while
  // the players' timers are still fake ones.
  for (const player of opened.splice(0)) player.close();
  setRecordingActive(false);
  jest.useRealTimers();
  jest.restoreAllMocks();
});

test("only a played voice takes a player of the phone, and gives it back", async () => {
  const voices = ["one", "two", "three"].map((id) => showVoice(id));
  expect(mockAudios).toHaveLength(0);
  voices[1]?.press();
  await settle();
  expect(mockAudios).toMatchObject([{ source: "https://portal.test/two.m4a?signed=1", isPlaying: true }]);
  voices[1]?.close();
  expect(mockAudios).toMatchObject([{ isPlaying: false, isReleased: true }]);
});

test("in a room that stands open twice a voice sounds once, and the lower one keeps its order", async () => {
  const lower = await playVoice("twice-1", 1);
  showVoice("twice-2", 2);
  const upper = [await playVoice("twice-1", 1), { player: showVoice("twice-2", 2) }];
  expect(lower.audio.isPlaying).toBe(false);
  // Both rooms use the same two ids, so closing the upper pair must not strike the lower pair from
  // the order.
  for (const { player } of upper) player.close();

  lower.player.press();
  await settle();
  lower.audio.report({ didJustFinish: true, playing: false });
  await settle();
  expect(lastAudio()).toMatchObject({ source: "https://portal.test/twice-2.m4a?signed=1", isPlaying: true });
});

test("a voice that starts stops the other; the button pauses and goes on", async () => {
  const first = await playVoice("one");
  const second = await playVoice("two");
  expect([first.audio.isPlaying, second.audio.isPlaying, mockScreenHolds]).toEqual([false, true, 1]);
  second.player.press();
  expect([second.audio.isPlaying, mockScreenHolds]).toEqual([false, 0]);
  // The first voice is still loaded, so the press resumes it. The count of 2 proves that no
  // further phone player was made.
  first.player.press();
  await settle();
  expect([first.audio.isPlaying, mockAudios.length]).toEqual([true, 2]);
});

test("a finished voice returns to its start and the next unheard one follows", async () => {
  const last = showVoice("last", 3);
  const next = showVoice("next", 2);
  // Order 1.5 would come right after 1 if the room didn't count. The others are shown last before
  // next, so the order number has to decide and not the sequence of showing.
  const elsewhere = showVoice("elsewhere", 1.5, undefined, "room below");
  const { player, audio } = await playVoice("first", 1);
  audio.report({ playing: false, currentTime: 12, didJustFinish: true });
  await settle();
  expect([audio.isPlaying, audio.position]).toEqual([false, 0]);
  const isStarted = [next, last, elsewhere].map((voice) => voice.get().loadRequested);
  expect(isStarted).toEqual([true, false, false]);
  next.close();
  // A finished voice stays loaded at 0, so this press plays it again without a load.
  player.press();
  await settle();
  expect(audio.isPlaying).toBe(true);
});

test.each<[string, () => void]>([
  ["a recording", () => announceAudioStart("recording")],
  ["a ringtone", () => announceAudioStart("ringtone")],
  ["another voice", () => showVoice("other").press()],
  ["the background", () => changeAppPhase("background")],
])("%s silences a voice, also one that is about to start", async (_, interrupt) => {
  const playing = await playVoice("playing");
  interrupt();
  expect(playing.audio.isPlaying).toBe(false);

  let answer = () => {};
  // With the mode's answer held back, the voice below has asked for its turn but has not yet been
  // told to play.
  mockMode.answer = new Promise((resolve) => (answer = resolve));
  showVoice("starting").press();
  // Taken before the interruption, since another voice would add a newer fake to the end of the
  // list.
  const audio = lastAudio();
  interrupt();
  answer();
  await settle();
  expect(audio.isPlaying).toBe(false);
});

test("nothing plays into a recording, a retry neither", async () => {
  const player = showVoice("one");
  const failed = await playVoice("two");
  failed.audio.report({ isLoaded: false, playing: false, error: "404" });
  expect(failed.player.get().errorText).toBe("Не получилось загрузить запись");
  expect(failed.audio.isPlaying).toBe(false);
  setRecordingActive(true);
  for (const { press, get } of [player, failed.player]) {
    press();
    await settle(1000);
    // The second press restarts the notice's 1500 ms. Pressed at 0 and 1000, it still shows at
    // 2000, when the first timer would have ended it, and is gone at 2500.
    press();
    await settle(1000);
    expect(get().recordingNotice).toBe(true);
    await settle(500);
    expect(get().recordingNotice).toBe(false);
  }
  // A seek on an unloaded voice would start it, so it has to ask about the recording too. The list
  // still holds just the failed voice's player.
  player.seek(0.5);
  expect(mockAudios.map(({ isPlaying }) => isPlaying)).toEqual([false]);
  setRecordingActive(false);
  // After a failure a press loads anew instead of resuming, which clears the error and reuses the
  // same phone player.
  failed.player.press();
  await settle();
  expect(failed.player.get()).toMatchObject({ errorText: null, loadRequested: true });
  expect(failed.audio.isPlaying).toBe(true);
});

test("a load that takes too long is told, and no sound follows it", async () => {
  const player = showVoice("slow");
  player.press();
  // One millisecond short of the 12,000 ms limit the voice still counts as loading.
  await settle(11_999);
  expect(isVoiceBusy(player.get())).toBe(true);
  await settle(1);
  expect(player.get().errorText).toBe("Не получилось загрузить запись");
  // The failure gave up the turn, so a late load changes the status but leads to no play.
  lastAudio().report({ isLoaded: true });
  await settle();
  expect(lastAudio().isPlaying).toBe(false);
});

test("an own recording plays from the phone until its file has gone", async () => {
  const url = "https://portal.test/own.m4a";
  registerLocalVoiceFile(`${url}?signed=1`, "file:///own.m4a", 3);
  const player = showVoice("own", 0, `${url}?signed=2`);
  player.press();
  // Well past the 12 seconds without a loaded report: a local file gets no load timer, so no error
  // appears.
  await settle(20_000);
  expect(lastAudio().source).toBe("file:///own.m4a");
  expect(player.get().errorText).toBeNull();

  // The signature in the query doesn't count, so this replaces the entry made above. The missing
  // file then makes the player fall back to the address, forget the entry and warn once.
  registerLocalVoiceFile(url, "file:///gone.m4a", 3);
  showVoice("again", 0, url).press();
  expect(lastAudio().source).toBe(url);
  expect(getLocalVoiceFile(url)).toBeNull();
  expect(warn).toHaveBeenCalledTimes(1);

  const broken = showVoice("broken");
  broken.press();
  expect(broken.get().errorText).toBe("Не удалось открыть запись");
});

test("a touch on the bars starts there at its end, or moves what is loaded", async () => {
  const player = showVoice("one");
  player.drag(0.2);
  expect(mockAudios).toEqual([]);
  player.seek(0.5);
  await settle();
  expect(lastAudio()).toMatchObject({ position: 5, isPlaying: true });
  // Ignored, as the voice is still loading: the position stays at half of the shown 10 seconds.
  player.seek(0.9);
  expect(lastAudio().position).toBe(5);
  // The reported duration now wins over the shown one: 0.9 of 20 is 18, and 0.1 is 2.
  lastAudio().report({ isLoaded: true, duration: 20 });
  player.seek(0.9);
  expect(lastAudio().position).toBe(18);
  player.drag(0.1);
  expect(lastAudio().position).toBe(2);
});

test("the system can't start a voice again that has given way", async () => {
  const { player, audio } = await playVoice("before the call");
  const resume = () => audio.report({ playing: true });
  const goOn = async () => {
    player.press();
    await settle();
    expect(audio.isPlaying).toBe(true);
  };
  for (const giveWay of [
    player.press,
    () => changeAppPhase("background"),
    () => announceAudioStart("recording"),
    () => showVoice("next").press(),
  ]) {
    giveWay();
    // Set by hand, because report changes only the status, whereas the system would have made the
    // phone sound as well.
    audio.isPlaying = true;
    resume();
    expect([audio.isPlaying, player.get().status.playing]).toEqual([false, false]);
    await goOn();
  }
  // A pause that nobody asked for leaves the turn with the voice, so here the system may start it
  // again.
  audio.report({ playing: false });
  resume();
  expect([audio.isPlaying, player.get().status.playing]).toEqual([true, true]);
});

test.each(["before", "after"])(
  "who hears the own voice go out hears it on: the sent one is shown %s",
  async (when) => {
    const url = `https://portal.test/${when}.m4a`;
    const sending = showVoice("pending:1-att-0", 1, url);
    sending.press();
    await settle();
    lastAudio().report({ isLoaded: true, playing: true, currentTime: 3 });
    if (when === "after") sending.close();
    // The signed address differs from the pending one but names the same recording, so showing it
    // picks up the sound at 3 seconds in a phone player of its own.
    const sent = showVoice("a1", 1, `${url}?signed=1`);
    if (when === "before") sending.close();
    await settle();
    expect(lastAudio()).toMatchObject({ position: 3, isPlaying: true, isReleased: false });
    expect(sent.get().loadRequested).toBe(true);

    // Leaving the room ends it.
    sent.close();
    expect(showVoice("a1", 1, url).get().loadRequested).toBe(false);
  },
);

test("the speed is one for all voices, also for the one that plays", async () => {
  const { audio } = await playVoice("one");
  // The playing voice hears of it through its subscription, the next one reads it just before it
  // plays. Nothing sets the speed back, so a test added below would start at 1.5.
  await setVoiceSpeed(1.5);
  expect(audio.rate).toBe(1.5);
  expect((await playVoice("two")).audio.rate).toBe(1.5);
});
