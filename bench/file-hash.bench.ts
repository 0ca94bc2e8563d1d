import { type Figure, milliseconds } from "./figures";

import { sha256InChunks } from "@/self-update/sha256-in-chunks";

const MEGABYTE = 1024 * 1024;
const FILE_MEGABYTES = 100;

/** How a downloaded file is checked where the phone can't do it outside the app's thread. */
export async function measure(): Promise<Figure[]> {
  const chunk = new Uint8Array(MEGABYTE).map((_, index) => index * 31);
  const startedAt = performance.now();
  const pauses = watchPauses();
  await sha256InChunks({
    totalBytes: FILE_MEGABYTES * MEGABYTE,
    readChunk: (_, length) => chunk.subarray(0, length),
  });
  const seconds = (performance.now() - startedAt) / 1000;
  return [
    {
      what: `Checking a file of ${FILE_MEGABYTES} MB`,
      value: `${Math.round(FILE_MEGABYTES / seconds)} MB/s, longest pause ${milliseconds(pauses.longest())}`,
    },
  ];
}

/** How long the thread was held at a stretch: as long a press would have waited. */
function watchPauses(): { longest(): number } {
  let longest = 0;
  let seenAt = performance.now();
  const look = () => {
    const now = performance.now();
    longest = Math.max(longest, now - seenAt);
    seenAt = now;
  };
  const timer = setInterval(look, 0);
  return {
    longest() {
      clearInterval(timer);
      look();
      return longest;
    },
  };
}
