import { setTimeout } from "node:timers/promises";

import type { Page } from "playwright-core";

import { growth, median } from "./figures";

import type { TestApp } from "@/e2e/test-app";

const WARM_UPS = 30;
const RUNS = 25;
/** Time for all that follows from an action. */
const SETTLE_MS = 100;

export type Window = { app: TestApp; page: Page };

/** How long the page's main thread works for an action, in a window with little and in one with much. */
export async function compareCosts<T extends Window>(
  few: T,
  many: T,
  act: (window: T, run: number) => Promise<unknown>,
): Promise<string> {
  const [fewWorked, manyWorked] = [await workedIn(few.page), await workedIn(many.page)];
  const costs = { few: [] as number[], many: [] as number[] };
  // The browser speeds up code that has run often, and filling the larger window ran much of it.
  for (let run = 0; run < WARM_UPS; run++) await Promise.all([act(few, run), act(many, run)]);
  await setTimeout(SETTLE_MS);
  // Turn by turn, so that whatever else the machine does disturbs both alike.
  for (let run = 0; run < RUNS; run++) {
    costs.few.push(await costOf(fewWorked, () => act(few, run)));
    costs.many.push(await costOf(manyWorked, () => act(many, run)));
  }
  return growth(median(costs.few), median(costs.many));
}

export const COMPARED_RUNS = RUNS;

async function costOf(workedMs: () => Promise<number>, act: () => Promise<unknown>): Promise<number> {
  const before = await workedMs();
  await act();
  await setTimeout(SETTLE_MS);
  return (await workedMs()) - before;
}

/** How long the page's main thread has worked so far; waiting doesn't count, nor do other programs. */
export async function workedIn(page: Page): Promise<() => Promise<number>> {
  const session = await page.context().newCDPSession(page);
  await session.send("Performance.enable", { timeDomain: "threadTicks" });
  return async () => {
    const { metrics } = await session.send("Performance.getMetrics");
    return (metrics.find(({ name }) => name === "TaskDuration")?.value ?? NaN) * 1000;
  };
}
