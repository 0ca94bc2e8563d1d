import { setTimeout } from "node:timers/promises";

import { compareCosts, type Window } from "./compare-costs";
import { type Figure, growth } from "./figures";
import { tapTime } from "./tap-time";

import { isRecord } from "@/demo-portal/server/exchange";
import { TestApp } from "@/e2e/test-app";

const FEW = 50;
const MANY = 5000;
const FIRST = "Арати на закате";
const SCROLL_LIMIT_MS = 120_000;

export async function measure(): Promise<Figure[]> {
  const seeded = await countTracks();
  const openings = [await measureOpening(FEW - seeded), await measureOpening(MANY - seeded)] as const;
  const few = await openLibrary(FEW - seeded);
  const many = await openLibrary(MANY - seeded);
  // A blank at the end searches for the same: the list stays as long as it is.
  const keyPress = await compareCosts(few, many, ({ page }, run) =>
    page.keyboard.press(run % 2 === 0 ? " " : "Backspace"),
  );
  const typed = await many.page.getByRole("textbox").inputValue();
  if (typed !== " ") throw new Error("The keys never came to the search");
  await few.app.close();
  await many.app.close();
  return [
    { what: `Opening the music, ${FEW} and ${MANY} pieces`, value: growth(...openings) },
    { what: `Key press in its search`, value: keyPress },
  ];
}

async function measureOpening(tracks: number): Promise<number> {
  const app = await TestApp.start({ tracks });
  const page = await app.openMember("anna", { path: "/services" });
  const time = await tapTime(page.getByRole("link", { name: /^Музыка/ }), FIRST);
  await app.close();
  return time;
}

/** With all its pieces loaded, as a member loads them: page by page to the end, and back to the search. */
async function openLibrary(tracks: number): Promise<Window> {
  const app = await TestApp.start({ tracks });
  const page = await app.openMember("anna", { path: "/music" });
  await page.getByRole("button", { name: FIRST }).waitFor();
  await page.mouse.move(200, 600);
  const end = page.getByText("Это все записи.");
  for (const startedAt = Date.now(); (await end.count()) === 0; await setTimeout(20)) {
    if (Date.now() - startedAt > SCROLL_LIMIT_MS) throw new Error("Scrolling never came to the last piece");
    await page.mouse.wheel(0, 1e6);
  }
  await page.mouse.wheel(0, -1e9);
  await page.getByRole("textbox").click();
  await setTimeout(1000);
  return { app, page };
}

async function countTracks(): Promise<number> {
  const app = await TestApp.start();
  const catalog = await app.as("anna", "GET", "/music/catalog");
  await app.close();
  if (!isRecord(catalog)) throw new Error("The portal has no music");
  return Number(catalog.totalTracks);
}
