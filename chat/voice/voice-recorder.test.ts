/*
 * Tests the voice recorder from the first press to the sent message, against a fake phone whose
 * state lives in mockPhone. A test can hold the phone's answer at one step of the start, interrupt
 * there and then release it, to see that nothing stays open. Uploads wait until the test finishes
 * them, so their result can arrive after the recorder was interrupted, reused or closed. What the
 * recorder tells is read from its state and from the callbacks collected by openRecorder.
 */
import type { ChatAttachmentInput, ChatUploadResult } from "../records";
import { getLocalVoiceFile } from "./local-voice-files";
import { createVoiceRecorder } from "./voice-recorder";
import { isRecordingActive, VOICE_RECORD_MAX_SECONDS } from "./voice-recording-rules";

import type * as AppState from "@/platform/__mocks__/app-state";
import type { AppPhase } from "@/platform/app-state";
import type { AudioMode } from "@/platform/audio-mode";
import type { AudioRecorder } from "@/platform/audio-recorder";
import { FormerMemberError } from "@/shell/api/api-client";

/** A phone whose every answer can be held back. */
const mockPhone = {
  isAllowed: true,
  canRecord: true,
  isRecordingMode: false,
  isScreenHeld: false,
  openMicrophones: 0,
  files: new Set<string>(),
  held: new Map<string, () => void>(),
  holding: "",
  recordingSince: null as number | null,
  limitMs: Infinity,
  metering: -25 as number | undefined,
  // Passes at once unless this step is the one being held; then it waits until the function stored
  // in held is called.
  async answer(step: string) {
    if (mockPhone.holding !== step) return;
    await new Promise<void>((resolve) => mockPhone.held.set(step, resolve));
  },
};

jest.mock("@/platform/app-state");
const { changeAppPhase } = jest.requireMock<typeof AppState>("@/platform/app-state");
jest.mock("@/platform/audio-mode", () => ({
  setAudioMode: async (mode: AudioMode) => {
    mockPhone.isRecordingMode = mode.allowsRecording;
    // Only the switch to recording can be held. The way back always answers, and the flag above
    // changes before the wait, so an abandoned start has a mode to undo.
    if (mode.allowsRecording) await mockPhone.answer("audio mode");
  },
}));
jest.mock("@/platform/files", () => ({
  readForUpload: async () => new Uint8Array(3),
  fileExists: (uri: string) => mockPhone.files.has(uri),
  fileSize: async () => 3,
  deleteFile: async (uri: string) => void mockPhone.files.delete(uri),
}));
jest.mock("@/platform/keep-awake", () => ({
  keepScreenOn: () => {
    mockPhone.isScreenHeld = true;
    return () => {
      mockPhone.isScreenHeld = false;
    };
  },
}));
jest.mock("@/platform/haptics", () => ({ playConfirmHaptic: async () => undefined }));
/**
 * Never reset, so no two recordings of this file share an address and a leftover can't pass for a
 * new one.
 */
let mockRecordings = 0;
jest.mock("@/platform/audio-recorder", () => ({
  requestMicrophone: async () => {
    await mockPhone.answer("permission");
    return mockPhone.isAllowed;
  },
  createAudioRecorder: (): AudioRecorder => {
    const uri = `file:///recording-${(mockRecordings += 1)}.m4a`;
    let isOpen = false;
    // Jest's fake timers also move Date.now, so the length follows the time a test settles.
    const elapsed = () => (mockPhone.recordingSince === null ? 0 : Date.now() - mockPhone.recordingSince);
    return {
      async prepare() {
        isOpen = true;
        // The microphone and the file exist before the answer comes, so a start given up at this
        // step has both to clean up.
        mockPhone.openMicrophones += 1;
        mockPhone.files.add(uri);
        await mockPhone.answer("prepare");
      },
      record(maxSeconds) {
        // Thrown after prepare has opened the microphone, so the failure has to close it again.
        if (!mockPhone.canRecord) throw new Error("busy");
        mockPhone.recordingSince = Date.now();
        mockPhone.limitMs = maxSeconds * 1000;
      },
      report: () =>
        isOpen && elapsed() < mockPhone.limitMs
          ? { isRecording: true, durationMs: elapsed(), metering: mockPhone.metering }
          : { isRecording: false, durationMs: 0 },
      async stop() {
        // Counted down once per opening, so a second stop can't hide another microphone left open.
        // The file is returned for as long as it exists.
        if (isOpen) mockPhone.openMicrophones -= 1;
        isOpen = false;
        return mockPhone.files.has(uri) ? { uri, mimeType: "audio/mp4" } : null;
      },
    };
  },
}));

