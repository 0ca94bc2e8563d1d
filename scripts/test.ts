import { demoBuild, phoneBuild } from "./app-build";
import { requireChromium } from "./chromium";
import { checkCode } from "./code-checks";
import { concludeSteps, step } from "./steps";
import { browserTests, phoneTests, runUnitTests } from "./test-runs";

async function builds(): Promise<boolean> {
  const forBrowser = await step("browser build", async () => void (await demoBuild()));
  const forPhone = await step("Android bundle", async () => void (await phoneBuild()));
  await step("phone tests", async (onOutput) => {
    if (!forPhone) throw new Error("Phone tests need the Android bundle.");
    return phoneTests()(onOutput);
  });
  return forBrowser;
}

async function test(): Promise<void> {
  const [hasBuild, hasBrowser] = await Promise.all([
    builds(),
    step("Chromium", async (onOutput) => void (await requireChromium(onOutput))),
    checkCode(),
    step("unit tests", runUnitTests),
  ]);
  // Alone on the machine: a busy one makes every page slow.
  await step("browser tests", async (onOutput) => {
    if (!hasBuild || !hasBrowser) throw new Error("Browser tests need the browser build and Chromium.");
    return browserTests()(onOutput);
  });
}

void test().then(concludeSteps);
