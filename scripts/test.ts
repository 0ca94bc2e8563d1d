import { demoBuild, phoneBuild } from "./app-build";
import { requireChromium } from "./chromium";
import { type OnOutput, run } from "./run-command";
import { type Counts, runBrowserTests, runPhoneTests, runUnitTests } from "./test-runs";

const failedSteps: string[] = [];
const total: Counts = { passed: 0, failed: 0 };

/** A line says how a step went; a failed one prints all its output first. */
async function step(name: string, work: (onOutput: OnOutput) => Promise<Counts | void>): Promise<boolean> {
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

function command(name: string, ...args: string[]) {
  return (onOutput: OnOutput) => run(`node_modules/.bin/${name}`, args, { onOutput });
}

async function builds(): Promise<boolean> {
  const forBrowser = await step("browser build", async () => void (await demoBuild()));
  const forPhone = await step("Android bundle", async () => void (await phoneBuild()));
  await step("phone tests", async (onOutput) => {
    if (!forPhone) throw new Error("Phone tests need the Android bundle.");
    return runPhoneTests(onOutput);
  });
  return forBrowser;
}

async function test(): Promise<void> {
  const [hasBuild, hasBrowser] = await Promise.all([
    builds(),
    step("Chromium", async (onOutput) => void (await requireChromium(onOutput))),
    step("types", command("tsc", "--noEmit")),
    step("lint", command("eslint", "--max-warnings=0", ".")),
    step("format", command("prettier", "--check", ".")),
    step("unit tests", runUnitTests),
  ]);
  // Alone on the machine: a busy one makes every page slow.
  await step("browser tests", async (onOutput) => {
    if (!hasBuild || !hasBrowser) throw new Error("Browser tests need the browser build and Chromium.");
    return runBrowserTests(onOutput);
  });

  console.log(failedSteps.length === 0 ? "\nAll is well." : `\nFailed: ${failedSteps.join(", ")}`);
  console.log(`${total.passed} passed, ${total.failed} failed`);
  if (failedSteps.length > 0) process.exitCode = 1;
}

void test();
