import { pickPictureSize } from "../picture-size";
import type { EyeLookRequest } from "../wellness-api";

export type EyeModeName = EyeLookRequest["mode"];

export type EyeMode = {
  mode: EyeModeName;
  title: string;
  /** Spoken when the mode is chosen. */
  announce: string;
  /** Looks by itself, one frame after another; else only when asked. */
  live: boolean;
  /** Within this time the same phrase isn't spoken twice. */
  repeatAfterMs: number;
};

export type EyeRate = { rate: number; title: string };
export type EyeSpokenPhrase = { text: string; at: number };
export type EyeFailureKind = "offline" | "busy" | "bad-frame" | "unavailable";

const TRANSPORT: EyeMode = {
  mode: "transport",
  title: "Транспорт",
  announce: "Транспорт. Наведите камеру на дорогу — назову номер маршрута.",
  live: true,
  repeatAfterMs: 20_000,
};

export const EYE_MODES: readonly EyeMode[] = [
  TRANSPORT,
  {
    mode: "shop",
    title: "Магазин",
    announce: "Магазин. Поднесите товар или ценник к камере.",
    live: true,
    repeatAfterMs: 15_000,
  },
  {
    mode: "scene",
    title: "Вокруг",
    announce: "Вокруг. Нажмите большую кнопку — расскажу, что перед вами.",
    live: false,
    repeatAfterMs: 0,
  },
];

const NORMAL_RATE: EyeRate = { rate: 1, title: "Обычная речь" };

export const EYE_RATES: readonly EyeRate[] = [
  NORMAL_RATE,
  { rate: 1.3, title: "Быстрая речь" },
  { rate: 0.85, title: "Медленная речь" },
];

export const EYE_WELCOME =
  "Третий глаз включён. Я подсказываю, но не заменяю трость и не гожусь для перехода дороги.";
export const EYE_IDLE_PHRASE =
  "Долго ничего не нахожу — ставлю на паузу, чтобы беречь батарею. Нажмите большую кнопку, чтобы продолжить.";

export const EYE_WARNING_REPEAT_MS = 6_000;
/** A live look that finds nothing says so on the card once the last phrase has stood there this long. */
export const EYE_STALE_MS = 8_000;
export const EYE_FRAME_SIDE = 1280;
export const EYE_FRAME_QUALITY = 0.5;
export const EYE_FRAME_MAX_BYTES = 700 * 1024;
export const EYE_MIN_GAP_MS = 1_500;
export const EYE_ERROR_GAP_MS = 4_000;
/** For the picture and the answer together. */
export const EYE_REQUEST_TIMEOUT_MS = 15_000;
export const EYE_IDLE_PAUSE_MS = 300_000;

export function eyeModeInfo(mode: string): EyeMode {
  return EYE_MODES.find((row) => row.mode === mode) ?? TRANSPORT;
}

export function eyeRate(index: number): EyeRate {
  return EYE_RATES[index] ?? NORMAL_RATE;
}

export function nextRateIndex(index: number): number {
  return (index + 1) % EYE_RATES.length;
}

function normalised(text: string): string {
  return text
    .toLowerCase()
    .replaceAll("ё", "е")
    .replace(/[^\p{L}\p{Nd}]+/gu, " ")
    .trim();
}

/** Whether two phrases differ in nothing that can be heard. */
export function samePhrase(a: string, b: string): boolean {
  return normalised(a) === normalised(b);
}

type Answer = {
  speech: string;
  last: EyeSpokenPhrase | null;
  now: number;
  repeatAfterMs: number;
  /** The member asked for this look. */
  asked: boolean;
};

export function shouldSpeak({ speech, last, now, repeatAfterMs, asked }: Answer): boolean {
  if (speech.trim() === "") return false;
  if (asked || !last || !samePhrase(speech, last.text)) return true;
  const isWarning = speech.trim().toLowerCase().startsWith("осторожно");
  return now - last.at >= (isWarning ? Math.min(repeatAfterMs, EYE_WARNING_REPEAT_MS) : repeatAfterMs);
}

const NOTHING: Record<EyeModeName, string> = {
  transport: "Транспорта не вижу.",
  shop: "Товара не вижу. Поднесите ближе к камере.",
  scene: "Ничего не разобрать. Попробуйте повернуть телефон.",
};

const SEARCHING: Record<EyeModeName, string> = {
  transport: "Ищу транспорт…",
  shop: "Ищу товар или ценник…",
  scene: "Нажмите «Что вокруг?»",
};

/** Spoken when a look that was asked for finds nothing. */
export function nothingPhrase(mode: EyeModeName): string {
  return NOTHING[mode];
}

/** Shown, not spoken, while a live mode keeps finding nothing. */
export function searchingPhrase(mode: EyeModeName): string {
  return SEARCHING[mode];
}

export function showSearching({ shownAt, now }: { shownAt: number; now: number }): boolean {
  return now - shownAt >= EYE_STALE_MS;
}

export function idlePauseDue({ lastFoundAt, now }: { lastFoundAt: number; now: number }): boolean {
  return now - lastFoundAt >= EYE_IDLE_PAUSE_MS;
}

type CameraNeed = { focused: boolean; appActive: boolean; paused: boolean; live: boolean };

export function eyeCameraOn({ focused, appActive, paused, live }: CameraNeed): boolean {
  return focused && appActive && !(live && paused);
}

/** By the HTTP status, which is 0 where there was no answer. */
export function eyeFailure(status: number): EyeFailureKind {
  if (status === 0) return "offline";
  if (status === 429) return "busy";
  return status === 400 || status === 413 ? "bad-frame" : "unavailable";
}

const FAILURES: Record<EyeFailureKind, string> = {
  offline: "Нет связи с сервером. Пробую снова.",
  busy: "Слишком часто. Подождите немного.",
  "bad-frame": "Кадр не получился. Пробую снова.",
  unavailable: "Сервер не отвечает. Пробую снова.",
};

export function failurePhrase(kind: EyeFailureKind): string {
  return FAILURES[kind];
}

/** One that goes on is told once. */
export function shouldSpeakFailure(kind: EyeFailureKind, last: EyeFailureKind | null): boolean {
  return kind !== last;
}

/** One of the camera's own sizes, null where none can be read. */
export function pickEyeFrameSize(sizes: readonly string[], side = EYE_FRAME_SIDE): string | null {
  return pickPictureSize(sizes, side);
}

/** Null for a frame that is too large to be sent. */
export function eyeFrameDataUrl(base64: string): string | null {
  const bytes = Math.floor((base64.length * 3) / 4);
  return bytes > EYE_FRAME_MAX_BYTES ? null : `data:image/jpeg;base64,${base64}`;
}

/** The shorter the phrase, the larger it can stand on its card. */
export function phraseFontSize(text: string): { fontSize: number; lineHeight: number } {
  const { length } = text.trim();
  if (length <= 60) return { fontSize: 28, lineHeight: 36 };
  return length <= 140 ? { fontSize: 24, lineHeight: 31 } : { fontSize: 20, lineHeight: 27 };
}

/** Of an empty list nothing can be said. */
export function missingRussianVoice(voices: readonly { language: string }[]): boolean {
  return voices.length > 0 && !voices.some(({ language }) => /^ru(?:[-_]|$)/i.test(language));
}
