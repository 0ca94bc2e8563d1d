import { accessSync, constants, existsSync } from "node:fs";
import { delimiter, join } from "node:path";

import { type OnOutput, run } from "./run-command";

const NAMES = ["chromium", "chromium-browser", "google-chrome", "google-chrome-stable", "chrome"];

function canRun(path: string): boolean {
  try {
    accessSync(path, constants.X_OK);
    return true;
  } catch {
    return false;
  }
}

/** The browser that CHROMIUM_PATH names, else the first on PATH. */
export function findChromium(): string | null {
  const named = process.env.CHROMIUM_PATH;
  if (named) {
    if (canRun(named)) return named;
    throw new Error(`CHROMIUM_PATH names no program: ${named}`);
  }
  const folders: string[] = (process.env.PATH ?? "").split(delimiter);
  return NAMES.flatMap((name) => folders.map((folder) => join(folder, name))).find(canRun) ?? null;
}

/** On Debian as root, as on a fresh CI machine, a missing browser is installed. */
export async function requireChromium(onOutput?: OnOutput): Promise<string> {
  const found = findChromium();
  if (found) return found;
  if (process.getuid?.() === 0 && existsSync("/usr/bin/apt-get")) {
    const options = { env: { DEBIAN_FRONTEND: "noninteractive" }, onOutput };
    await run("apt-get", ["update"], options);
    await run("apt-get", ["install", "--yes", "--no-install-recommends", "chromium"], options);
    const installed = findChromium();
    if (installed) return installed;
  }
  throw new Error("No Chromium found: install Chromium or Chrome, or name its program in CHROMIUM_PATH.");
}
