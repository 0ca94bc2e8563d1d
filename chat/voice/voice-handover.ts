import { canonicalVoiceUrlKey } from "./local-voice-files";

type GoOn = (seconds: number) => void;

/** Its row may come a moment after the other one has gone. */
const WAIT_MS = 1000;

let shown: readonly { key: string | null; goOn: GoOn }[] = [];
let cutOff: { key: string | null; seconds: number; at: number } | null = null;

/**
 * The copy of a voice message that is being sent gives way to the server's while its author may be listening:
 * the other one goes on from the same place.
 */
export function handOverVoice(url: string, seconds: number): void {
  const key = canonicalVoiceUrlKey(url);
  const successor = shown.findLast((voice) => voice.key === key);
  if (successor) successor.goOn(seconds);
  else cutOff = { key, seconds, at: performance.now() };
}

/** The voice can take over until the result is called. */
export function awaitHandover(url: string, goOn: GoOn): () => void {
  const voice = { key: canonicalVoiceUrlKey(url), goOn };
  shown = [...shown, voice];
  if (cutOff?.key === voice.key && performance.now() - cutOff.at < WAIT_MS) {
    const { seconds } = cutOff;
    cutOff = null;
    goOn(seconds);
  }
  return () => {
    shown = shown.filter((other) => other !== voice);
  };
}
