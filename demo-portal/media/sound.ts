/*
 * Makes short tunes from a text key. tune looks in its cache first; on a miss melody computes the
 * samples, wavFile packs them and levels reduces them to 40 bars from 0 to 100.
 */
import { numbersFrom, pick } from "./pictures";
import { wavFile } from "./wav";

const RATE = 11_025;
const NOTE_SECONDS = 0.4;
const SCALE = [220, 247.5, 293.3, 330, 371.3, 440];

type Tune = { bytes: Buffer; waveform: number[] };

/** Kept, since fresh data asks for the same ones again. */
const tunes = new Map<string, Tune>();

/** A quiet tune of its own for each key, as a WAV file, with the levels that its player draws. */
export function tune(key: string, seconds: number): Tune {
  const known = tunes.get(key) ?? compose(key, seconds);
  tunes.set(key, known);
  return known;
}

function compose(key: string, seconds: number): Tune {
  const samples = melody(key, seconds, RATE);
  return { bytes: wavFile(samples, RATE), waveform: levels(samples) };
}

export function melody(key: string, seconds: number, rate: number): Int16Array {
  const next = numbersFrom(key);
  // Rounded up, so the last note may be cut short: one second takes three notes of 0.4.
  const notes = Array.from({ length: Math.ceil(seconds / NOTE_SECONDS) }, () => ({
    pitch: pick(SCALE, next()),
    force: 0.25 + 0.75 * next(),
  }));
  return Int16Array.from({ length: seconds * rate }, (_, index) => {
    const time = index / rate;
    const note = notes[Math.floor(time / NOTE_SECONDS)];
    if (!note) return 0;
    const sinceStart = time % NOTE_SECONDS;
    // Each note swells within 0.02 seconds and has faded to about an eighth when the next begins,
    // which softens the joins.
    const loudness = Math.min(1, sinceStart * 50) * Math.exp(-sinceStart * 5) * note.force;
    const turn = 2 * Math.PI * note.pitch * time;
    // With the overtone the sum stays below 9000 × 1.3 = 11700, well within 16 bits.
    return Math.round(9000 * loudness * (Math.sin(turn) + 0.3 * Math.sin(2 * turn)));
  });
}

function levels(samples: Int16Array): number[] {
  const count = 40;
  const length = Math.floor(samples.length / count);
  // Samples left over after 40 equal parts are ignored: of 11025, each part takes 275 and 25
  // remain.
  const peaks = Array.from({ length: count }, (_, index) =>
    samples
      .subarray(index * length, (index + 1) * length)
      .reduce((peak, value) => Math.max(peak, Math.abs(value)), 0),
  );
  // At least 1, so silence gives zeros instead of a division by zero.
  const highest = Math.max(1, ...peaks);
  return peaks.map((peak) => Math.round((peak / highest) * 100));
}
