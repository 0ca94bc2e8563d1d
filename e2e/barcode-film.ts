import { mkdirSync, writeFileSync } from "node:fs";
import { resolve } from "node:path";

/** The bars of each digit on the right half of a code; the left half has them inverted, or inverted and reversed. */
const DIGITS = "1110010 1100110 1101100 1000010 1011100 1001110 1010000 1000100 1001000 1110100".split(" ");
/** Which digits of the left half are reversed tells the first of the 13 digits. */
const REVERSED = "LLLLLL LLGLGG LLGGLG LLGGGL LGLLGG LGGLLG LGGGLL LGLGLG LGLGGL LGGLGL".split(" ");

const invert = (bars: string) => bars.replace(/\d/g, (bar) => (bar === "1" ? "0" : "1"));
const reverse = (bars: string) => [...bars].reverse().join("");

/** The bars of an EAN-13 code, a 1 for black. */
function barsOf(code: string): string {
  const [first = 0, ...digits] = [...code].map(Number);
  const bars = digits.map((digit, at) => {
    const right = DIGITS[digit] ?? "";
    if (at >= 6) return right;
    return REVERSED[first]?.[at] === "G" ? reverse(right) : invert(right);
  });
  return `101${bars.slice(0, 6).join("")}01010${bars.slice(6).join("")}101`;
}

const FOLDER = ".cache/browser-tests";
const WIDTH = 640;
const HEIGHT = 480;
const BAR = 4;

/** A film of a package with this code on it, for a browser to take for its camera. */
export function filmBarcode(code: string): string {
  const bars = barsOf(code);
  const left = Math.round((WIDTH - bars.length * BAR) / 2);
  const line = Buffer.alloc(WIDTH, 0xc8);
  for (let x = 0; x < WIDTH; x++) {
    const bar = bars[Math.floor((x - left) / BAR)];
    if (x >= left && bar === "1") line[x] = 0x18;
  }
  const plain = Buffer.alloc(WIDTH, 0xc8);
  const rows = Array.from({ length: HEIGHT }, (_, y) => (y > 120 && y < 360 ? line : plain));
  const colours = Buffer.alloc((WIDTH * HEIGHT) / 2, 0x80);
  const frame = Buffer.concat([Buffer.from("FRAME\n"), ...rows, colours]);
  const head = Buffer.from(`YUV4MPEG2 W${WIDTH} H${HEIGHT} F10:1 Ip A1:1 C420jpeg\n`);
  const path = resolve(FOLDER, `${code}.y4m`);
  mkdirSync(FOLDER, { recursive: true });
  writeFileSync(path, Buffer.concat([head, frame, frame]));
  return path;
}
