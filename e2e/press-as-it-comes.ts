import assert from "node:assert/strict";

import type { Locator } from "playwright-core";

/** Presses where `target` stands now, in the very moment in which a control so named has come onto the screen. */
export async function pressAsItComes(target: Locator, label: string): Promise<{ pressed: Promise<void> }> {
  const place = await target.boundingBox();
  assert(place);
  const pressed = target.page().evaluate(
    ([x, y, awaited]) =>
      new Promise<void>((done) => {
        const observer = new MutationObserver(() => {
          if (!document.querySelector(`[aria-label="${awaited}"]`)) return;
          observer.disconnect();
          const hit = document.elementFromPoint(x, y);
          if (hit instanceof HTMLElement) hit.click();
          done();
        });
        observer.observe(document.body, { childList: true, subtree: true });
      }),
    [place.x + place.width / 2, place.y + place.height / 2, label] as const,
  );
  return { pressed };
}
