import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync } from "node:fs";
import { availableParallelism } from "node:os";
import { join } from "node:path";

import { type OnOutput, run } from "./run-command";

export type Counts = { passed: number; failed: number };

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

export function runBrowserTests(onOutput: OnOutput, words: readonly string[] = []): Promise<Counts> {
  return runFiles("e2e", ".e2e.ts", words, onOutput);
}

export function runPhoneTests(onOutput: OnOutput, words: readonly string[] = []): Promise<Counts> {
  return runFiles("phone-run", ".phone.ts", words, onOutput);
}

/** Each file runs in a process of its own, several at a time. The words choose files by name. */
async function runFiles(
  folder: string,
  ending: string,
  words: readonly string[],
  onOutput: OnOutput,
): Promise<Counts> {
  const files = readdirSync(folder, { recursive: true, encoding: "utf8" })
    .filter((file) => file.endsWith(ending))
    .filter((file) => words.length === 0 || words.some((word) => file.includes(word)))
    .map((file) => join(folder, file));
  if (files.length === 0) throw new Error(`No test in ${folder}/ has such a name`);
  const atOnce = Math.max(1, Math.floor(availableParallelism() / 2));
  const flags = ["--import", "tsx", "--test", "--test-reporter=tap", `--test-concurrency=${atOnce}`];
  let output = "";
  return countAfter(
    run(process.execPath, [...flags, ...files], {
      onOutput: (text) => {
        output += text;
        onOutput(text);
      },
    }),
    () => {
      const count = (kind: string) => Number(output.match(new RegExp(`^# ${kind} (\\d+)$`, "m"))?.[1] ?? 0);
      return { passed: count("pass"), failed: count("fail") + count("cancelled") };
    },
  );
}

/** As a command of its own: `npm run test:browser -- sign-in chat` takes the files with such words in their name. */
export async function runAlone(
  preparation: Promise<unknown>,
  runTests: typeof runBrowserTests,
): Promise<void> {
  try {
    await preparation;
    const { failed } = await runTests((text) => process.stdout.write(text), process.argv.slice(2));
    if (failed > 0) process.exitCode = 1;
  } catch (error) {
    console.error(error instanceof Error ? error.message : error);
    process.exitCode = 1;
  }
}

/** A run that fails without a failed test has broken down. */
async function countAfter(running: Promise<void>, count: () => Counts): Promise<Counts> {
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
