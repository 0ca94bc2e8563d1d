/*
 * Encodes a painted picture as a PNG file. drawPng asks the painter for the colour at the centre
 * of each pixel, from the top row down, and stores the bytes as differences from the row above.
 * The compressed rows then go between header and end mark, each framed by chunk with its length
 * and checksum.
 */
import { deflateSync } from "node:zlib";

export type Color = readonly [red: number, green: number, blue: number];

/** The colour of a point; both coordinates go from 0 to 1. */
export type Painter = (x: number, y: number) => Color;

export function drawPng(width: number, height: number, paint: Painter): Buffer {
  // Three bytes a pixel, and one in front of each row for its filter.
  const stride = width * 3 + 1;
  const rows = Buffer.alloc(stride * height);
  // Zeros at first, which is what PNG prescribes as the row above the top one.
  const above = new Uint8Array(width * 3);
  for (let row = 0; row < height; row += 1) {
    // Filter 2: each byte is the difference from the one above, which packs smooth pictures well.
    rows[row * stride] = 2;
    for (let column = 0; column < width; column += 1) {
      const color = paint((column + 0.5) / width, (row + 0.5) / height);
      for (let channel = 0; channel < 3; channel += 1) {
        const value = Math.round(Math.min(255, Math.max(0, color[channel] ?? 0)));
        const at = column * 3 + channel;
        // Differences wrap around: 10 below 12 gives -2, stored as 254, and the reader adds modulo
        // 256.
        rows[row * stride + 1 + at] = (value - (above[at] ?? 0)) & 0xff;
        above[at] = value;
      }
    }
  }
  const header = Buffer.alloc(13);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  // Eight bits a channel, colour type 2 for RGB without alpha, no interlacing.
  header.set([8, 2, 0, 0, 0], 8);
  return Buffer.concat([
    Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]),
    chunk("IHDR", header),
    chunk("IDAT", deflateSync(rows)),
    chunk("IEND", Buffer.alloc(0)),
  ]);
}

function chunk(type: string, data: Buffer): Buffer {
  const body = Buffer.concat([Buffer.from(type, "latin1"), data]);
  const frame = Buffer.alloc(body.length + 8);
  // The length counts the data alone, while the checksum covers the type as well.
  frame.writeUInt32BE(data.length, 0);
  body.copy(frame, 4);
  frame.writeUInt32BE(crc32(body), body.length + 4);
  return frame;
}

function crc32(bytes: Buffer): number {
  let crc = 0xffffffff;
  for (const byte of bytes) {
    crc ^= byte;
    for (let bit = 0; bit < 8; bit += 1) crc = crc & 1 ? (crc >>> 1) ^ 0xedb88320 : crc >>> 1;
  }
  // XOR yields a signed number, and writeUInt32BE throws on a negative one.
  return (crc ^ 0xffffffff) >>> 0;
}
