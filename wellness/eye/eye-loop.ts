import type { EyeLookAnswer, WellnessApi } from "../wellness-api";
import {
  EYE_ERROR_GAP_MS,
  EYE_IDLE_PHRASE,
  EYE_MIN_GAP_MS,
  EYE_REQUEST_TIMEOUT_MS,
  EYE_WELCOME,
  eyeCameraOn,
  eyeFailure,
  eyeModeInfo,
  eyeRate,
  failurePhrase,
  idlePauseDue,
  nextRateIndex,
  nothingPhrase,
  searchingPhrase,
  shouldSpeak,
  shouldSpeakFailure,
  showSearching,
  type EyeFailureKind,
  type EyeMode,
  type EyeModeName,
  type EyeSpokenPhrase,
} from "./eye-rules";

import { ApiError } from "@/shell/api/api-client";
import { createStore, type ReadableStore } from "@/shell/store";

const TICK_MS = 300;
/** A camera that says nothing for so long won't start. */
const CAMERA_START_LIMIT_MS = 10_000;
/** One that was taken away doesn't always tell: after so many pictures that didn't come it is started anew. */
const MISSED_FRAMES = 2;
const CAMERA_FAILED = "Камера не запустилась. Закройте экран и откройте снова.";

export type EyeView = {
  mode: EyeModeName;
  paused: boolean;
  /** The last one shown; empty until there is one. */
  phrase: string;
  looking: boolean;
  rateIndex: number;
  cameraOn: boolean;
  /** Each start of the camera is one of its own, with a preview of its own. */
  cameraRun: number;
};

/** What the camera sees, as a data URL; null for a picture that can't be sent. */
export type TakeFrame = () => Promise<string | null>;

export type EyeTools = {
  look: WellnessApi["look"];
  /** Ends when the phrase has; never fails. */
  say: (text: string, rate: number) => Promise<void>;
  hush: () => void;
  confirmTap: () => void;
};

type Presence = { granted: boolean; focused: boolean; appActive: boolean };
/** What the member has asked for stays open until it is answered, whatever fails in between. */
type Ask = { at: number; failed: boolean };

/** Looks, and says what it sees: one look at a time, and none while a phrase is spoken. */
export class EyeLoop {
  private readonly state = createStore<EyeView>({
    mode: "transport",
    paused: false,
    phrase: "",
    looking: false,
    rateIndex: 0,
    cameraOn: false,
    cameraRun: 0,
  });
  readonly view: ReadableStore<EyeView> = this.state;

  private presence: Presence = { granted: false, focused: false, appActive: false };
  private camera: "off" | "starting" | "ready" | "failed" = "off";
  private takeFrame: TakeFrame = async () => null;
  private missedFrames = 0;
  private cameraTimer: ReturnType<typeof setTimeout> | undefined;
  private tickTimer: ReturnType<typeof setTimeout> | undefined;
  /** The look under way; one that isn't it any more shows and says nothing. */
  private look: AbortController | null = null;
  private ask: Ask | null = null;
  private speaking = false;
  private phraseNumber = 0;
  private welcomed = false;
  private lastSpoken: EyeSpokenPhrase | null = null;
  private lastFailure: EyeFailureKind | null = null;
  private lastFoundAt = performance.now();
  private shownAt = performance.now();

  constructor(private readonly tools: EyeTools) {}

  setPresence(change: Partial<Presence>): void {
    const wasHere = this.isHere();
    this.presence = { ...this.presence, ...change };
    if (wasHere && !this.isHere()) {
      // Who comes back to a failure that goes on hears of it again.
      this.lastFailure = null;
      this.dropLook();
      this.silence();
    }
    this.switchCamera();
  }

  cameraReady(run: number, takeFrame: TakeFrame): void {
    const { cameraOn, cameraRun } = this.state.get();
    if (!cameraOn || run !== cameraRun || this.camera === "ready") return;
    clearTimeout(this.cameraTimer);
    this.camera = "ready";
    this.takeFrame = takeFrame;
    if (!this.welcomed) void this.welcome();
    this.tickIn(TICK_MS);
  }

