/*
 * Adds up the built files of each bundle, plain and gzipped, and words both sums as one figure per
 * bundle. It only reads what is on disk, so both folders must be built first: readdirSync throws
 * when one is missing.
 */
import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { gzipSync } from "node:zlib";

import { type Figure, kilobytes } from "./figures";

const BUNDLES = [
  { what: "Browser bundle", folder: "dist/web", ending: ".js" },
  { what: "Android bundle", folder: "dist/android", ending: ".hbc" },
];

export async function measure(): Promise<Figure[]> {
  return BUNDLES.map(({ what, folder, ending }) => {
    const code = readdirSync(folder, { recursive: true, encoding: "utf8" })
      .filter((file) => file.endsWith(ending))
      .map((file) => readFileSync(join(folder, file)));
    const plain = code.reduce((sum, file) => sum + file.length, 0);
    // Files are compressed one by one, so repetition across files saves nothing in this sum.
    const packed = code.reduce((sum, file) => sum + gzipSync(file).length, 0);
    return { what, value: `${kilobytes(plain)}, ${kilobytes(packed)} compressed` };
  });
}
