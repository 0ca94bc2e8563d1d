import type { Voice } from "./speech";

const LANGUAGE = "ru-RU";

export function speak(text: string, rate: number, onEnd: () => void): void {
  const utterance = new SpeechSynthesisUtterance(text);
  utterance.lang = LANGUAGE;
  utterance.rate = rate;
  utterance.onend = onEnd;
  utterance.onerror = onEnd;
  window.speechSynthesis.speak(utterance);
}

export async function stopSpeaking(): Promise<void> {
  window.speechSynthesis.cancel();
}

/** A browser that hasn't loaded its voices yet says that it has none, and tells when it has. */
export async function listVoices(): Promise<Voice[]> {
  const { speechSynthesis } = window;
  const voices = speechSynthesis.getVoices().map(toVoice);
  if (voices.length > 0) return voices;
  return new Promise((resolve) => {
    const answer = () => resolve(speechSynthesis.getVoices().map(toVoice));
    speechSynthesis.addEventListener("voiceschanged", answer, { once: true });
  });
}

const toVoice = ({ lang }: SpeechSynthesisVoice): Voice => ({ language: lang });

/** No page can open the settings of the machine that it is shown on. */
export async function openSpeechSettings(): Promise<void> {
  throw new Error("A browser has no such page");
}
