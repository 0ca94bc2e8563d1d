import { medianOf } from "./figures";

import type { TestApp } from "@/e2e/test-app";

const RUNS = 7;

/** From a member opening the page to the element that the selector finds, in milliseconds. */
export async function openTime(
  app: TestApp,
  selector: string,
  { who = "anna", path = "/" } = {},
): Promise<number> {
  const open = async () => {
    const page = await app.openMember(who, { path });
    const shown = await page.waitForFunction(
      (wanted) => document.querySelector(wanted) !== null && performance.now(),
      selector,
    );
    const time = Number(await shown.jsonValue());
    await page.context().close();
    return time;
  };
  await open();
  return medianOf(RUNS, open);
}