const uploads: { conversationId: string; finish: (error?: Error) => void }[] = [];
const upload = (conversationId: string) =>
  new Promise<ChatUploadResult>((resolve, reject) => {
    // The number is taken before the push, so the first upload of a test is voice-0.
    const url = `https://portal.test/voice-${uploads.length}.m4a`;
    const result: ChatUploadResult = { kind: "voice", url, key: "k", mimeType: "audio/mp4", sizeBytes: 3 };
    uploads.push({ conversationId, finish: (error) => (error ? reject(error) : resolve(result)) });
  });

const closings: (() => void)[] = [];

function openRecorder() {
  const recorder = createVoiceRecorder("room", { upload });
  const sent: ChatAttachmentInput[] = [];
  const told: string[] = [];
  const onRecordingChange = jest.fn();
  // Listening starts before opening, so no callback is missed.
  recorder.listen({
    onSent: (voice) => sent.push(voice),
    onUploadFailed: (message) => told.push(message),
    onRecordingChange,
  });
  const close = recorder.open();
  closings.push(close);
  return { recorder, sent, told, onRecordingChange, close };
}

const settle = (ms = 0) => jest.advanceTimersByTimeAsync(ms);

async function release(step: string): Promise<void> {
  // Cleared first, so that a later call of the same step passes. The old entry stays in held until
  // the next test.
  mockPhone.holding = "";
  mockPhone.held.get(step)?.();
  await settle();
}

async function setAppPhase(phase: AppPhase): Promise<void> {
  changeAppPhase(phase);
  await settle();
}

function expectSilence(): void {
  expect(mockPhone.openMicrophones).toBe(0);
  expect([mockPhone.isRecordingMode, mockPhone.isScreenHeld]).toEqual([false, false]);
  expect(isRecordingActive()).toBe(false);
  expect([...mockPhone.files]).toEqual([]);
  // No upload may have begun either, so this fits only tests that end before sending.
  expect(uploads).toEqual([]);
}

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(console, "warn").mockImplementation(() => undefined);
  uploads.length = 0;
  mockPhone.files.clear();
  mockPhone.held.clear();
  // The mode, the screen hold and the count of microphones are not reset here: what one test
  // leaves open shows up in the next.
  Object.assign(mockPhone, { isAllowed: true, canRecord: true, holding: "", metering: -25 });
});
afterEach(async () => {
  for (const close of closings.splice(0)) close();
  // The app phase is shared too and must return to active. This needs the fake clock, so the real
  // timers come after it.
  await setAppPhase("active");
  jest.useRealTimers();
  jest.restoreAllMocks();
});

type Opened = ReturnType<typeof openRecorder>;
/**
 * Four ways of interrupting, run against a waiting start, a running recording and an upload under
 * way. The first two must end in silence, the third must still be sent.
 */
const waysOut: [string, (opened: Opened) => unknown][] = [
  ["leaving the room", ({ close }) => close()],
  ["another screen over the room", ({ recorder }) => recorder.blur()],
  ["an incoming call", ({ recorder }) => recorder.setCallPhase("incoming")],
  ["the background", () => setAppPhase("background")],
];

