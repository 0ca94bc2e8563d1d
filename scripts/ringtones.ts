import { writeFileSync } from "node:fs";

import { wavFile } from "@/demo-portal/media/wav";

/** Writes the two sounds of a call into assets/: `node scripts/run.js ringtones`. */

const SAMPLE_RATE = 16_000;

type Note = { at: number; hz: number; sound: (seconds: number, hz: number) => number };

/** A struck bell. Its low partials are what small loudspeakers play and older ears hear best. */
function bell(seconds: number, hz: number): number {
  const partials: [times: number, loudness: number, fade: number][] = [
    [1, 1, 4],
    [2, 0.5, 6],
    [3, 0.2, 9],
    [4.2, 0.08, 14],
  ];
  const wave = partials.reduce(
    (sum, [times, loudness, fade]) =>
      sum + loudness * Math.exp(-fade * seconds) * Math.sin(2 * Math.PI * hz * times * seconds),
    0,
  );
  return wave * Math.min(1, seconds / 0.004);
}

/** The tone that callers know from every telephone. */
function ringBack(seconds: number, hz: number): number {
  const length = 1;
  const edge = 0.02;
  if (seconds > length) return 0;
  return Math.sin(2 * Math.PI * hz * seconds) * Math.min(1, seconds / edge, (length - seconds) / edge);
}

/** What still sounds at the end goes on at the beginning, so that nothing clicks when it is repeated. */
function render(notes: readonly Note[], seconds: number): Float64Array {
  const samples = new Float64Array(seconds * SAMPLE_RATE);
  for (const { at, hz, sound } of notes) {
    for (let index = 0; index < samples.length; index += 1) {
      const place = (Math.round(at * SAMPLE_RATE) + index) % samples.length;
      samples[place] = (samples[place] ?? 0) + sound(index / SAMPLE_RATE, hz);
    }
  }
  return samples;
}

function write(name: string, samples: Float64Array): void {
  const peak = samples.reduce((highest, sample) => Math.max(highest, Math.abs(sample)), 0);
  const loud = Int16Array.from(samples, (sample) => Math.round((sample / peak) * 0.9 * 32_767));
  writeFileSync(`assets/${name}.wav`, wavFile(loud, SAMPLE_RATE));
}

const [D5, E5, G5, B5, C6] = [587.33, 659.26, 783.99, 987.77, 1046.5] as const;
const melody = [E5, G5, C6, G5, D5, G5, B5, G5];

write(
  "ringtone-incoming",
  render(
    melody.map((hz, index) => ({ at: index * 0.2 + (index < 4 ? 0 : 0.1), hz, sound: bell })),
    3.5,
  ),
);
write("ringtone-outgoing", render([{ at: 0, hz: 425, sound: ringBack }], 4));
