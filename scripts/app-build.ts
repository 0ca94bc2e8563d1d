import { createHash } from "node:crypto";
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from "node:fs";
import { join } from "node:path";

import { run } from "./run-command";

const PLATFORMS = ["web", "android"] as const;
export type Platform = (typeof PLATFORMS)[number];
type Environment = Readonly<Record<string, string | undefined>>;

export function isPlatform(value: unknown): value is Platform {
  return PLATFORMS.some((platform) => platform === value);
}

/** Keeps Expo's commands off the network and from asking. */
export const quietExpo = { EXPO_OFFLINE: "1", EXPO_NO_TELEMETRY: "1", CI: "1" };

/** A browser build that talks to whatever portal serves it. */
const demoBuildKeys = { APP_BUILD_KIND: "dev", APP_API_ORIGIN: "self", APP_WEB_ORIGIN: "self" };

/** Builds beside the old build and takes its place at the end, so a portal that serves it never sees a half. */
export async function build(platform: Platform, environment: Environment = process.env): Promise<string> {
  const folder = join("dist", platform);
  console.log(`Building ${folder}…`);
  const fresh = join("dist", `.${platform}-${process.pid}`);
  const old = `${fresh}-old`;
  const print = fingerprint(environment);
  mkdirSync("dist", { recursive: true });
  let output = "";
  try {
    const options = { env: { ...environment, ...quietExpo }, onOutput: (text: string) => (output += text) };
    const plain = platform === "android" ? ["--no-minify", "--no-bytecode"] : [];
    const command = ["export", "--platform", platform, "--output-dir", fresh, ...plain];
    await run("node_modules/.bin/expo", command, options);
    if (platform === "web") {
      fetchSharedCodeLater(join(fresh, "index.html"));
    } else {
      await run("node", ["node_modules/expo-constants/scripts/getAppConfig.js", ".", fresh], options);
      await compile(phoneCode(fresh));
    }
    writeFileSync(join(fresh, STAMP), print);
    if (existsSync(folder)) renameSync(folder, old);
    renameSync(fresh, folder);
  } catch (error) {
    throw new Error(`${folder} could not be built\n${output}`, { cause: error });
  } finally {
    for (const left of [fresh, old]) rmSync(left, { recursive: true, force: true });
  }
  return folder;
}

/**
 * The first screens do without the code that several others share, a third of all. The page would read it before them:
 * now `platform/screen-code.web.ts` brings it along with the first screen that has code of its own.
 */
function fetchSharedCodeLater(page: string): void {
  const html = readFileSync(page, "utf8");
  const script = /<script src="([^"]+\/__common-[^"]+)" defer><\/script>/;
  if (!script.test(html)) throw new Error(`${page} names no shared code`);
  writeFileSync(page, html.replace(script, '<meta name="shared-code" content="$1" />'));
}

/** The phone's app in plain JavaScript, as `phone-run/` runs it. */
export function phoneCode(folder: string): string {
  const files = readdirSync(folder, { recursive: true, encoding: "utf8" });
  const code = files.find((file) => file.endsWith(".js"));
  if (code === undefined) throw new Error(`${folder} holds no code`);
  return join(folder, code);
}

/** For the phone's own engine, as Gradle does when it packs the app. */
async function compile(file: string): Promise<void> {
  const { buildHermesBundleAsync } = await import("@expo/metro-config/build/serializer/exportHermes");
  const code = readFileSync(file, "utf8");
  const options = { projectRoot: ".", filename: file, code, map: null, minify: true };
  const { hbc } = await buildHermesBundleAsync(options);
  writeFileSync(file.replace(/js$/, "hbc"), hbc);
}

/** The browser build for the demo portal. */
export function demoBuild(): Promise<string> {
  return currentBuild("web", { ...process.env, ...demoBuildKeys });
}

export function phoneBuild(): Promise<string> {
  return currentBuild("android", process.env);
}

/** Builds only when the sources or the build keys have changed. */
async function currentBuild(platform: Platform, environment: Environment): Promise<string> {
  const folder = join("dist", platform);
  const stamp = join(folder, STAMP);
  const isCurrent = existsSync(stamp) && readFileSync(stamp, "utf8") === fingerprint(environment);
  return isCurrent ? folder : build(platform, environment);
}

const STAMP = ".fingerprint";
const NOT_IN_THE_APP = new Set([
  ...["node_modules", "dist", "android", "demo-portal", "e2e", "phone-run", "bench", "scripts"],
  ...["eslint.config.js", "jest.config.js", "jest.setup.js"],
]);

function fingerprint(environment: Environment): string {
  const hash = createHash("sha256");
  for (const key of Object.keys(environment).sort()) {
    if (/^(APP|EXPO_PUBLIC)_/.test(key)) hash.update(`${key}=${environment[key]}\n`);
  }
  for (const file of sourceFiles(".")) hash.update(`${file}\n`).update(readFileSync(file));
  return hash.digest("hex");
}

function sourceFiles(folder: string): string[] {
  return readdirSync(folder, { withFileTypes: true })
    .filter(({ name }) => !name.startsWith(".") && !/\.test\.tsx?$|\.md$|\.log$/.test(name))
    .filter(({ name }) => folder !== "." || !NOT_IN_THE_APP.has(name))
    .sort((a, b) => (a.name < b.name ? -1 : 1))
    .flatMap((entry) => {
      const path = join(folder, entry.name);
      return entry.isDirectory() ? sourceFiles(path) : [path];
    });
}
