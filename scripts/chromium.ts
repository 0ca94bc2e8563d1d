import { accessSync, constants, existsSync } from "node:fs";
import { delimiter, join } from "node:path";

import { type OnOutput, run } from "./run-command";

/** Chromium without its own windows around the page: with it the tests take half the work. */
const LIGHTEST = "chromium-headless-shell";
const NAMES = [LIGHTEST, "chromium", "chromium-browser", "google-chrome", "google-chrome-stable", "chrome"];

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

/** On Debian as root, as on a CI machine, the lightest is installed; elsewhere any will do. */
export async function requireChromium(onOutput?: OnOutput): Promise<string> {
  const found = findChromium();
  const canInstall = process.getuid?.() === 0 && existsSync("/usr/bin/apt-get");
  if (canInstall && !process.env.CHROMIUM_PATH && !found?.endsWith(LIGHTEST)) {
    const options = { env: { DEBIAN_FRONTEND: "noninteractive" }, onOutput };
    try {
      await run("apt-get", ["update"], options);
      await run("apt-get", ["install", "--yes", "--no-install-recommends", LIGHTEST], options);
    } catch (error) {
      if (found === null) throw error;
    }
  }
  const path = findChromium();
  if (path === null) {
    throw new Error("No Chromium found: install Chromium or Chrome, or name its program in CHROMIUM_PATH.");
  }
  // The tests that this process starts need not look again.
  process.env.CHROMIUM_PATH = path;
  return path;
}
