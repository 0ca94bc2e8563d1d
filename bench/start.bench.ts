import { type Figure, medianOf, milliseconds } from "./figures";

import { TestApp } from "@/e2e/test-app";

const RUNS = 7;

export async function measure(): Promise<Figure[]> {
  const app = await TestApp.start();
  const start = async () => {
    const page = await app.openMember("anna");
    const shown = await page.waitForFunction(
      () => document.querySelector('[role="tab"]') !== null && performance.now(),
    );
    const time = Number(await shown.jsonValue());
    await page.context().close();
    return time;
  };
  await start();
  const time = await medianOf(RUNS, start);
  await app.close();
  return [{ what: "From opening the page to the tabs", value: milliseconds(time) }];
}
