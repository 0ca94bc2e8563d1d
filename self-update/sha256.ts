/**
 * Computes SHA-256 in plain TypeScript for a message that arrives in pieces of any length. update
 * passes full blocks of 64 bytes to compress, which mixes them into the state, and keeps the
 * remainder for the next call. digest pads that remainder, compresses it and reads the result out
 * of the state, after which the hasher can't be used again.
 */
const BLOCK_BYTES = 64;
/** Where the message's length stands in the last block. */
const LENGTH_OFFSET = 56;

// prettier-ignore
const ROUND_CONSTANTS = Int32Array.of(
  0x428a2f98, 0x71374491, 0xb5c0fbcf, 0xe9b5dba5, 0x3956c25b, 0x59f111f1, 0x923f82a4, 0xab1c5ed5, 0xd807aa98,
  0x12835b01, 0x243185be, 0x550c7dc3, 0x72be5d74, 0x80deb1fe, 0x9bdc06a7, 0xc19bf174, 0xe49b69c1, 0xefbe4786,
  0x0fc19dc6, 0x240ca1cc, 0x2de92c6f, 0x4a7484aa, 0x5cb0a9dc, 0x76f988da, 0x983e5152, 0xa831c66d, 0xb00327c8,
  0xbf597fc7, 0xc6e00bf3, 0xd5a79147, 0x06ca6351, 0x14292967, 0x27b70a85, 0x2e1b2138, 0x4d2c6dfc, 0x53380d13,
  0x650a7354, 0x766a0abb, 0x81c2c92e, 0x92722c85, 0xa2bfe8a1, 0xa81a664b, 0xc24b8b70, 0xc76c51a3, 0xd192e819,
  0xd6990624, 0xf40e3585, 0x106aa070, 0x19a4c116, 0x1e376c08, 0x2748774c, 0x34b0bcb5, 0x391c0cb3, 0x4ed8aa4a,
  0x5b9cca4f, 0x682e6ff3, 0x748f82ee, 0x78a5636f, 0x84c87814, 0x8cc70208, 0x90befffa, 0xa4506ceb, 0xbef9a3f7,
  0xc67178f2,
);

/** SHA-256 of a message that comes in pieces (FIPS 180-4). */
export class Sha256 {
  private readonly state = Int32Array.of(
    0x6a09e667,
    0xbb67ae85,
    0x3c6ef372,
    0xa54ff53a,
    0x510e527f,
    0x9b05688c,
    0x1f83d9ab,
    0x5be0cd19,
  );
  /**
   * Room for the words of one block, used again for each so that compress allocates nothing. All
   * 64 are overwritten every time.
   */
  private readonly words = new Int32Array(64);
  /**
   * Only the first pendingLength bytes count; behind them may stand leftovers of earlier blocks.
   */
  private readonly pending = new Uint8Array(BLOCK_BYTES);
  /**
   * Below 64 between calls, since a full block is compressed at once.
   */
  private pendingLength = 0;
  private totalBytes = 0;
  private finished = false;

  update(bytes: Uint8Array): this {
    if (this.finished) throw new Error("Sha256: update() после digest()");
    this.totalBytes += bytes.length;
    let position = 0;
    if (this.pendingLength > 0) {
      // Takes no more than the block still lacks: with 10 bytes pending and 100 arriving, 54 fill
      // the block and 46 are left for the lines below.
      position = Math.min(BLOCK_BYTES - this.pendingLength, bytes.length);
      this.pending.set(bytes.subarray(0, position), this.pendingLength);
      this.pendingLength += position;
      // Returns here because the end of the method would set pendingLength to 0 and so lose the
      // bytes gathered.
      if (this.pendingLength < BLOCK_BYTES) return this;
      this.compress(this.pending, 0);
    }
    // Full blocks are read straight from the input, without a copy.
    for (; position + BLOCK_BYTES <= bytes.length; position += BLOCK_BYTES) this.compress(bytes, position);
    this.pending.set(bytes.subarray(position));
    this.pendingLength = bytes.length - position;
    return this;
  }

