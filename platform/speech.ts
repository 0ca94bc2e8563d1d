import { requireNativeModule } from "expo";
import { startActivityAsync } from "expo-intent-launcher";

import { openAppSettings } from "./browser";

export type Voice = { language: string };

type NativeSpeech = {
  /** Fails where the phone has no speech. */
  start(): Promise<void>;
  /** After it the voice may have to be started again. */
  stop(): Promise<void>;
  /** Ends with the phrase, in whatever way. */
  speak(text: string, rate: number): Promise<void>;
  languages(): Promise<string[]>;
};

const SETTINGS = "com.android.settings.TTS_SETTINGS";

const native = requireNativeModule<NativeSpeech>("TalinkoraSpeech");

/** Says a text in Russian; `onEnd` is called when it has ended, was stopped or has failed. */
export function speak(text: string, rate: number, onEnd: () => void): void {
  native.speak(text, rate).then(onEnd, onEnd);
}

/** After it the phone can speak, or it fails. */
export async function stopSpeaking(): Promise<void> {
  await native.stop();
  await native.start();
}

export async function listVoices(): Promise<Voice[]> {
  await native.start();
  return (await native.languages()).map((language) => ({ language }));
}

/** Where a voice can be installed, or else the app's own page in the settings. Fails when neither opens. */
export async function openSpeechSettings(): Promise<void> {
  await startActivityAsync(SETTINGS).catch(openAppSettings);
}