  /** It didn't start, or was taken away. */
  cameraFailed(run: number): void {
    const { cameraOn, cameraRun } = this.state.get();
    if (!cameraOn || run !== cameraRun || this.camera === "failed") return;
    clearTimeout(this.cameraTimer);
    this.camera = "failed";
    this.ask = null;
    this.dropLook();
    void this.speak(CAMERA_FAILED);
  }

  switchMode(mode: EyeModeName): void {
    this.begin({ mode, paused: false });
    void this.speak(this.mode().announce);
  }

  togglePause(): void {
    const { paused } = this.state.get();
    this.begin({ paused: !paused });
    void this.speak(paused ? "Продолжаю." : "Пауза.");
  }

  askNow(): void {
    if (this.mode().live && this.state.get().paused) return this.togglePause();
    if (!this.state.get().cameraOn) return;
    this.silence();
    this.ask = { at: performance.now(), failed: false };
    if (this.camera === "failed") this.startCamera();
    this.tickIn(0);
  }

  repeat(): void {
    const { phrase } = this.state.get();
    if (phrase !== "") void this.speak(phrase);
  }

  cycleRate(): void {
    const rateIndex = nextRateIndex(this.state.get().rateIndex);
    this.show({ rateIndex });
    void this.speak(eyeRate(rateIndex).title);
  }

  private show(change: Partial<EyeView>): void {
    this.state.set({ ...this.state.get(), ...change });
  }

  private mode(): EyeMode {
    return eyeModeInfo(this.state.get().mode);
  }

  private isHere(): boolean {
    return this.presence.focused && this.presence.appActive;
  }

  /** The member has chosen what comes next: all that was before is forgotten. */
  private begin(choice: Partial<EyeView>): void {
    this.ask = null;
    this.lastSpoken = null;
    this.lastFailure = null;
    this.lastFoundAt = performance.now();
    this.silence();
    this.show(choice);
    this.switchCamera();
    if (this.camera === "failed") this.startCamera();
    this.dropLook();
  }

  private switchCamera(): void {
    const { paused, cameraOn: wasOn } = this.state.get();
    const { granted, ...here } = this.presence;
    const cameraOn = granted && eyeCameraOn({ ...here, paused, live: this.mode().live });
    if (cameraOn === wasOn) return;
    this.show({ cameraOn });
    if (cameraOn) return this.startCamera();
    clearTimeout(this.cameraTimer);
    clearTimeout(this.tickTimer);
    this.camera = "off";
    this.ask = null;
  }

  private startCamera(): void {
    const cameraRun = this.state.get().cameraRun + 1;
    this.camera = "starting";
    this.missedFrames = 0;
    clearTimeout(this.cameraTimer);
    this.cameraTimer = setTimeout(() => this.cameraFailed(cameraRun), CAMERA_START_LIMIT_MS);
    this.show({ cameraRun });
  }

  private async welcome(): Promise<void> {
    this.welcomed = true;
    await this.speak(`${EYE_WELCOME} ${this.mode().announce}`);
    if (this.state.get().phrase.startsWith(EYE_WELCOME)) this.show({ phrase: this.mode().announce });
  }

  private async speak(text: string): Promise<void> {
    if (!this.isHere()) return;
    this.phraseNumber += 1;
    const number = this.phraseNumber;
    this.speaking = true;
    this.shownAt = performance.now();
    this.show({ phrase: text });
    await this.tools.say(text, eyeRate(this.state.get().rateIndex).rate);
    if (number === this.phraseNumber) this.speaking = false;
  }

  private silence(): void {
    this.phraseNumber += 1;
    this.speaking = false;
    this.tools.hush();
  }

  /** The look under way counts no more. Whoever drops it owes the member the next one, so that is arranged here. */
  private dropLook(): void {
    this.look?.abort();
    this.look = null;
    this.show({ looking: false });
    this.tickIn(TICK_MS);
  }

