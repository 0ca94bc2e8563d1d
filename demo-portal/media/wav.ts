/** A WAV file of one channel. */
export function wavFile(samples: Int16Array, rate: number): Buffer {
  const size = samples.byteLength;
  const header = Buffer.alloc(44);
  header.write("RIFF", 0, "latin1");
  // Counts what follows the first eight bytes: the other 36 of the header and the samples.
  header.writeUInt32LE(size + 36, 4);
  header.write("WAVEfmt ", 8, "latin1");
  header.writeUInt32LE(16, 16);
  header.writeUInt16LE(1, 20);
  header.writeUInt16LE(1, 22);
  header.writeUInt32LE(rate, 24);
  header.writeUInt32LE(rate * 2, 28);
  header.writeUInt16LE(2, 32);
  header.writeUInt16LE(16, 34);
  header.write("data", 36, "latin1");
  header.writeUInt32LE(size, 40);
  // Takes the whole underlying buffer, so samples has to span all of it, as the array from melody
  // does.
  return Buffer.concat([header, Buffer.from(samples.buffer)]);
}
