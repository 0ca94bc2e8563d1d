/*
 * Checks the hash in chunks against Node's own SHA-256, and pins down what happens around it: the
 * order of reads, progress and pauses, the effect of a cancel, and the messages for bad input. The
 * files are byte arrays in memory, and the callbacks passed in record or steer each run.
 */
import { createHash } from "node:crypto";

import { HashCancelledError, sha256InChunks } from "./sha256-in-chunks";

const MEGABYTE = 1024 * 1024;
const sha256 = (bytes: Uint8Array) => createHash("sha256").update(bytes).digest("hex");

test("reads a file piece by piece, telling how far it is and letting the thread go in between", async () => {
  // 2.5 MB make two full chunks and a last one of 524288 bytes.
  const file = new Uint8Array(2.5 * MEGABYTE).map((_, index) => index * 7);
  const steps: string[] = [];
  const digest = await sha256InChunks({
    totalBytes: file.length,
    readChunk(offset, length) {
      steps.push(`read ${offset}, ${length}`);
      return file.subarray(offset, offset + length);
    },
    onProgress: (done) => steps.push(`done ${done}`),
    // A pause within a chunk follows a read or another pause. The filter below keeps only those
    // right after a "done", so the expected list doesn't depend on the machine's speed.
    yieldToEventLoop: async () => void steps.push("pause"),
  });
  expect(digest).toBe(sha256(file));
  // A busy machine may pause more often.
  expect(steps.filter((step, index) => step !== "pause" || steps[index - 1]?.startsWith("done"))).toEqual([
    "done 0",
    "read 0, 1048576",
    "done 1048576",
    "pause",
    "read 1048576, 1048576",
    "done 2097152",
    "pause",
    "read 2097152, 524288",
    "done 2621440",
  ]);
});

test("a slow phone gets its thread back within a piece", async () => {
  const now = jest.spyOn(Date, "now");
  let time = 0;
  // Each look at the clock moves it on by 20 ms. The first slice after a pause sees 20 ms, the
  // second 40, which is over the limit of 30, so every second slice of the 64 brings a pause: 32
  // in all.
  now.mockImplementation(() => (time += 20));
  const pause = jest.fn(async () => {});
  const file = new Uint8Array(MEGABYTE);
  const digest = await sha256InChunks({
    totalBytes: file.length,
    readChunk: () => file,
    yieldToEventLoop: pause,
  });
  // Restored before the expectations, so that a failing one doesn't leave the clock replaced for
  // later tests.
  now.mockRestore();
  expect(digest).toBe(sha256(file));
  expect(pause.mock.calls.length).toBeGreaterThan(10);
});

test("an empty file is not read", async () => {
  const readChunk = jest.fn();
  await expect(sha256InChunks({ totalBytes: 0, readChunk })).resolves.toBe(sha256(new Uint8Array()));
  expect(readChunk).not.toHaveBeenCalled();
});

test("a cancel counts until the end", async () => {
  const readChunk = (_: number, length: number) => new Uint8Array(length);
  const cancelledAt = (bytes: number) => {
    let done = 0;
    return sha256InChunks({
      totalBytes: 10,
      chunkSize: 5,
      readChunk,
      onProgress: (position) => (done = position),
      // With 0 the cancel holds before the first read, with 5 between the two chunks, and with 10
      // only after the last chunk, where just the check behind the loop can notice it.
      isCancelled: () => done >= bytes,
    });
  };
  await expect(cancelledAt(0)).rejects.toThrow(HashCancelledError);
  await expect(cancelledAt(5)).rejects.toThrow(HashCancelledError);
  await expect(cancelledAt(10)).rejects.toThrow(HashCancelledError);
  await expect(sha256InChunks({ totalBytes: 0, readChunk, isCancelled: () => true })).rejects.toThrow(
    "Проверка файла отменена",
  );
});

test.each([
  [{ totalBytes: -1 }, "неверный размер файла -1"],
  [{ totalBytes: 1.5 }, "неверный размер файла 1.5"],
  [{ totalBytes: 1, chunkSize: 0 }, "неверный размер куска 0"],
  [{ totalBytes: 12, chunkSize: 8 }, "прочитано 3 байт вместо 4 на позиции 8"],
])("%j is refused", async (options, message) => {
  // Only reads past the start come back short: of 12 bytes in chunks of 8 the first read is whole,
  // and the second gets 3 bytes where 4 are wanted.
  const readChunk = (offset: number, length: number) => new Uint8Array(offset ? 3 : length);
  await expect(sha256InChunks({ ...options, readChunk })).rejects.toThrow(`sha256InChunks: ${message}`);
});
