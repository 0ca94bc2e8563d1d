/*
 * Drags cards aside with the mouse while a watcher inside the page records the gap between frames
 * and counts the cards that appear. The two sides share one object that lives in the page: the
 * swipes wait on its card count, and its totals are read once at the end, before the app closes.
 */
import { setTimeout } from "node:timers/promises";

import type { Page } from "playwright-core";

import type { Figure } from "./figures";

import { TestApp } from "@/e2e/test-app";

const CARDS = 50;
const FRAME_MS = 1000 / 60;
const MOVES = 16;

/** Swipes through the deck, and watches in the page each frame and each new card. */
export async function measure(): Promise<Figure[]> {
  const app = await TestApp.start();
  const page = await app.openMember("anna", { path: "/union/recommendations" });
  await page.getByRole("button", { name: "Понятно" }).click();
  await setTimeout(1000);
  // A handle keeps the live object in the page, so each later wait sees its current counters.
  const watch = await page.evaluateHandle(watchDeck);
  for (let card = 1; card <= CARDS; card++) {
    await swipe(page, card % 2 === 0 ? 180 : -180);
    // The card on show at the start counts as the first, so after swipe 1 the count must reach 2.
    await page.waitForFunction(([{ cards }, count]) => cards > count, [watch, card] as const);
    await setTimeout(300);
  }
  const { underFinger, between, cards, photosAwaited } = await watch.evaluate((seen) => seen);
  await app.close();
  return [
    { what: `Frames dropped under the finger, ${CARDS} cards`, value: dropped(underFinger) },
    { what: "Frames dropped as cards leave and come", value: dropped(between) },
    { what: "Cards that came before their photo", value: `${photosAwaited} of ${cards}` },
  ];
}

function dropped(gaps: readonly number[]): string {
  // At 60 frames a second the limit is 25 ms: a gap of 16.7 ms is on time, one of 33.3 ms has
  // missed a frame.
  const late = gaps.filter((gap) => gap > 1.5 * FRAME_MS);
  const longest = Math.round(Math.max(...gaps));
  return `${late.length} of ${gaps.length}, longest ${longest} ms`;
}

/** Runs in the page. */
function watchDeck() {
  const seen = {
    /** From frame to frame, in milliseconds. */
    underFinger: [] as number[],
    between: [] as number[],
    cards: 0,
    photosAwaited: 0,
    isDown: false,
    lastFrame: performance.now(),
    shown: "",
    // Uses `seen` and not `this`, because requestAnimationFrame calls the function without its
    // object.
    look(now: number) {
      (seen.isDown ? seen.underFinger : seen.between).push(now - seen.lastFrame);
      seen.lastFrame = now;
      const name = document.querySelector('[aria-label$=". Открыть анкету"]');
      if (name?.ariaLabel && name.ariaLabel !== seen.shown) {
        seen.shown = name.ariaLabel;
        seen.cards++;
        let card = name.parentElement;
        // Climbs from the labelled element to the nearest ancestor that holds a picture or a
        // slider, so the photo checked belongs to the same card.
        while (card && !card.querySelector('img, [role="slider"]')) card = card.parentElement;
        if (card?.querySelector("img")?.complete === false) seen.photosAwaited++;
      }
      requestAnimationFrame(seen.look);
    },
  };
  addEventListener("pointerdown", () => (seen.isDown = true), true);
  addEventListener("pointerup", () => (seen.isDown = false), true);
  requestAnimationFrame(seen.look);
  return seen;
}

async function swipe(page: Page, by: number): Promise<void> {
  await page.mouse.move(206, 300);
  await page.mouse.down();
  for (let move = 1; move <= MOVES; move++) {
    // For 180 pixels each step is 11.25, from 206 to 386, about one step per frame.
    await page.mouse.move(206 + (by * move) / MOVES, 300);
    await setTimeout(FRAME_MS);
  }
  await page.mouse.up();
}
