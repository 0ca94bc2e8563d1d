/*
 * Answers a request for a sound with an 8-bit mono WAV that is computed while it is sent. The
 * total size follows from the length in seconds, so a byte range can be settled before a single
 * sample exists. The generator then yields the header and samples in parts, and the stream takes
 * them as the response drains.
 */
import { Readable } from "node:stream";

import { type Exchange, Reply } from "../../server/exchange";
import { parseRange } from "../../server/files";

const RATE = 8000;
const HEADER = 44;
const NOTE_SECONDS = 0.5;
const SCALE = [220, 247.5, 293.3, 330, 371.3, 440];
const PART = 64 * 1024;

/**
 * A quiet piece of its own for each key, of any length: what is asked for is reckoned there and then, so that an
 * hour takes no room. One byte a sample.
 */
export function serveSound(exchange: Exchange, key: string, seconds: number): Reply {
  // One hour gives 44 + 3600 * 8000 = 28,800,044 bytes; zero seconds leaves the bare header.
  const size = HEADER + Math.round(seconds * RATE);
  const headers = { "Content-Type": "audio/wav", "Accept-Ranges": "bytes", "Cache-Control": "no-store" };
  const asked = exchange.headers.range;
  const range = asked ? parseRange(asked, size) : { from: 0, to: size - 1 };
  if (!range) return new Reply(416, { "Content-Range": `bytes */${size}` });
  // Both ends are inclusive, hence the + 1 in the length.
  const { from, to } = range;
  return new Reply(200, {}, (response) => {
    response.writeHead(asked ? 206 : 200, {
      ...headers,
      "Content-Length": to - from + 1,
      ...(asked && { "Content-Range": `bytes ${from}-${to}/${size}` }),
    });
    if (exchange.method === "HEAD") response.end();
    else Readable.from(parts(key, size, from, to)).pipe(response);
  });
}

function* parts(key: string, size: number, from: number, to: number): Generator<Buffer> {
  for (let start = from; start <= to; start += PART) {
    const end = Math.min(to + 1, start + PART);
    // A range may begin inside the header: for bytes 10 to 99 this gives 34 header bytes, then 56
    // samples from sample 0, 90 in all.
    const header = start < HEADER ? headerOf(size).subarray(start, end) : Buffer.alloc(0);
    const firstSample = Math.max(0, start - HEADER);
    const samples = Buffer.alloc(Math.max(0, end - HEADER - firstSample));
    for (let index = 0; index < samples.length; index += 1) {
      samples[index] = sampleAt(key, (firstSample + index) / RATE);
    }
    yield Buffer.concat([header, samples]);
  }
}

function sampleAt(key: string, time: number): number {
  const note = Math.floor(time / NOTE_SECONDS);
  const pitch = SCALE[(note * 5 + key.length * 3 + (note >> 2)) % SCALE.length] ?? 220;
  // Rises over 20 ms, so notes start without a click, then fades to about 0.14 by the next note.
  const loudness = Math.min(1, (time % NOTE_SECONDS) * 50) * Math.exp(-(time % NOTE_SECONDS) * 4);
  // Silence is 128 in 8-bit WAV; the swing of 34 keeps values within 94 to 162.
  return 128 + Math.round(34 * loudness * Math.sin(2 * Math.PI * pitch * time));
}

function headerOf(size: number): Buffer {
  const header = Buffer.alloc(HEADER);
  header.write("RIFF", 0, "latin1");
  header.writeUInt32LE(size - 8, 4);
  header.write("WAVEfmt ", 8, "latin1");
  header.writeUInt32LE(16, 16);
  header.writeUInt16LE(1, 20);
  header.writeUInt16LE(1, 22);
  header.writeUInt32LE(RATE, 24);
  header.writeUInt32LE(RATE, 28);
  header.writeUInt16LE(1, 32);
  header.writeUInt16LE(8, 34);
  header.write("data", 36, "latin1");
  header.writeUInt32LE(size - HEADER, 40);
  return header;
}
