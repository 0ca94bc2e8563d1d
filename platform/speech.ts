import { startActivityAsync } from "expo-intent-launcher";
import * as Speech from "expo-speech";

import { openAppSettings } from "./browser";

export type Voice = { language: string };

/** The phone takes the whole text for a language, and knows none that is called "ru-RU". */
const LANGUAGE = "ru";
const START_LIMIT_MS = 3_000;
const SETTINGS = "com.android.settings.TTS_SETTINGS";

let started: Promise<void> | null = null;

/**
 * Until the phone's speech has started, whatever is to be said queues up where no stop reaches it, and asking for
 * the voices can end the app. So it is started by a phrase without words first.
 */
function start(): Promise<void> {
  started ??= new Promise((resolve) => {
    const timer = setTimeout(resolve, START_LIMIT_MS);
    const done = () => {
      clearTimeout(timer);
      resolve();
    };
    Speech.speak(" ", { language: LANGUAGE, volume: 0, onDone: done, onStopped: done, onError: done });
  });
  return started;
}

/** Says a text in Russian; `onEnd` is called when it has ended, was stopped or has failed. */
export function speak(text: string, rate: number, onEnd: () => void): void {
  Speech.speak(text.slice(0, Speech.maxSpeechInputLength), {
    language: LANGUAGE,
    rate,
    onDone: onEnd,
    onStopped: onEnd,
    onError: onEnd,
  });
}

export async function stopSpeaking(): Promise<void> {
  await start();
  await Speech.stop();
}

export async function listVoices(): Promise<Voice[]> {
  await start();
  return Speech.getAvailableVoicesAsync();
}

/** Where a voice can be installed, or else the app's own page in the settings. Fails when neither opens. */
export async function openSpeechSettings(): Promise<void> {
  await startActivityAsync(SETTINGS).catch(openAppSettings);
}
