import { isPendingMessage } from "../room/room-messages";
import { canonicalVoiceUrlKey, forgetLocalVoiceFile, getLocalVoiceFile } from "./local-voice-files";
import { awaitHandover, handOverVoice } from "./voice-handover";
import {
  markVoiceFinished,
  registerVoiceOrder,
  releaseVoicePlayback,
  requestVoicePlayback,
  type VoicePlace,
} from "./voice-playback";
import { timeFromRatio } from "./voice-progress";
import { isRecordingActive } from "./voice-recording-rules";
import { voiceSpeedStore } from "./voice-speed";

import { ensurePlaybackAudioMode } from "@/media/audio-modes";
import { createAudioPlayer, type AudioPlayer, type AudioPlayerStatus } from "@/platform/audio-player";
import { fileExists } from "@/platform/files";
import { keepScreenOn } from "@/platform/keep-awake";
import { createStore, type ReadableStore } from "@/shell/store";

const STATUS_INTERVAL_MS = 200;
const LOAD_LIMIT_MS = 12_000;
const RECORDING_NOTICE_MS = 1500;
const LOAD_FAILED = "Не получилось загрузить запись";
const OPEN_FAILED = "Не удалось открыть запись";

export type VoicePlayerView = {
  status: AudioPlayerStatus;
  loadRequested: boolean;
  errorText: string | null;
  /** The member asked for sound while a voice message is being recorded. */
  recordingNotice: boolean;
};

export type Voice = VoicePlace & { url: string; durationSec: number };

export type VoicePlayer = ReadableStore<VoicePlayerView> & {
  /** Takes part in the continuation from voice to voice until the result is called. */
  show(voice: Voice): () => void;
  /** The play button. */
  press(): void;
  /** To a place from 0 to 1; a voice that isn't loaded yet starts there. */
  seek(ratio: number): void;
  /** The finger is still on its way: a voice that isn't loaded yet waits for its end. */
  drag(ratio: number): void;
  pause(): void;
  /** Goes silent and gives the phone's player back. */
  close(): void;
};

const UNLOADED: VoicePlayerView = {
  status: {
    isLoaded: false,
    playing: false,
    isBuffering: false,
    currentTime: 0,
    duration: 0,
    didJustFinish: false,
    error: null,
  },
  loadRequested: false,
  errorText: null,
  recordingNotice: false,
};

export function isVoiceBusy({ loadRequested, status, errorText }: VoicePlayerView): boolean {
  return loadRequested && !status.isLoaded && errorText === null;
}

export function voiceDuration({ status }: VoicePlayerView, durationSec: number): number {
  return status.duration > 0 ? status.duration : durationSec;
}

/** The recording on the phone, or the address when the file has gone. */
export function resolveVoicePlaybackSource(
  remoteUrl: string,
  localUri: string | null,
  exists: (uri: string) => boolean,
): { source: string; isLocal: boolean } {
  try {
    if (localUri && exists(localUri)) return { source: localUri, isLocal: true };
  } catch {
    // A file that can't be looked at can't be played.
  }
  return { source: remoteUrl, isLocal: false };
}

