/*
 * Paints people and hilly landscapes from a text key. numbersFrom turns the key into a repeatable
 * sequence, and pick uses it to choose from the palettes. The resulting painter goes to drawPng,
 * which calls it for each pixel, so random choices are made beforehand and the painter only mixes
 * colours. Shapes are ellipses with soft rims, laid over one another with mix.
 */
import { type Color, drawPng, type Painter } from "./png";

/** Numbers from 0 to 1 that look random and are the same for the same text every time. */
export function numbersFrom(text: string): () => number {
  let state = 2166136261;
  // Math.imul keeps the product within 32 bits; plain multiplication would round away its low
  // bits. The order of the letters counts, so "ab" and "ba" start differently.
  for (const letter of text) state = Math.imul(state ^ (letter.codePointAt(0) ?? 0), 16777619);
  return () => {
    // The state belongs to this one closure, so two sequences never disturb each other, even for
    // the same text.
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    // The shift by 0 makes the value unsigned; dividing by 2 to the 32nd then gives 0 or more and
    // always less than 1.
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296;
  };
}

export function pick<Item>(items: readonly Item[], number: number): Item {
  // The remainder keeps a number of exactly 1 in range: of six items it picks the first. An empty
  // list gives index NaN, hence undefined and the error below.
  const item = items[Math.floor(number * items.length) % items.length];
  if (item === undefined) throw new Error("Nothing to pick from");
  return item;
}

const BACKDROPS: Color[] = [
  [253, 186, 116],
  [134, 205, 190],
  [167, 139, 250],
  [125, 176, 240],
  [240, 150, 180],
  [190, 205, 120],
];
const SKINS: Color[] = [
  [255, 219, 190],
  [244, 200, 165],
  [222, 170, 130],
  [176, 120, 84],
];
const HAIRS: Color[] = [
  [58, 40, 32],
  [112, 72, 44],
  [186, 138, 74],
  [150, 148, 152],
  [30, 26, 34],
];
export const CLOTHES: readonly Color[] = [
  [215, 26, 128],
  [11, 130, 111],
  [122, 63, 191],
  [255, 250, 240],
  [222, 120, 30],
  [31, 95, 191],
];

export type Look = { backdrop: Color; skin: Color; hair: Color; clothes: Color; longHair: boolean };

/** The same person for the same key every time. */
export function lookOf(key: string, longHair: boolean): Look {
  // Each feature takes one number in this fixed order, so moving a line changes the faces.
  // longHair takes none and leaves the rest as it is.
  const next = numbersFrom(key);
  return {
    backdrop: pick(BACKDROPS, next()),
    skin: pick(SKINS, next()),
    hair: pick(HAIRS, next()),
    clothes: pick(CLOTHES, next()),
    longHair,
  };
}

/** A plain head and shoulders, one of its own for each key. */
export function portrait(key: string, longHair: boolean): Buffer {
  const look = lookOf(key, longHair);
  return drawPng(240, 240, (x, y) =>
    paintPerson(mix(look.backdrop, [255, 255, 255], 0.35 * (1 - y) + 0.1 * x), x, y, look),
  );
}

