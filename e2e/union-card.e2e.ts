/*
 * Moves the deck's cards by mouse and by finger and checks where they end up. `openCard` finds a
 * card with several photos, `pull` and `stroke` move it along the points of a `Way`, and
 * `waitUntilAtRest` lets it settle before positions are compared. The tests cover a pull that is
 * too short, taps and strokes on a touch screen, and a decision under reduced motion. Coordinates
 * are pixels of the window, so they depend on its size.
 */
import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { button } from "./chat-page";
import type { TestApp } from "./test-app";

import { DOUBLE_PRESS_MS } from "@/shell/double-press";

/**
 * `by` is the distance from `from`, not the point where the movement ends.
 */
type Way = { from: [x: number, y: number]; by: [x: number, y: number] };

const STEPS = 10;
const person = (page: Page) => page.getByRole("link", { name: /\. Открыть анкету$/ });
const photos = (page: Page) => page.getByRole("slider", { name: /, фото \d из / });

/** The deck at a card with several photos. */
async function openCard(app: TestApp): Promise<Page> {
  const page = await app.openMember("anna", { path: "/union/recommendations" });
  await button(page, "Понятно").click();
  await person(page).waitFor();
  // What the hint covered takes no strokes before that.
  await page.waitForTimeout(DOUBLE_PRESS_MS);
  // The count comes first because reading the label of a slider that isn't there would wait until
  // it times out. Cards without photos and those whose label ends in "из 1" are passed over.
  while ((await photos(page).count()) === 0 || /из 1$/.test(await photoPlace(page))) {
    await button(page, "Следующая анкета").click();
  }
  return page;
}

async function photoPlace(page: Page): Promise<string> {
  return (await photos(page).getAttribute("aria-label")) ?? "";
}

/**
 * Gives `STEPS` + 1 points, both ends included: from [200, 300] by [90, 20], step 5 is [245, 310]
 * and step 10 is [290, 320].
 */
function pointsOf({ from, by }: Way): [x: number, y: number][] {
  return Array.from({ length: STEPS + 1 }, (_, step) => [
    from[0] + (by[0] * step) / STEPS,
    from[1] + (by[1] * step) / STEPS,
  ]);
}

/** Pulls with the mouse, and holds still before letting go: what was pulled quickly is not thrown. */
async function pull(page: Page, way: Way): Promise<void> {
  await page.mouse.move(...way.from);
  await page.mouse.down();
  for (const point of pointsOf(way)) await page.mouse.move(...point);
  await page.waitForTimeout(200);
  await page.mouse.up();
}

/**
 * Playwright's touchscreen can only tap, so a stroke is sent as raw touch events over Chromium's
 * own protocol. Unlike `pull`, it lifts the finger without a pause, while the movement is still
 * quick.
 */
async function stroke(page: Page, way: Way): Promise<void> {
  const finger = await page.context().newCDPSession(page);
  const touch = (type: "touchStart" | "touchMove" | "touchEnd", points: [x: number, y: number][]) =>
    finger.send("Input.dispatchTouchEvent", { type, touchPoints: points.map(([x, y]) => ({ x, y })) });
  await touch("touchStart", [way.from]);
  for (const point of pointsOf(way)) await touch("touchMove", [point]);
  await touch("touchEnd", []);
  await finger.detach();
}

async function waitUntilAtRest(page: Page): Promise<void> {
  const place = () => person(page).boundingBox();
  // Returns once two looks, 100 ms apart, find the card in the same place. A missing box never
  // counts as rest, so a card that is just being replaced is waited for.
  for (let before = await place(), now = null; ; before = now) {
    await page.waitForTimeout(100);
    now = await place();
    if (before && now && before.x === now.x && before.y === now.y) return;
  }
}

