export type Chance = {
  /** A whole number from 0 to this one. */
  upTo: (most: number) => number;
  /** True in so many of a hundred cases. */
  in100: (cases: number) => boolean;
};

/** For tests: the same seed always gives the same chances. */
export function chanceOf(seed: number): Chance {
  let state = seed + 1;
  const next = () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
  return { upTo: (most) => Math.floor(next() * (most + 1)), in100: (cases) => next() * 100 < cases };
}