/** The point of a person that stands before something of this colour: the face in the middle, 0.4 high. */
export function paintPerson(behind: Color, x: number, y: number, look: Look): Color {
  const { skin, hair, clothes, longHair } = look;
  // Painted from back to front: long hair lies behind neck and clothes, and the face covers most
  // of the upper hair, leaving a rim of it.
  let color = behind;
  if (longHair) color = mix(color, hair, ellipse(x, y, 0.5, 0.5, 0.25, 0.32));
  color = mix(color, skin, ellipse(x, y, 0.5, 0.68, 0.085, 0.16));
  // Below 1.1, the centre of this ellipse, y is held there, so the body runs straight down instead
  // of curving in. memberPhoto needs this, as it asks for points well below 1.
  color = mix(color, clothes, ellipse(x, Math.min(y, 1.1), 0.5, 1.1, 0.4, 0.36));
  color = mix(color, hair, ellipse(x, y, 0.5, 0.38, 0.205, 0.215));
  color = mix(color, skin, ellipse(x, y, 0.5, 0.45, 0.165, 0.2));
  color = mix(color, [60, 40, 50], ellipse(x, y, 0.44, 0.45, 0.014, 0.018));
  color = mix(color, [60, 40, 50], ellipse(x, y, 0.56, 0.45, 0.014, 0.018));
  // One ellipse less another that sits slightly higher: what remains is a crescent along the lower
  // edge, the smile.
  const smile = ellipse(x, y, 0.5, 0.525, 0.06, 0.045) * (1 - ellipse(x, y, 0.5, 0.51, 0.07, 0.045));
  return mix(color, [190, 70, 80], smile);
}

const SKIES: [Color, Color][] = [
  [
    [92, 150, 222],
    [253, 226, 190],
  ],
  [
    [96, 66, 140],
    [252, 170, 120],
  ],
  [
    [60, 130, 170],
    [214, 240, 232],
  ],
];
const HILLS: Color[] = [
  [70, 120, 90],
  [90, 90, 140],
  [150, 110, 80],
];

/** Hills under a low sun. */
export function landscape(key: string, width: number, height: number): Buffer {
  return drawPng(width, height, hills(key, width, height));
}

export function hills(key: string, width: number, height: number): Painter {
  const next = numbersFrom(key);
  const [top, horizon] = pick(SKIES, next());
  const hill = pick(HILLS, next());
  const sun = { x: 0.2 + 0.6 * next(), y: 0.3 + 0.2 * next() };
  // The layers start at 0.52, 0.67 and 0.82 and are painted in that order, so the nearer hills
  // cover the farther ones.
  const waves = [0, 1, 2].map((layer) => ({
    base: 0.52 + layer * 0.15,
    phase: next() * 6,
    length: 3 + next() * 5,
  }));
  const ratio = width / height;
  return (x, y) => {
    let color = mix(top, horizon, Math.min(1, y * 1.6));
    // Dividing by the ratio keeps the sun round in any format: both radii come to 0.06 of the
    // height in pixels.
    color = mix(color, [255, 246, 214], ellipse(x, y, sun.x, sun.y, 0.06 / ratio, 0.06));
    waves.forEach(({ base, phase, length }, layer) => {
      const edge =
        base + 0.05 * Math.sin(phase + x * length) + 0.015 * Math.sin(phase * 3 + x * length * 3.7);
      const shade = mix(horizon, hill, 0.45 + 0.27 * layer);
      // The distance below the edge, in pixels, so the edge fades over one pixel row whatever the
      // size.
      color = mix(color, shade, Math.min(1, Math.max(0, (y - edge) * height)));
    });
    return color;
  };
}

/**
 * The share isn't limited here: above 1 it overshoots the second colour, and drawPng cuts the
 * channels to 0 to 255 in the end.
 */
export function mix(from: Color, to: Color, share: number): Color {
  return [
    from[0] + (to[0] - from[0]) * share,
    from[1] + (to[1] - from[1]) * share,
    from[2] + (to[2] - from[2]) * share,
  ];
}

/** 1 inside, 0 outside, in between along the rim. */
export function ellipse(
  x: number,
  y: number,
  centreX: number,
  centreY: number,
  width: number,
  height: number,
): number {
  // Scaled by the radii, so that the rim lies at distance 1.
  const [across, down] = [(x - centreX) / width, (y - centreY) / height];
  // Called for every point: Math.hypot takes several times as long.
  const distance = Math.sqrt(across * across + down * down);
  // Exactly on the rim this gives 0.5. The fade is about 0.005 of the picture wide, which is
  // roughly one pixel in the 240 of a portrait.
  return Math.min(1, Math.max(0, 0.5 + (1 - distance) * Math.min(width, height) * 200));
}
