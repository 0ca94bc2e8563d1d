import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync } from "node:fs";
import { availableParallelism } from "node:os";
import { join } from "node:path";

import { type OnOutput, run } from "./run-command";
import type { Counts } from "./steps";
import { chooseTests } from "./test-choice";

const UNIT_RESULTS = join(".cache", "unit-tests.json");

export async function runUnitTests(onOutput: OnOutput): Promise<Counts> {
  mkdirSync(".cache", { recursive: true });
  rmSync(UNIT_RESULTS, { force: true });
  return countAfter(
    run("node_modules/.bin/jest", ["--ci", "--maxWorkers=50%", "--json", `--outputFile=${UNIT_RESULTS}`], {
      onOutput,
    }),
    () => {
      if (!existsSync(UNIT_RESULTS)) return { passed: 0, failed: 0 };
      const results = new Map(Object.entries(JSON.parse(readFileSync(UNIT_RESULTS, "utf8"))));
      const count = (key: string) => Number(results.get(key));
      // A file that can't even start has no tests to count.
      const failed = count("numFailedTests") + count("numRuntimeErrorTestSuites");
      return { passed: count("numPassedTests"), failed };
    },
  );
}

/** Chooses at once, and runs when it is told to. */
type ChosenTests = (onOutput: OnOutput) => Promise<Counts>;

export function browserTests(words: readonly string[] = []): ChosenTests {
  return testFiles("e2e", ".e2e.ts", words);
}

export function phoneTests(words: readonly string[] = []): ChosenTests {
  return testFiles("phone-run", ".phone.ts", words);
}

function testFiles(folder: string, ending: string, words: readonly string[]): ChosenTests {
  const all = readdirSync(folder, { recursive: true, encoding: "utf8" })
    .filter((path) => path.endsWith(ending))
    .map((path) => ({ path: join(folder, path), text: readFileSync(join(folder, path), "utf8") }));
  const { files, names } = chooseTests(all, words);
  // The largest first, so that none is left to the end.
  const paths = files.sort((a, b) => b.text.length - a.text.length).map(({ path }) => path);
  const patterns = names.map((name) => `--test-name-pattern=${name.replace(/[^\p{L}\d ]/gu, "\\$&")}`);
  return (onOutput) => runFiles(paths, patterns, onOutput);
}

/** Each file runs in a process of its own, several at a time. */
function runFiles(
  files: readonly string[],
  patterns: readonly string[],
  onOutput: OnOutput,
): Promise<Counts> {
  const waiting = [...files];
  const total: Counts = { passed: 0, failed: 0 };
  const runNext = async (): Promise<void> => {
    const file = waiting.shift();
    if (file === undefined) return;
    const { passed, failed } = await runFile(file, patterns, onOutput);
    total.passed += passed;
    total.failed += failed;
    return runNext();
  };
  const atOnce = Math.max(1, Math.floor(availableParallelism() / 2));
  return countAfter(Promise.all(Array.from({ length: atOnce }, runNext)), () => total);
}

async function runFile(file: string, patterns: readonly string[], onOutput: OnOutput): Promise<Counts> {
  let output = "";
  const options = {
    onOutput: (text: string) => {
      output += text;
      onOutput(text);
    },
  };
  const command = ["--import", "tsx", "--test-reporter=tap", ...patterns, file];
  const ok = await run(process.execPath, command, options).then(
    () => true,
    () => false,
  );
  const count = (kind: string) => Number(output.match(new RegExp(`^# ${kind} (\\d+)$`, "m"))?.[1] ?? 0);
  const failed = count("fail") + count("cancelled");
  // A file that can't even start has no tests to count.
  return { passed: count("pass"), failed: ok ? failed : Math.max(1, failed) };
}

/**
 * As a command of its own: `npm run test:browser -- sign-in chat` takes the files with such words in their name, and
 * `npm run test:browser -- "signing out holds"` the tests.
 */
export async function runAlone(choose: typeof browserTests, prepare: () => Promise<unknown>): Promise<void> {
  try {
    const runTests = choose(process.argv.slice(2));
    await prepare();
    const { failed } = await runTests((text) => process.stdout.write(text));
    if (failed > 0) process.exitCode = 1;
  } catch (error) {
    console.error(error instanceof Error ? error.message : error);
    process.exitCode = 1;
  }
}

/** A run that fails without a failed test has broken down. */
async function countAfter(running: Promise<unknown>, count: () => Counts): Promise<Counts> {
  const breakdown = await running.then(
    () => null,
    (error: unknown) => error,
  );
  const counts = count();
  if (counts.failed > 0) return counts;
  if (breakdown !== null) throw breakdown;
  if (counts.passed === 0) throw new Error("Not one test ran");
  return counts;
}