/** One voice message. The phone's player is made when it is first played: a long room shows hundreds. */
export function createVoicePlayer(id: string): VoicePlayer {
  const view = createStore(UNLOADED);
  const change = (part: Partial<VoicePlayerView>) => view.set({ ...view.get(), ...part });
  let voice: Voice = { url: "", durationSec: 0, conversationId: "", order: 0 };
  let audio: AudioPlayer | null = null;
  let stopFollowingSpeed = () => {};
  let loadTimer: ReturnType<typeof setTimeout> | undefined;
  let noticeTimer: ReturnType<typeof setTimeout> | undefined;
  let releaseScreen: (() => void) | null = null;
  /** No other sound has taken over since this voice was last to play. */
  let hasTurn = false;
  let endHandled = false;

  const warn = (text: string, details: object) =>
    console.warn(`[voice] ${text}`, { url: canonicalVoiceUrlKey(voice.url), ...details });
  const applySpeed = () => audio?.setPlaybackRate(voiceSpeedStore.get());

  function openAudio(): AudioPlayer {
    if (audio) return audio;
    stopFollowingSpeed = voiceSpeedStore.subscribe(applySpeed);
    return (audio = createAudioPlayer(onStatus, STATUS_INTERVAL_MS));
  }

  /** A screen that goes dark sends the app to the background, where the voice would fall silent. */
  function followScreen(playing: boolean): void {
    if (playing) {
      releaseScreen ??= keepScreenOn();
    } else {
      releaseScreen?.();
      releaseScreen = null;
    }
  }

  function stop(): void {
    hasTurn = false;
    audio?.pause();
  }

  function pause(): void {
    // Without it the turn may be that of the same voice in a room below.
    if (hasTurn) releaseVoicePlayback(id);
    stop();
  }

  /** A shown failure has no pause button, so no sound may come after it. */
  function fail(errorText: string): void {
    clearTimeout(loadTimer);
    change({ errorText });
    pause();
  }

  function load(startAt = 0): void {
    change({ ...UNLOADED, loadRequested: true });
    const { url } = voice;
    const localUri = getLocalVoiceFile(url);
    const { source, isLocal } = resolveVoicePlaybackSource(url, localUri, fileExists);
    if (localUri && !isLocal) {
      warn("локальный файл числился в реестре, но пропал с диска", {});
      forgetLocalVoiceFile(url);
    }
    clearTimeout(loadTimer);
    try {
      openAudio().replace(source);
    } catch (error) {
      warn("player.replace бросил исключение", { isLocal, error });
      return fail(OPEN_FAILED);
    }
    if (!isLocal) {
      loadTimer = setTimeout(() => {
        warn("загрузка не уложилась в таймаут", { timeoutMs: LOAD_LIMIT_MS });
        fail(LOAD_FAILED);
      }, LOAD_LIMIT_MS);
    }
    if (startAt > 0) seekTo(startAt);
    void startPlayback();
  }

  async function startPlayback(): Promise<void> {
    requestVoicePlayback(id, stop);
    hasTurn = true;
    await ensurePlaybackAudioMode();
    // Another sound, a recording, the background or a failure may have taken the turn meanwhile.
    if (!hasTurn) return;
    applySpeed();
    audio?.play();
  }

  function seekTo(seconds: number): void {
    audio?.seekTo(seconds).catch(() => undefined);
  }

  /** False while a voice message is being recorded: the sound would be heard in it. */
  function mayPlay(): boolean {
    if (!isRecordingActive()) return true;
    clearTimeout(noticeTimer);
    noticeTimer = setTimeout(() => change({ recordingNotice: false }), RECORDING_NOTICE_MS);
    change({ recordingNotice: true });
    return false;
  }

  function play(): void {
    if (!mayPlay() || isVoiceBusy(view.get())) return;
    const { loadRequested, errorText } = view.get();
    if (loadRequested && errorText === null) void startPlayback();
    else load();
  }

  function onStatus(status: AudioPlayerStatus): void {
    // After a phone call the system starts again whatever it had interrupted.
    if (status.playing && !hasTurn) return stop();
    if (status.isLoaded) clearTimeout(loadTimer);
    change({ status });
    followScreen(status.playing);
    if (status.error !== null && view.get().errorText === null) {
      warn("ошибка плеера", { reason: status.error });
      fail(LOAD_FAILED);
    }
    const hasEnded = status.didJustFinish && !endHandled;
    endHandled = status.didJustFinish;
    if (!hasEnded) return;
    pause();
    seekTo(0);
    markVoiceFinished(id);
  }

  function moveTo(ratio: number, startAt: (seconds: number) => void): void {
    const duration = voiceDuration(view.get(), voice.durationSec);
    if (duration <= 0 || isVoiceBusy(view.get())) return;
    const target = timeFromRatio(ratio, duration);
    if (view.get().loadRequested) seekTo(target);
    else startAt(target);
  }

  return {
    get: view.get,
    subscribe: view.subscribe,
    show(shown) {
      voice = shown;
      const stops = [registerVoiceOrder(id, shown, play), awaitHandover(shown.url, load)];
      return () => {
        for (const end of stops) end();
      };
    },
    press() {
      if (view.get().status.playing) pause();
      else play();
    },
    seek: (ratio) => moveTo(ratio, (seconds) => mayPlay() && load(seconds)),
    drag: (ratio) => moveTo(ratio, () => undefined),
    pause,
    close() {
      const { playing, currentTime } = view.get().status;
      clearTimeout(loadTimer);
      clearTimeout(noticeTimer);
      stopFollowingSpeed();
      pause();
      followScreen(false);
      audio?.release();
      audio = null;
      view.set(UNLOADED);
      if (playing && isPendingMessage({ id })) handOverVoice(voice.url, currentTime);
    },
  };
}
