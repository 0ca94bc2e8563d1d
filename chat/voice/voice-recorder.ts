import type { ChatApi } from "../chat-api";
import { toVoiceAttachmentInput } from "../composer/composer-rules";
import type { ChatAttachmentInput } from "../records";
import { describeVoiceUploadError, discardRecording, uploadRecording } from "./upload-recording";
import { stopActiveVoicePlayback } from "./voice-playback";
import {
  INITIAL_VOICE_RECORDER_STATE,
  reduceVoiceRecorder,
  type VoiceRecorderAction,
  type VoiceRecorderState,
} from "./voice-recorder-state";
import {
  canRecordVoice,
  recordedSeconds,
  setRecordingActive,
  shouldAutoStopRecording,
  shouldCancelRecordingForAppState,
  shouldInterruptForIncomingCall,
  VOICE_RECORD_MAX_SECONDS,
  VOICE_RECORDING_OPTIONS,
} from "./voice-recording-rules";
import { downsampleWaveform, normalizeMeteringLevel } from "./voice-waveform";

import type { ChatCallPhase } from "@/calls/call-context";
import { applyRecordingAudioMode, ensurePlaybackAudioMode } from "@/media/audio-modes";
import { currentAppPhase, onAppPhaseChange, type AppPhase } from "@/platform/app-state";
import { createAudioRecorder, requestMicrophone, type AudioRecorder } from "@/platform/audio-recorder";
import { keepScreenOn } from "@/platform/keep-awake";
import { announceAudioStart } from "@/shell/audio/audio-arbiter";
import { settleWithin } from "@/shell/settle-within";
import { createStore, type ReadableStore } from "@/shell/store";
import { confirmTap } from "@/shell/ui/haptics";

const POLL_MS = 150;
const BACKGROUND_NOTICE_MS = 3000;
const RETURN_FROM_PROMPT_MS = 2000;

export type VoiceRecorderView = VoiceRecorderState & {
  /** The loudness so far, from 0 to 100. */
  levels: readonly number[];
  micDenied: boolean;
  /** The app was left during a recording, which ended it. */
  backgroundNotice: boolean;
};

export type VoiceRecorderListeners = {
  onSent: (voice: ChatAttachmentInput) => void;
  /** A voice message was lost and the recorder itself can't say so any more. */
  onUploadFailed: (message: string) => void;
  onRecordingChange?: (recording: boolean, elapsedSec: number) => void;
};

export type VoiceRecorder = ReadableStore<VoiceRecorderView> & {
  listen(listeners: VoiceRecorderListeners): void;
  /** The result ends whatever records; an upload under way goes on. */
  open(): () => void;
  /** The microphone button. */
  start(): Promise<void>;
  /** The stop button. */
  stop(): void;
  cancel(): void;
  dismissError(): void;
  /** The member goes to allow the microphone: on their return its button is back. */
  leaveForSettings(): void;
  setCallPhase(phase: ChatCallPhase): void;
  /** The room is no longer the screen in front. */
  blur(): void;
};

type Start = { isPrompting: boolean };
type Recording = { recorder: AudioRecorder; levels: number[]; durationMs: number; releaseScreen: () => void };

const IDLE: VoiceRecorderView = {
  ...INITIAL_VOICE_RECORDER_STATE,
  levels: [],
  micDenied: false,
  backgroundNotice: false,
};