describe.each(waysOut)("%s", (_, leave) => {
  test.each(["permission", "audio mode", "prepare"])("ends a start that waits for %s", async (step) => {
    mockPhone.holding = step;
    const opened = openRecorder();
    // Not awaited, as the start can't finish while its step is held.
    void opened.recorder.start();
    await settle();
    // Proves that the start has really reached the held step; otherwise the case would pass
    // without testing anything.
    expect(mockPhone.held.size).toBe(1);
    await leave(opened);
    // The answer comes after the interruption, and the start must not go on with it.
    await release(step);
    await settle(5000);
    expectSilence();
    expect(opened.recorder.get().phase).toBe("idle");
    expect(opened.onRecordingChange).not.toHaveBeenCalledWith(true, expect.anything());
  });

  test("ends a recording", async () => {
    const opened = openRecorder();
    await opened.recorder.start();
    await settle(2000);
    expect(opened.recorder.get()).toMatchObject({ phase: "recording", elapsedSec: 1 });
    expect([mockPhone.openMicrophones, mockPhone.isScreenHeld, isRecordingActive()]).toEqual([1, true, true]);
    await leave(opened);
    await settle(5000);
    expectSilence();
    expect(opened.recorder.get().phase).toBe("idle");
    expect(opened.onRecordingChange).toHaveBeenLastCalledWith(false, 0);
  });
});

test("the permission prompt itself, which covers the app, doesn't end the start", async () => {
  mockPhone.holding = "permission";
  const { recorder } = openRecorder();
  void recorder.start();
  await setAppPhase("background");
  await release("permission");
  // Allowed, but the app is still in the background: the microphone opens only on the return.
  expect(mockPhone.openMicrophones).toBe(0);
  await setAppPhase("active");
  expect(recorder.get()).toMatchObject({ phase: "recording", backgroundNotice: false });
  recorder.cancel();
});

test("a refused microphone is told until the member has been to the settings, a broken one too", async () => {
  mockPhone.isAllowed = false;
  const refused = openRecorder();
  await refused.recorder.start();
  await setAppPhase("background");
  await setAppPhase("active");
  // Coming back without having gone to the settings keeps the notice. Only the trip announced by
  // leaveForSettings clears it.
  expect(refused.recorder.get()).toMatchObject({ phase: "idle", micDenied: true });
  expectSilence();
  refused.recorder.leaveForSettings();
  await setAppPhase("background");
  await setAppPhase("active");
  expect(refused.recorder.get().micDenied).toBe(false);

  Object.assign(mockPhone, { isAllowed: true, canRecord: false });
  const broken = openRecorder();
  await broken.recorder.start();
  await settle();
  expect(broken.recorder.get()).toMatchObject({ phase: "error", error: "Микрофон недоступен" });
  expectSilence();
});

test("a double press records once and sends once", async () => {
  const { recorder, sent } = openRecorder();
  void recorder.start();
  void recorder.start();
  // A recording of 400 ms is still sent with a duration of 1 second, as expected below.
  await settle(400);
  expect(mockPhone.openMicrophones).toBe(1);
  recorder.stop();
  recorder.stop();
  await settle();
  expect(uploads).toHaveLength(1);
  uploads[0]?.finish();
  await settle();
  expect(sent).toEqual([
    {
      kind: "voice",
      url: "https://portal.test/voice-0.m4a",
      key: "k",
      mimeType: "audio/mp4",
      sizeBytes: 3,
      durationSec: 1,
      waveform: [50, 50],
    },
  ]);
  expect(recorder.get().phase).toBe("idle");
  // The sent recording stays on the phone and is found under its address even with a signature
  // added.
  expect(getLocalVoiceFile("https://portal.test/voice-0.m4a?signed=1")).toMatch(/^file:/);
});