  private tickIn(delayMs: number): void {
    clearTimeout(this.tickTimer);
    this.tickTimer = setTimeout(() => this.tick(), delayMs);
  }

  private tick(): void {
    if (this.look || this.speaking) return this.tickIn(TICK_MS);
    // It ticks again once it is ready.
    if (this.camera !== "ready") return;
    const now = performance.now();
    const { ask } = this;
    this.ask = null;
    if (ask && !idlePauseDue({ lastFoundAt: ask.at, now })) return void this.lookOnce(ask);
    if (!this.mode().live && !ask) return;
    if (!idlePauseDue({ lastFoundAt: this.lastFoundAt, now }) && !ask) return void this.lookOnce(null);
    this.show({ paused: this.mode().live });
    this.switchCamera();
    void this.speak(EYE_IDLE_PHRASE);
  }

  private async lookOnce(ask: Ask | null): Promise<void> {
    const look = new AbortController();
    const limit = setTimeout(() => look.abort(), EYE_REQUEST_TIMEOUT_MS);
    const mode = this.mode();
    this.look = look;
    this.show({ looking: true });
    const seen = await this.see(mode.mode, look.signal);
    clearTimeout(limit);
    if (this.look !== look) return;
    const failed = typeof seen === "string";
    const phrase = failed ? this.phraseOfFailure(seen, ask) : this.phraseOfAnswer(seen, mode, ask !== null);
    if (failed && ask) this.ask ??= { ...ask, failed: true };
    if (phrase !== null) await this.speak(phrase);
    if (this.look !== look) return;
    this.look = null;
    this.show({ looking: false });
    // Who has cut a phrase short to ask again doesn't wait.
    const cutShort = phrase !== null && this.ask !== null && !this.ask.failed;
    this.tickIn(cutShort ? 0 : failed ? EYE_ERROR_GAP_MS : EYE_MIN_GAP_MS);
    if (this.missedFrames >= MISSED_FRAMES) this.startCamera();
  }

  private async see(mode: EyeModeName, signal: AbortSignal): Promise<EyeLookAnswer | EyeFailureKind> {
    const imageDataUrl = await unlessAborted(this.takeFrame(), signal).catch(() => null);
    this.missedFrames = imageDataUrl === null ? this.missedFrames + 1 : 0;
    if (imageDataUrl === null) return "bad-frame";
    try {
      return await unlessAborted(this.tools.look({ mode, imageDataUrl }, signal), signal);
    } catch (error) {
      return eyeFailure(error instanceof ApiError ? error.status : 0);
    }
  }

  private phraseOfFailure(kind: EyeFailureKind, ask: Ask | null): string | null {
    const isNew = shouldSpeakFailure(kind, this.lastFailure);
    if (!isNew && (!ask || ask.failed)) return null;
    this.lastFailure = kind;
    return failurePhrase(kind);
  }

  private phraseOfAnswer({ nothing, speech }: EyeLookAnswer, mode: EyeMode, asked: boolean): string | null {
    const now = performance.now();
    this.lastFailure = null;
    if (nothing || speech.trim() === "") {
      if (asked) return nothingPhrase(mode.mode);
      if (showSearching({ shownAt: this.shownAt, now })) this.show({ phrase: searchingPhrase(mode.mode) });
      return null;
    }
    this.lastFoundAt = now;
    this.shownAt = now;
    this.show({ phrase: speech });
    const { repeatAfterMs } = mode;
    if (!shouldSpeak({ speech, last: this.lastSpoken, now, repeatAfterMs, asked })) return null;
    this.lastSpoken = { text: speech, at: now };
    this.tools.confirmTap();
    return speech;
  }
}

/** What never comes back must not be waited for. */
function unlessAborted<T>(operation: Promise<T>, signal: AbortSignal): Promise<T> {
  return new Promise((resolve, reject) => {
    const abort = () => reject(new Error("Aborted"));
    operation.then(resolve, reject);
    if (signal.aborted) abort();
    else signal.addEventListener("abort", abort, { once: true });
  });
}
