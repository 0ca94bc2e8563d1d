import { type OnOutput, run } from "./run-command";

export type Counts = { passed: number; failed: number };

const failedSteps: string[] = [];
const total: Counts = { passed: 0, failed: 0 };

/** A line says how a step went; a failed one prints all its output first. */
export async function step(
  name: string,
  work: (onOutput: OnOutput) => Promise<Counts | void>,
): Promise<boolean> {
  const startedAt = Date.now();
  let output = "";
  let counts: Counts | void = undefined;
  let ok = true;
  try {
    counts = await work((text) => (output += text));
    ok = !counts?.failed;
  } catch (error) {
    ok = false;
    output += `\n${error instanceof Error ? error.message : String(error)}`;
  }
  if (!ok) {
    failedSteps.push(name);
    console.log(`\n${output.trim()}\n`);
  }
  total.passed += counts?.passed ?? 0;
  total.failed += counts?.failed ?? 0;
  const seconds = Math.round((Date.now() - startedAt) / 1000);
  const figures = counts ? `${counts.passed} passed, ${counts.failed} failed, ` : "";
  console.log(`${ok ? "✓" : "✗"} ${name} (${figures}${seconds} s)`);
  return ok;
}

export function command(name: string, ...args: string[]) {
  return (onOutput: OnOutput) => run(`node_modules/.bin/${name}`, args, { onOutput });
}

/** The last words of a command made of steps, which fails when one of them did. */
export function concludeSteps(): void {
  console.log(failedSteps.length === 0 ? "\nAll is well." : `\nFailed: ${failedSteps.join(", ")}`);
  if (total.passed + total.failed > 0) console.log(`${total.passed} passed, ${total.failed} failed`);
  if (failedSteps.length > 0) process.exitCode = 1;
}
