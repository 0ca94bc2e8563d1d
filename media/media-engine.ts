import { createListeningReports } from "./listening-reports";
import { describeMusicError, type MediaApi, type MediaTrack } from "./media-api";
import type { MediaPlayerOperations } from "./media-player-context";
import {
  clampPosition,
  currentTrack,
  INITIAL_PLAYER_STATE,
  isActive,
  playerReducer,
  skipBy,
  type NativePlaybackStatus,
  type PlayerAction,
  type PlayerState,
} from "./player-state";
import { createStreamAddress } from "./stream-address";

import type { AudioPlayer, NowPlaying } from "@/platform/audio-player";
import type { AudioOwner } from "@/shell/audio/audio-arbiter";
import { createStore, type ReadableStore } from "@/shell/store";

export type MediaEngineServices = {
  createPlayer(onStatus: (status: NativePlaybackStatus) => void): AudioPlayer;
  api: Pick<MediaApi, "streamUrl" | "heartbeat" | "stopListening">;
  /** Neither of the two fails. */
  ensureAudioMode(): Promise<void>;
  ensureChannel(): Promise<void>;
  announce(owner: AudioOwner): void;
  onYield(owner: AudioOwner, handler: (incoming: AudioOwner) => void): unknown;
  now(): number;
};

export type MediaEngine = ReadableStore<PlayerState> &
  MediaPlayerOperations & {
    /** What played is paused while a call has the sound, and comes back after it. */
    setCallBusy(busy: boolean): void;
  };

const PLAYBACK_FAILED = "Не удалось воспроизвести запись. Проверьте интернет и повторите.";
const LOAD_FAILED = "Не удалось включить запись. Повторите.";
/** A source that has played for so long since its reload is past what had broken it. */
const RECOVERED_AFTER_SEC = 5;
/** By then the call that rings has made itself known, unless it is over. */
const CALL_KNOWN_AFTER_MS = 2000;

