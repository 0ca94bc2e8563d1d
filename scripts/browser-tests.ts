import { demoBuild } from "./app-build";
import { requireChromium } from "./chromium";
import { runBrowserTests } from "./test-runs";

/** `npm run test:browser -- sign-in chat` runs the files with one of the words in their name. */
async function browserTests(): Promise<void> {
  await Promise.all([demoBuild(), requireChromium()]);
  const { failed } = await runBrowserTests((text) => process.stdout.write(text), process.argv.slice(2));
  if (failed > 0) process.exitCode = 1;
}

browserTests().catch((error: unknown) => {
  console.error(error instanceof Error ? error.message : error);
  process.exitCode = 1;
});
