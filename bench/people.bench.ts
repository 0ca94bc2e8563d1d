import { setTimeout } from "node:timers/promises";

import { compareCosts, type Window } from "./compare-costs";
import { type Figure, growth } from "./figures";
import { openTime } from "./open-time";

import { isRecord } from "@/demo-portal/server/exchange";
import { TestApp } from "@/e2e/test-app";

const FEW = 50;
const MANY = 5000;
const SCROLL_LIMIT_MS = 180_000;
/** The extra members of a measurement all write to Anna: only the directory is to grow. */
const READER = "ivan";

export async function measure(): Promise<Figure[]> {
  const seeded = await countPeople();
  const opening = growth(await measureOpening(FEW - seeded), await measureOpening(MANY - seeded));
  const few = await openDirectory(FEW - seeded);
  const many = await openDirectory(MANY - seeded);
  // A blank searches for the same: the list stays as long as it is.
  const keyPress = await compareCosts(few, many, ({ page }, run) =>
    page.keyboard.press(run % 2 === 0 ? " " : "Backspace"),
  );
  await few.app.close();
  await many.app.close();
  return [
    { what: `Start to a directory of ${FEW} and ${MANY}`, value: opening },
    { what: "Key press in its search", value: keyPress },
  ];
}

async function measureOpening(members: number): Promise<number> {
  const app = await TestApp.start({ members });
  const time = await openTime(app, '[role="button"][aria-label^="Анна Мадхави"]', {
    who: READER,
    path: "/people",
  });
  await app.close();
  return time;
}

/** With all its people loaded, as a member loads them: page by page to the end, and back to the search. */
async function openDirectory(members: number): Promise<Window> {
  const app = await TestApp.start({ members });
  const page = await app.openMember(READER, { path: "/people" });
  await page.getByRole("button", { name: /^Анна Мадхави/ }).waitFor();
  let atEnd = false;
  const lastPage = page
    .waitForResponse(
      async (reply) => reply.url().includes("/chat/people/search") && !(await reply.json()).hasMore,
      { timeout: SCROLL_LIMIT_MS },
    )
    .finally(() => (atEnd = true));
  await page.mouse.move(200, 600);
  while (!atEnd) {
    await page.mouse.wheel(0, 1e6);
    await setTimeout(20);
  }
  await lastPage;
  await page.mouse.wheel(0, -1e9);
  await page.getByRole("textbox").click();
  await setTimeout(1000);
  return { app, page };
}

async function countPeople(): Promise<number> {
  const app = await TestApp.start();
  let count = 0;
  for (let page = 1, more = true; more; page++) {
    const reply = await app.as(READER, "GET", `/chat/people/search?page=${page}`);
    if (!isRecord(reply) || !Array.isArray(reply.items)) throw new Error("The portal has no people");
    count += reply.items.length;
    more = reply.hasMore === true;
  }
  await app.close();
  return count;
}
