import type { OnOutput } from "./run-command";
import { command, step } from "./steps";

/** All that the code tells without being run. */
export async function checkCode(): Promise<void> {
  await Promise.all([
    step("types", command("tsc", "--noEmit")),
    step("lint", command("eslint", "--max-warnings=0", "--concurrency=2", ".")),
    step("import circles", findCircles),
    step("format", command("prettier", "--check", ".")),
  ]);
}

/** Once as the phone takes the files, and once as the browser does, where a `.web` twin stands in for its file. */
async function findCircles(onOutput: OnOutput): Promise<void> {
  for (const config of ["tsconfig.json", "tsconfig.browser.json"]) {
    const rule = ["--import-plugin", "--allow=all", "--deny=import/no-cycle"];
    await command("oxlint", ...rule, `--tsconfig=${config}`)(onOutput);
  }
}