  digest(): Uint8Array {
    if (this.finished) throw new Error("Sha256: digest() уже вызван");
    this.finished = true;
    // The padding needs one byte for the mark and eight for the length. 55 pending bytes just fit,
    // as 55 + 1 + 8 = 64, while 56 need a second block.
    const end = new Uint8Array(this.pendingLength < LENGTH_OFFSET ? BLOCK_BYTES : 2 * BLOCK_BYTES);
    end.set(this.pending.subarray(0, this.pendingLength));
    end[this.pendingLength] = 0x80;
    const view = new DataView(end.buffer);
    // Divided and not shifted, because bit operators would cut the number to 32 bits. For
    // 536870912 bytes there are 2 ** 32 bits, so the high half is 1 and the low half 0.
    const bits = this.totalBytes * 8;
    view.setUint32(end.length - 8, Math.floor(bits / 2 ** 32));
    view.setUint32(end.length - 4, bits % 2 ** 32);
    for (let offset = 0; offset < end.length; offset += BLOCK_BYTES) this.compress(end, offset);

    const digest = new DataView(new ArrayBuffer(32));
    // DataView writes the high byte first unless told otherwise, which is the order SHA-256 asks
    // for. The sign of a word doesn't matter, as its bits stay the same.
    this.state.forEach((word, index) => digest.setInt32(index * 4, word));
    return new Uint8Array(digest.buffer);
  }

  /**
   * Adds the 64 bytes from the offset. It runs a million times for a large file, and on phones uncompiled: hence the
   * plain loops. Every index lies within its array, which the types can't know.
   */
  compress(block: Uint8Array, offset: number): void {
    const { state, words } = this;
    for (let i = 0, at = offset; i < 16; i++, at += 4) {
      words[i] =
        ((block[at] as number) << 24) |
        ((block[at + 1] as number) << 16) |
        ((block[at + 2] as number) << 8) |
        (block[at + 3] as number);
    }
    // Stretches the 16 words of the block to 64. A pair of shifts that add up to 32 is a rotation;
    // the last term of s1 and of s0 is a plain shift, whose bits are lost.
    for (let i = 16; i < 64; i++) {
      const w2 = words[i - 2] as number;
      const w15 = words[i - 15] as number;
      const s1 = ((w2 >>> 17) | (w2 << 15)) ^ ((w2 >>> 19) | (w2 << 13)) ^ (w2 >>> 10);
      const s0 = ((w15 >>> 7) | (w15 << 25)) ^ ((w15 >>> 18) | (w15 << 14)) ^ (w15 >>> 3);
      // The sum of four 32-bit numbers is still exact as a JavaScript number, so cutting it once
      // at the end is enough.
      words[i] = (s1 + (words[i - 7] as number) + s0 + (words[i - 16] as number)) | 0;
    }

    let a = state[0] as number;
    let b = state[1] as number;
    let c = state[2] as number;
    let d = state[3] as number;
    let e = state[4] as number;
    let f = state[5] as number;
    let g = state[6] as number;
    let h = state[7] as number;
    for (let i = 0; i < 64; i++) {
      const s1 = ((e >>> 6) | (e << 26)) ^ ((e >>> 11) | (e << 21)) ^ ((e >>> 25) | (e << 7));
      // Takes the bit of f where e has a 1, and that of g where it has a 0: g ^ (f ^ g) is f, and
      // g ^ 0 is g.
      const choice = g ^ (e & (f ^ g));
      const t1 = (h + s1 + choice + (ROUND_CONSTANTS[i] as number) + (words[i] as number)) | 0;
      const s0 = ((a >>> 2) | (a << 30)) ^ ((a >>> 13) | (a << 19)) ^ ((a >>> 22) | (a << 10));
      // A bit is set when at least two of a, b and c have it.
      const majority = (a & b) | (c & (a | b));
      // Moved from the back to the front, so each variable is read before it is overwritten. t1
      // must be computed before this, as it uses the old h, e, f and g.
      h = g;
      g = f;
      f = e;
      e = (d + t1) | 0;
      d = c;
      c = b;
      b = a;
      a = (t1 + s0 + majority) | 0;
    }
    // What overflows 32 bits is cut off by the array.
    state[0] = (state[0] as number) + a;
    state[1] = (state[1] as number) + b;
    state[2] = (state[2] as number) + c;
    state[3] = (state[3] as number) + d;
    state[4] = (state[4] as number) + e;
    state[5] = (state[5] as number) + f;
    state[6] = (state[6] as number) + g;
    state[7] = (state[7] as number) + h;
  }
}

export function bytesToHex(bytes: Uint8Array): string {
  // Without the padding a byte of 5 would give "5" and not "05", and the text would be shorter
  // than two digits a byte.
  return Array.from(bytes, (byte) => byte.toString(16).padStart(2, "0")).join("");
}
