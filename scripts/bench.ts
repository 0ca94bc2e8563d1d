import { readdirSync } from "node:fs";
import { resolve } from "node:path";

import { build, demoBuild } from "./app-build";

import type { Figure } from "@/bench/figures";
import { closeBrowser } from "@/e2e/test-app";

/** Each bench/*.bench.ts measures one thing; one after the other, so that none slows another. */
async function bench(): Promise<void> {
  await demoBuild();
  await build("android");
  for (const file of readdirSync("bench").filter((name) => name.endsWith(".bench.ts"))) {
    const { measure }: { measure: () => Promise<Figure[]> } = await import(resolve("bench", file));
    for (const { what, value } of await measure()) console.log(`${what.padEnd(40)} ${value}`);
  }
}

bench()
  .catch((error: unknown) => {
    console.error(error instanceof Error ? error.message : error);
    process.exitCode = 1;
  })
  .finally(closeBrowser);