/** Plays music and audiobooks, one piece at a time, for as long as the app lives. */
export function createMediaEngine(services: MediaEngineServices): MediaEngine {
  const { api, now } = services;
  const state = createStore(INITIAL_PLAYER_STATE);
  const dispatch = (action: PlayerAction) => state.set(playerReducer(state.get(), action));
  const address = createStreamAddress(api.streamUrl, now);
  const listening = createListeningReports(api, now);
  let player: AudioPlayer | null = null;
  /** What the member wants and nothing forbids. It can change during every wait, so sound starts only by it. */
  let shouldSound = false;
  let callBusy = false;
  /** The last pause came from past the app: from a button, or from the phone for a call. */
  let isPausedOutside = false;
  /** It is to play, but has not been told so yet. */
  let isTakingSound = false;
  /** A load gives up when it is no longer the last. */
  let lastLoad = 0;
  let isLoading = false;
  /** The track whose source the player holds. Before and after a failure the player may hold another's. */
  let loadedId: string | null = null;
  /** Where the source was loaded again after a failure; null while the next failure may still be tried away. */
  let reloadedAtSec: number | null = null;

  /** Puts the current track into the player, at the place where the state stands. */
  async function load(): Promise<void> {
    const track = currentTrack(state.get());
    if (!track) return;
    const thisLoad = ++lastLoad;
    const isOvertaken = () => thisLoad !== lastLoad;
    isLoading = true;
    loadedId = null;
    try {
      if (shouldSound) await takeSound();
      await services.ensureChannel();
      const url = await address.of(track.id);
      if (isOvertaken()) return;
      player ??= services.createPlayer(onStatus);
      player.replace(url);
      loadedId = track.id;
      const { positionSec } = state.get();
      if (positionSec > 0) await player.seekTo(positionSec);
      if (isOvertaken()) return;
      isLoading = false;
      if (!shouldSound) listening.endIfHeard(state.get());
      listening.startSource();
      if (shouldSound) player.play();
      player.showNowPlaying(lockScreenMetadata(track));
    } catch (error) {
      if (!isOvertaken()) fail({ type: "fail", message: describeMusicError(error, LOAD_FAILED) });
    }
  }

  /** Every other sound of the app stops. */
  async function takeSound(): Promise<void> {
    isTakingSound = true;
    services.announce("media");
    await services.ensureAudioMode();
    isTakingSound = false;
  }

  /** Loads the current track and plays it from where the state stands. */
  function start(): void {
    shouldSound = true;
    reloadedAtSec = null;
    void load();
  }

  async function resume(): Promise<void> {
    shouldSound = true;
    const track = currentTrack(state.get());
    if (!track) return;
    if (!isLoading && (loadedId !== track.id || !address.isFresh(track.id))) return start();
    await takeSound();
    // A load that is still under way plays by itself.
    if (shouldSound && !isLoading && loadedId === track.id) player?.play();
  }

  function silence(): void {
    shouldSound = false;
    isPausedOutside = false;
    player?.pause();
  }

  function fail(action: PlayerAction): void {
    lastLoad += 1;
    isLoading = false;
    loadedId = null;
    // What it played before would go on under the new title.
    silence();
    dispatch(action);
    listening.endIfHeard(state.get());
  }

  /** The first failure may come from an address that has run out, or from a moment without a connection. */
  function recover(update: NativePlaybackStatus): void {
    if (state.get().status === "ended") return;
    address.forget();
    if (reloadedAtSec !== null) {
      return fail({ type: "native", snapshot: { ...update, error: PLAYBACK_FAILED } });
    }
    const { positionSec } = state.get();
    reloadedAtSec = positionSec;
    void load();
    if (!shouldSound) return;
    // Shown as a wait: silence under a running clock would look like a fault of the phone.
    const waiting = {
      isLoaded: true,
      playing: true,
      isBuffering: true,
      currentTime: positionSec,
      error: null,
    };
    dispatch({ type: "native", snapshot: { ...update, ...waiting } });
  }

  function onStatus(update: NativePlaybackStatus): void {
    if (isLoading) {
      // Until it may play, only a failure of the new source counts; all else can still be of the old one.
      if (update.error && loadedId !== null) recover(update);
      return;
    }
    if (loadedId === null) return refuseStray(update);
    if (update.error) return recover(update);
    if (!mayFollow(update)) return;

    if (reloadedAtSec !== null && update.playing) {
      const hasRecovered = update.currentTime > reloadedAtSec + RECOVERED_AFTER_SEC;
      // The member may have gone back since.
      reloadedAtSec = hasRecovered ? null : Math.min(reloadedAtSec, update.currentTime);
    }
    dispatch({ type: "native", snapshot: update });
    listening.follow(update, state.get());
    // Left alone, the phone's player would start again by itself when the member seeks back.
    if (update.didJustFinish) silence();
    // Paused past the app before anything was heard.
    if (!shouldSound && isActive(state.get())) dispatch({ type: "pause" });
  }

  /** The lock screen, or the phone after another app's sound, has started what is not to be heard any more. */
  function refuseStray(update: NativePlaybackStatus): void {
    if (!update.playing || !player?.getStatus().playing) return;
    player.pause();
    play();
  }

  /**
   * Whether the state may follow the update. Where the player does something else than it was told, either the update
   * was under way before, or someone pressed a button of the lock screen or the headphones. That counts like a press
   * in the app.
   */
  function mayFollow({ playing, isLoaded, isBuffering, didJustFinish }: NativePlaybackStatus): boolean {
    if (playing === shouldSound || didJustFinish) return true;
    // It wants to play and can't yet.
    if (!playing && (!isLoaded || isBuffering)) return true;
    const status = player?.getStatus();
    if (isTakingSound || !status || status.playing !== playing || status.isBuffering) return false;
    if (playing && callBusy) {
      player?.pause();
      // The ringing may have silenced the phone's player before the app knew of the call.
      if (isPausedOutside) dispatch({ type: "play" });
      interrupt("call");
      return false;
    }
    shouldSound = playing;
    isPausedOutside = !playing;
    if (playing) services.announce("media");
    return true;
  }

  function interrupt(reason: AudioOwner | "call"): void {
    if (!isActive(state.get())) return;
    silence();
    dispatch({ type: "interrupt", reason });
    // After a time without a connection a call can come and end in the same moment.
    if (reason === "ringtone") setTimeout(returnAfterCall, CALL_KNOWN_AFTER_MS);
  }

  function returnAfterCall(): void {
    if (callBusy || !state.get().resumeAfterCall) return;
    dispatch({ type: "call-ended" });
    void resume();
  }

  function toggle(): void {
    if (isActive(state.get())) pause();
    else play();
  }

  function play(): void {
    const { status } = state.get();
    if (status === "idle" || callBusy) return;
    dispatch({ type: "play" });
    if (status === "ended") start();
    else void resume();
  }

  function pause(): void {
    silence();
    dispatch({ type: "pause" });
  }

  function seekTo(sec: number): void {
    if (state.get().status === "idle") return;
    const positionSec = clampPosition(sec, state.get().durationSec);
    dispatch({ type: "seek", positionSec });
    movePlayer(positionSec);
  }

  function movePlayer(positionSec: number): void {
    listening.jumpTo(positionSec);
    // One that isn't loaded yet starts at the place in the state.
    if (loadedId !== null) player?.seekTo(positionSec).catch(() => undefined);
  }

  /** True when another track is to play now. */
  function changeTrack(action: PlayerAction): boolean {
    const { index } = state.get();
    listening.report(state.get());
    dispatch(action);
    if (state.get().index === index) return false;
    start();
    return true;
  }

  services.onYield("media", interrupt);

  return {
    get: state.get,
    subscribe: state.subscribe,
    playQueue(queue, index = 0) {
      const wanted = queue[index];
      const { status } = state.get();
      if (wanted && wanted.id === currentTrack(state.get())?.id && status !== "ended") return toggle();
      if (queue.length === 0) return;
      listening.report(state.get());
      dispatch({ type: "load", queue, index });
      start();
    },
    toggle,
    play,
    pause,
    seekTo,
    skip(deltaSec) {
      const { positionSec, durationSec } = state.get();
      seekTo(skipBy(positionSec, deltaSec, durationSec));
    },
    next() {
      changeTrack({ type: "next" });
    },
    previous() {
      if (!changeTrack({ type: "previous" })) movePlayer(0);
    },
    stop() {
      lastLoad += 1;
      isLoading = false;
      loadedId = null;
      silence();
      listening.end(state.get());
      player?.showNowPlaying(null);
      dispatch({ type: "stop" });
    },
    setCallBusy(busy) {
      if (busy === callBusy) return;
      callBusy = busy;
      if (busy) interrupt("call");
      else returnAfterCall();
    },
  };
}

/** What a track doesn't tell is left out, not sent empty. */
function lockScreenMetadata({ title, artist, album, coverUrl }: MediaTrack): NowPlaying {
  return {
    title,
    ...(artist !== null && { artist }),
    ...(album !== null && { albumTitle: album }),
    ...(coverUrl !== null && { artworkUrl: coverUrl }),
  };
}
