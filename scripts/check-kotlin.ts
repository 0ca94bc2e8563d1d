import {
  existsSync,
  mkdirSync,
  mkdtempSync,
  readFileSync,
  readdirSync,
  rmSync,
  writeFileSync,
} from "node:fs";
import { tmpdir } from "node:os";
import { dirname, join } from "node:path";

import { androidStubs } from "./kotlin/android-stubs";
import { resourceClass } from "./kotlin/module-resources";
import { run } from "./run-command";

/** Too large for everybody's node_modules: 160 MB that only this check needs. */
const TOOLS = { "kotlin-compiler": "2.4.20", "@nativescript/types-android": "9.1.1" };
const TOOLS_FOLDER = ".cache/kotlin";
const TYPINGS = "@nativescript/types-android/lib/android/android-platform-37.d.ts";
/** That of React Native's build. */
const LANGUAGE_VERSION = "2.1";

const installed = (path: string) => join(TOOLS_FOLDER, "node_modules", path);

async function installTools(): Promise<void> {
  const isThere = ([name, version]: [string, string]) => {
    const manifest = installed(`${name}/package.json`);
    return existsSync(manifest) && JSON.parse(readFileSync(manifest, "utf8")).version === version;
  };
  if (Object.entries(TOOLS).every(isThere)) return;
  console.log("Fetching the Kotlin compiler…");
  mkdirSync(TOOLS_FOLDER, { recursive: true });
  const packages = Object.entries(TOOLS).map(([name, version]) => `${name}@${version}`);
  const quietly = ["--no-save", "--no-fund", "--no-audit"];
  await run("npm", ["install", "--prefix", TOOLS_FOLDER, ...quietly, ...packages]);
}

function filesIn(folder: string, ending: string): string[] {
  return readdirSync(folder, { recursive: true, encoding: "utf8" })
    .filter((file) => file.endsWith(ending))
    .map((file) => join(folder, file));
}

const textOf = (files: readonly string[]) => files.map((file) => readFileSync(file, "utf8")).join("\n");

/** Java sources of what the Kotlin is compiled against, apart from the stubs that are Kotlin themselves. */
function javaStubs(stubs: readonly string[]): Map<string, string> {
  const sources = androidStubs(installed(TYPINGS), textOf([...filesIn("modules", ".kt"), ...stubs]));
  for (const module of readdirSync("modules")) {
    const kotlin = textOf(filesIn(`modules/${module}`, ".kt"));
    const packageName = /^package ([\w.]+)/m.exec(kotlin)?.[1] ?? module;
    const main = `modules/${module}/android/src/main`;
    sources.set(`${packageName.replaceAll(".", "/")}/R.java`, resourceClass(main, packageName, kotlin));
  }
  return sources;
}

/** Type-checks the native modules without the Android SDK: names, types and resources, not behaviour. */
async function checkKotlin(): Promise<void> {
  let version = "";
  await run("javac", ["-version"], { onOutput: (text) => (version += text) }).catch(() => undefined);
  if (Number(/javac (\d+)/.exec(version)?.[1] ?? 0) < 17) {
    throw new Error("The Kotlin check needs the javac of a JDK, version 17 or newer.");
  }
  await installTools();
  const folder = mkdtempSync(join(tmpdir(), "kotlin-"));
  try {
    const stubs = filesIn("scripts/kotlin/stubs", ".kt");
    for (const [file, text] of javaStubs(stubs)) {
      mkdirSync(dirname(join(folder, file)), { recursive: true });
      writeFileSync(join(folder, file), text);
    }
    await run("javac", ["-nowarn", "-d", join(folder, "java"), ...filesIn(folder, ".java")]);
    const language = ["-language-version", LANGUAGE_VERSION, "-Xsuppress-version-warnings"];
    const folders = ["-classpath", join(folder, "java"), "-d", join(folder, "kotlin")];
    const sources = [...stubs, ...filesIn("modules", ".kt")];
    await run(installed("kotlin-compiler/bin/kotlinc"), ["-no-reflect", ...language, ...folders, ...sources]);
  } finally {
    rmSync(folder, { recursive: true });
  }
  console.log("The Kotlin fits.");
}

checkKotlin().catch((error: unknown) => {
  console.error(error instanceof Error ? error.message : error);
  process.exitCode = 1;
});
