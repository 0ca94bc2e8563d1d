import { mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { basename } from "node:path";

import { run } from "./run-command";

/**
 * Writes the app's typefaces into assets/fonts, less what nobody writes here: `node scripts/run.js fonts`. Needs
 * Python with fonttools (Debian: python3-fonttools).
 */

const SOURCE = "node_modules/@expo-google-fonts";
const FACES = [
  "unbounded/500Medium/Unbounded_500Medium.ttf",
  "unbounded/700Bold/Unbounded_700Bold.ttf",
  "manrope/400Regular/Manrope_400Regular.ttf",
  "manrope/500Medium/Manrope_500Medium.ttf",
  "manrope/600SemiBold/Manrope_600SemiBold.ttf",
  "manrope/700Bold/Manrope_700Bold.ttf",
  "ibm-plex-mono/400Regular/IBMPlexMono_400Regular.ttf",
  "ibm-plex-mono/600SemiBold/IBMPlexMono_600SemiBold.ttf",
];

/** Latin with all its marks, for Sanskrit names, and every Cyrillic letter. */
const LETTERS = ["0020-007E", "00A0-017F", "02B0-036F", "0400-052F", "1E00-1E9F"];
/** Punctuation, money, №, ™, arrows, mathematics, and shapes such as ●. */
const SIGNS = ["2000-206F", "20A0-20BF", "2116", "2122", "2190-21FF", "2200-22FF", "25A0-25FF"];

/** Manrope pushes a dot so far beneath the 1 behind it that 26.12 reads as 2612. */
const FREE_THE_DOT = `
import sys
from fontTools.ttLib import TTFont

font = TTFont(sys.argv[1], recalcTimestamp=False)
pairs = font["GPOS"].table.LookupList.Lookup[0].SubTable[0]
for sign in ("period", "comma"):
    for pair in pairs.PairSet[pairs.Coverage.glyphs.index(sign)].PairValueRecord:
        if pair.SecondGlyph == "one":
            pair.Value1.XAdvance = 0
font.save(sys.argv[1])
`;

async function writeFaces(): Promise<void> {
  mkdirSync("assets/fonts", { recursive: true });
  const unicodes = [...LETTERS, ...SIGNS].map((range) => `U+${range}`).join(",");
  for (const face of FACES) {
    const file = `assets/fonts/${basename(face)}`;
    await run("python3", [
      "-m",
      "fontTools.subset",
      `${SOURCE}/${face}`,
      `--unicodes=${unicodes}`,
      `--output-file=${file}`,
      // A changed typeface must not go by the reserved name of the original. The app has names of its own.
      "--obfuscate-names",
    ]);
    if (face.startsWith("manrope/")) await run("python3", ["-c", FREE_THE_DOT, file]);
  }
  const licences = ["unbounded", "manrope", "ibm-plex-mono"].map((family) =>
    readFileSync(`${SOURCE}/${family}/LICENSE_FONT`, "utf8"),
  );
  writeFileSync("assets/fonts/LICENSE", licences.join("\n\n"));
}

writeFaces().catch((error: unknown) => {
  console.error(error instanceof Error ? error.message : error);
  process.exitCode = 1;
});