browserTest("a card that is pulled a little comes back, also by the name, and opens nothing", async (app) => {
  const page = await openCard(app);
  await waitUntilAtRest(page);
  const name = await person(page).innerText();
  const place = await photoPlace(page);
  const resting = await person(page).boundingBox();
  assert.ok(resting);

  await pull(page, { from: [200, 300], by: [90, 20] });
  assert.equal(await photoPlace(page), place);
  await waitUntilAtRest(page);
  // This pull starts on the link itself, 20 pixels inside its corner. Letting go there must not
  // count as a click, which the path below confirms.
  await pull(page, { from: [resting.x + 20, resting.y + 20], by: [60, 0] });
  await waitUntilAtRest(page);
  assert.deepEqual(await person(page).boundingBox(), resting);
  assert.equal(await person(page).innerText(), name);
  assert.equal(new URL(page.url()).pathname, "/union/recommendations");

  await person(page).click();
  await page.waitForURL(/\/union\/users\//);
});

browserTest("a finger turns the photos, sends the card off and scrolls its details", async (app) => {
  const page = await openCard(app);
  // The photos don't turn by themselves then.
  await page.emulateMedia({ reducedMotion: "reduce" });
  await waitUntilAtRest(page);
  const place = await photoPlace(page);
  await page.touchscreen.tap(330, 300);
  // `and` asks for a slider that also bears the new label, so this waits until the photo has
  // turned. The tap at 330 of 412 pixels goes forward, the one at 80 goes back.
  await photos(page)
    .and(page.getByLabel(place.replace("фото 1", "фото 2")))
    .waitFor();
  await page.touchscreen.tap(80, 300);
  await photos(page).and(page.getByLabel(place)).waitFor();

  await button(page, "Развернуть анкету").click();
  await button(page, "Фото 2").click();
  await photos(page)
    .and(page.getByLabel(place.replace("фото 1", "фото 2")))
    .waitFor();
  // The window is made low so that the details have something to scroll.
  await page.setViewportSize({ width: 360, height: 560 });
  const whole = page.getByRole("link", { name: "Вся анкета" });
  const before = await whole.boundingBox();
  await stroke(page, { from: [180, 400], by: [0, -150] });
  // Scrolling may lag behind the finger, so this waits until the link has risen by more than 50 of
  // the 150 pixels.
  await page.waitForFunction(
    ([link, y]) => link instanceof Element && link.getBoundingClientRect().y < y - 50,
    [await whole.elementHandle(), before?.y ?? 0] as const,
  );
  await button(page, "Свернуть анкету").click();
  await button(page, "Развернуть анкету").waitFor();

  await page.emulateMedia({ reducedMotion: "no-preference" });
  const name = await person(page).innerText();
  // The finger goes from x = 180 to x = 20; a stroke to the left is a pass, as the request shows.
  await stroke(page, { from: [180, 150], by: [-160, 0] });
  await person(page).filter({ hasNotText: name }).waitFor();
  const { body } = await app.request("POST", "/union/swipes");
  assert.match(JSON.stringify(body), /"pass"/);
});

browserTest("with reduced motion a card that is decided on fades where it is", async (app) => {
  const page = await openCard(app);
  await page.emulateMedia({ reducedMotion: "reduce" });
  await waitUntilAtRest(page);
  const name = await person(page).innerText();
  // Notes the left edge of this card's link on each frame, inside the page, where no movement
  // between two calls from the test is missed. The label is fixed at the start, so the next card
  // isn't measured. The handle keeps the set within reach for the end of the test.
  const seen = await person(page).evaluateHandle(({ ariaLabel }) => {
    const watch = {
      lefts: new Set<number>(),
      look() {
        const link = document.querySelector(`[aria-label="${ariaLabel}"]`);
        if (link) watch.lefts.add(link.getBoundingClientRect().left);
        requestAnimationFrame(watch.look);
      },
    };
    watch.look();
    return watch;
  });
  await button(page, "Познакомиться").click();
  await person(page).filter({ hasNotText: name }).waitFor();
  // One value means that the card was seen and never moved sideways.
  assert.equal(await seen.evaluate(({ lefts }) => lefts.size), 1);
});