/** Records voice messages in one conversation. Whatever ends a start or a recording takes it away first. */
export function createVoiceRecorder(conversationId: string, chatApi: Pick<ChatApi, "upload">): VoiceRecorder {
  const view = createStore(IDLE);
  let listeners: VoiceRecorderListeners | null = null;
  let callPhase: ChatCallPhase = "idle";
  let isOpen = false;
  let starting: Start | null = null;
  let recording: Recording | null = null;
  /** The upload that the phase "uploading" stands for. */
  let shownUpload: object | null = null;
  let isNoticeOwed = false;
  let isInSettings = false;
  let pollTimer: ReturnType<typeof setInterval> | undefined;
  let noticeTimer: ReturnType<typeof setTimeout> | undefined;

  function change(part: Partial<VoiceRecorderView>): void {
    const before = view.get();
    const now = { ...before, ...part };
    view.set(now);
    if (now.phase !== before.phase || now.elapsedSec !== before.elapsedSec) tellRecording();
  }

  function tellRecording(): void {
    const { phase, elapsedSec } = view.get();
    listeners?.onRecordingChange?.(phase === "recording", elapsedSec);
  }

  const dispatch = (action: VoiceRecorderAction) => change(reduceVoiceRecorder(view.get(), action));

  async function start(): Promise<void> {
    if (starting || view.get().phase !== "idle" || !canRecordVoice(callPhase)) return;
    const own: Start = { isPrompting: true };
    starting = own;
    const isWanted = () => starting === own;
    let recorder: AudioRecorder | null = null;
    try {
      const isAllowed = await requestMicrophone();
      if (!isWanted()) return;
      change({ micDenied: !isAllowed });
      const canGoOn = isAllowed && (await isBackFromPrompt());
      if (!isWanted()) return;
      if (!canGoOn) return abandonStart();
      own.isPrompting = false;
      announceAudioStart("recording");
      await applyRecordingAudioMode();
      if (!isWanted()) return;
      recorder = createAudioRecorder(VOICE_RECORDING_OPTIONS);
      await recorder.prepare();
      if (!isWanted()) return;
      recorder.record(VOICE_RECORD_MAX_SECONDS);
      begin(recorder);
    } catch {
      if (!isWanted()) return;
      abandonStart();
      dispatch({ type: "startFailed", message: "Микрофон недоступен" });
    } finally {
      if (recorder && recorder !== recording?.recorder) void discardRecording(recorder);
    }
  }

  function abandonStart(): void {
    if (!starting) return;
    starting = null;
    void ensurePlaybackAudioMode();
  }

  function begin(recorder: AudioRecorder): void {
    starting = null;
    // A screen that goes dark sends the app to the background, and the recording would end there.
    recording = { recorder, levels: [], durationMs: 0, releaseScreen: keepScreenOn() };
    pollTimer = setInterval(poll, POLL_MS);
    stopActiveVoicePlayback();
    setRecordingActive(true);
    change({ ...reduceVoiceRecorder(view.get(), { type: "start" }), levels: [], backgroundNotice: false });
    confirmTap();
  }

  function poll(): void {
    if (!recording) return;
    const { isRecording, durationMs, metering } = recording.recorder.report();
    if (!isRecording) return void stopAndSend();
    recording.durationMs = durationMs;
    if (metering !== undefined) recording.levels.push(normalizeMeteringLevel(metering));
    const elapsedSec = Math.floor(durationMs / 1000);
    change({
      ...reduceVoiceRecorder(view.get(), { type: "tick", elapsedSec }),
      levels: [...recording.levels],
    });
    if (shouldAutoStopRecording(elapsedSec)) void stopAndSend();
  }

  /** Whoever takes the recording decides what becomes of it; for everybody after that there is none. */
  function takeRecording(): Recording | null {
    const taken = recording;
    if (!taken) return null;
    recording = null;
    clearInterval(pollTimer);
    taken.releaseScreen();
    setRecordingActive(false);
    void ensurePlaybackAudioMode();
    return taken;
  }

  /** False when nothing was being recorded. */
  function dropRecording(): boolean {
    const taken = takeRecording();
    if (taken) void discardRecording(taken.recorder);
    return taken !== null;
  }

  function cancel(): boolean {
    const isDropped = dropRecording();
    if (isDropped) dispatch({ type: "cancel" });
    return isDropped;
  }

  async function stopAndSend(): Promise<void> {
    const taken = takeRecording();
    if (!taken) return;
    const { recorder, levels } = taken;
    const upload = {};
    shownUpload = upload;
    dispatch({ type: "stop" });
    const seconds = recordedSeconds(recorder.report().durationMs / 1000, taken.durationMs);
    const file = await recorder.stop().catch(() => null);
    if (!file) return tellFailure(upload, "Запись не сохранилась");
    const result = await uploadRecording(chatApi, conversationId, file);
    if (result === "failed") return tellFailure(upload, describeVoiceUploadError());
    // Whoever holds the phone now must not hear of it.
    if (result === "signed out") return;
    if (shownUpload === upload) dispatch({ type: "sent" });
    listeners?.onSent(toVoiceAttachmentInput(result, seconds, downsampleWaveform(levels)));
  }

  /** An upload outlives a call, the next recording and the control, so its failure may find the place taken. */
  function tellFailure(upload: object, message: string): void {
    const { phase, micDenied } = view.get();
    if (shownUpload === upload) dispatch({ type: "failed", message });
    else if (isOpen && phase === "idle" && !starting && !micDenied)
      dispatch({ type: "startFailed", message });
    else listeners?.onUploadFailed(message);
  }

  function interrupt(): void {
    dropRecording();
    shownUpload = null;
    dispatch({ type: "interrupt" });
  }

  function onAppPhase(phase: AppPhase): void {
    if (shouldCancelRecordingForAppState(phase)) {
      if (!starting?.isPrompting) abandonStart();
      if (cancel()) isNoticeOwed = true;
      return;
    }
    if (phase !== "active") return;
    if (isInSettings) change({ micDenied: false });
    isInSettings = false;
    if (isNoticeOwed) {
      isNoticeOwed = false;
      change({ backgroundNotice: true });
      clearTimeout(noticeTimer);
      noticeTimer = setTimeout(() => change({ backgroundNotice: false }), BACKGROUND_NOTICE_MS);
    }
  }

  return {
    get: view.get,
    subscribe: view.subscribe,
    listen(newListeners) {
      listeners = newListeners;
    },
    open() {
      isOpen = true;
      tellRecording();
      const stopListening = onAppPhaseChange(onAppPhase);
      return () => {
        isOpen = false;
        stopListening();
        clearTimeout(noticeTimer);
        abandonStart();
        dropRecording();
        shownUpload = null;
        isNoticeOwed = false;
        change(IDLE);
      };
    },
    start,
    stop() {
      if (recording) void stopAndSend();
    },
    cancel: () => void cancel(),
    dismissError: () => dispatch({ type: "dismiss" }),
    leaveForSettings() {
      isInSettings = true;
    },
    setCallPhase(phase) {
      callPhase = phase;
      if (!canRecordVoice(phase)) abandonStart();
      if (shouldInterruptForIncomingCall(phase)) interrupt();
    },
    blur() {
      abandonStart();
      cancel();
    },
  };
}

/** On Android a permission prompt sends the app to the background, and the answer can come before it is back. */
async function isBackFromPrompt(): Promise<boolean> {
  if (!shouldCancelRecordingForAppState(currentAppPhase())) return true;
  let stopListening = () => {};
  const back = new Promise<void>((resolve) => {
    stopListening = onAppPhaseChange((phase) => {
      if (!shouldCancelRecordingForAppState(phase)) resolve();
    });
  });
  const isBack = await settleWithin(back, RETURN_FROM_PROMPT_MS);
  stopListening();
  return isBack !== undefined;
}
