import { formatVoiceTime } from "./voice-progress";
import {
  INITIAL_VOICE_RECORDER_STATE as idle,
  reduceVoiceRecorder,
  type VoiceRecorderAction,
  type VoiceRecorderState,
} from "./voice-recorder-state";
import { canRecordVoice, recordedSeconds, shouldAutoStopRecording } from "./voice-recording-rules";
import { downsampleWaveform, normalizeMeteringLevel } from "./voice-waveform";

const recording: VoiceRecorderState = { phase: "recording", elapsedSec: 5, error: null };
const uploading: VoiceRecorderState = { phase: "uploading", elapsedSec: 5, error: null };
const failed: VoiceRecorderState = { phase: "error", elapsedSec: 0, error: "ой" };
const started: VoiceRecorderState = { phase: "recording", elapsedSec: 0, error: null };

/** From idle, recording, uploading and error; null where nothing changes. */
test.each<[VoiceRecorderAction, (VoiceRecorderState | null)[]]>([
  [{ type: "start" }, [started, null, null, started]],
  [{ type: "tick", elapsedSec: 6 }, [null, { ...recording, elapsedSec: 6 }, null, null]],
  [{ type: "cancel" }, [null, idle, null, null]],
  [{ type: "stop" }, [null, uploading, null, null]],
  [{ type: "sent" }, [null, null, idle, null]],
  [{ type: "failed", message: "ой" }, [null, null, failed, null]],
  [{ type: "startFailed", message: "ой" }, [failed, null, null, null]],
  [{ type: "dismiss" }, [null, null, null, idle]],
  [{ type: "interrupt" }, [null, idle, idle, null]],
])("the recorder on %j", (action, expected) => {
  const states = [idle, recording, uploading, failed];
  const changed = states.map((state) => {
    const next = reduceVoiceRecorder(state, action);
    return next === state ? null : next;
  });
  expect(changed).toEqual(expected);
});

test("no recording during a call, none longer than ten minutes, none shorter than a second", () => {
  const phases = ["idle", "incoming", "outgoing", "connecting", "active", "ended"] as const;
  expect(phases.filter(canRecordVoice)).toEqual(["idle", "ended"]);
  expect([599, 600].map((seconds) => shouldAutoStopRecording(seconds))).toEqual([false, true]);
  expect([recordedSeconds(0.3, 0), recordedSeconds(0, 2500), recordedSeconds(7.4, 0)]).toEqual([1, 3, 7]);
});

test("loudness becomes at most forty levels", () => {
  expect([-160, -50, -25, -12.3, 3, NaN, undefined].map(normalizeMeteringLevel)).toEqual([
    0, 0, 50, 75, 100, 0, 0,
  ]);
  expect(downsampleWaveform([])).toEqual(Array(40).fill(30));
  expect(downsampleWaveform([1, 2, 3])).toEqual([1, 2, 3]);
  const levels = Array.from({ length: 41 }, (_, index) => index);
  expect(downsampleWaveform(levels)).toEqual([...levels.slice(0, 39), 40]);
  expect(downsampleWaveform([0, 1, 2, 3, 4], 2)).toEqual([1, 3]);
});

test.each([
  [-3, "0:00"],
  [5, "0:05"],
  [59.5, "1:00"],
  [3599, "59:59"],
  [3599.6, "1:00:00"],
  [3725, "1:02:05"],
])("%d s", (seconds, text) => {
  expect(formatVoiceTime(seconds)).toBe(text);
});