test("the recorder's own stop after ten minutes, the limit and the button send one message", async () => {
  const { recorder, sent } = openRecorder();
  await recorder.start();
  await settle(VOICE_RECORD_MAX_SECONDS * 1000 - 100);
  // Not awaited, so the button's stop falls close to the limit while the clock runs on, and
  // several reasons to stop meet in one recording.
  void settle(150).then(recorder.stop);
  await settle(1000);
  expect(uploads).toHaveLength(1);
  uploads[0]?.finish();
  await settle();
  expect(sent).toMatchObject([{ durationSec: 600, waveform: Array(40).fill(50) }]);
});

test("the return to the app tells why the recording has stopped, for three seconds", async () => {
  const { recorder } = openRecorder();
  await recorder.start();
  // Only the background ends a recording; this phase in between doesn't.
  await setAppPhase("other");
  expect(recorder.get().phase).toBe("recording");
  await setAppPhase("background");
  await setAppPhase("active");
  expect(recorder.get().backgroundNotice).toBe(true);
  await settle(3000);
  expect(recorder.get().backgroundNotice).toBe(false);
});

/** A recording whose upload is under way. */
async function uploadOne(opened: Opened): Promise<(error?: Error) => void> {
  await opened.recorder.start();
  await settle(1000);
  opened.recorder.stop();
  await settle();
  // The newest one, as a test may have several uploads open.
  const started = uploads.at(-1);
  if (!started) throw new Error("nothing is uploaded");
  return started.finish;
}

test.each(waysOut)("%s doesn't keep an upload from being sent", async (_, leave) => {
  const opened = openRecorder();
  const finish = await uploadOne(opened);
  // Here the recording is already on its way, so the interruption must neither drop it nor delay
  // onSent.
  await leave(opened);
  finish();
  await settle();
  expect(opened.sent).toHaveLength(1);
  expect(opened.recorder.get().phase).toBe("idle");
});

test("a failed upload deletes the recording and is always told", async () => {
  const opened = openRecorder();
  const { recorder, told } = opened;
  const message = "Не удалось отправить голосовое";
  // Expects the failure in the recorder's state, then dismisses it so that the next recording can
  // start.
  const expectTold = async (finish: (error?: Error) => void) => {
    finish(new Error("offline"));
    await settle();
    expect(recorder.get()).toMatchObject({ phase: "error", error: message });
    recorder.dismissError();
  };
  await expectTold(await uploadOne(opened));
  expect([...mockPhone.files]).toEqual([]);

  const interrupted = await uploadOne(opened);
  recorder.setCallPhase("incoming");
  expect(recorder.get().phase).toBe("idle");
  recorder.setCallPhase("ended");
  // The call had set the phase back to idle, yet the failure still appears as an error, as no
  // other recording stands in its way.
  await expectTold(interrupted);
  expect(told).toEqual([]);

  const first = await uploadOne(opened);
  recorder.setCallPhase("incoming");
  recorder.setCallPhase("ended");
  const second = await uploadOne(opened);
  // The second upload holds the phase now, so the first one's failure must leave it alone and goes
  // to onUploadFailed instead.
  first(new Error("offline"));
  await settle();
  expect(recorder.get().phase).toBe("uploading");
  expect(told).toEqual([message]);

  opened.close();
  // Once the recorder is closed, the callback is again the way to tell it.
  second(new Error("offline"));
  await settle();
  expect(told).toEqual([message, message]);
});

test("an upload that a sign-out ends is told to nobody", async () => {
  const opened = openRecorder();
  const finish = await uploadOne(opened);
  opened.close();
  // This error is kept quiet, but the file must be deleted as after any failed upload.
  finish(new FormerMemberError());
  await settle();
  expect(opened.told).toEqual([]);
  expect([...mockPhone.files]).toEqual([]);
});

test("a recording without a file is told", async () => {
  const { recorder } = openRecorder();
  await recorder.start();
  await settle(1000);
  // Without its file the fake's stop returns null, so there is nothing to upload.
  mockPhone.files.clear();
  recorder.stop();
  await settle();
  expect(recorder.get()).toMatchObject({ phase: "error", error: "Запись не сохранилась" });
  expect(uploads).toEqual([]);
});
