/*
 * Taps a control again and again, going back after each tap, and takes the median time until the
 * text is visible.
 */
import type { Locator } from "playwright-core";

import { medianOf } from "./figures";

const RUNS = 9;

/** From the tap on a control to the text on the screen that it opens, in milliseconds. */
export async function tapTime(control: Locator, text: string): Promise<number> {
  const page = control.page();
  // Listens in the capture phase, so the mark is set before the control's own handlers run.
  await page.evaluate(() => addEventListener("click", () => performance.mark("tap"), true));
  const open = async () => {
    await control.click();
    const shown = await page.waitForFunction((wanted) => {
      const element = document.evaluate(`//*[contains(text(), "${wanted}")]`, document).iterateNext();
      const tap = performance.getEntriesByName("tap").at(-1);
      const isShown = element instanceof Element && element.checkVisibility({ opacityProperty: true });
      // A falsy result keeps waitForFunction polling; the first number ends the wait.
      return isShown && tap && performance.now() - tap.startTime;
    }, text);
    const time = Number(await shown.jsonValue());
    await page.goBack();
    return time;
  };
  // An unmeasured first run keeps one-time loading out of the median.
  await open();
  return medianOf(RUNS, open);
}
