import { setTimeout } from "node:timers/promises";

import type { Page } from "playwright-core";

import { type Figure, growth, median, medianOf, milliseconds } from "./figures";

import { isRecord } from "@/demo-portal/server/exchange";
import { TestApp } from "@/e2e/test-app";

const FEW = 50;
const MANY = 5000;
const WARM_UPS = 30;
const RUNS = 25;
/** Time for all that follows from an action. */
const SETTLE_MS = 100;
const SCROLL_LIMIT_MS = 60_000;

type Room = {
  app: TestApp;
  page: Page;
  newestId: string;
  /** How long the page's main thread has worked so far; waiting doesn't count, nor do other programs. */
  workedMs: () => Promise<number>;
};

export async function measure(): Promise<Figure[]> {
  const opening = await measureOpening();
  const few = await openRoom(FEW);
  const many = await openRoom(MANY);

  /** Turn by turn, so that whatever else the machine does disturbs both alike. */
  async function compare(what: string, act: (room: Room, run: number) => Promise<unknown>): Promise<Figure> {
    const costs = { few: [] as number[], many: [] as number[] };
    // The browser speeds up code that has run often, and reading back 5,000 messages ran much of it.
    for (let run = 0; run < WARM_UPS; run++) await Promise.all([act(few, run), act(many, run)]);
    await setTimeout(SETTLE_MS);
    for (let run = 0; run < RUNS; run++) {
      costs.few.push(await costOf(few, () => act(few, run)));
      costs.many.push(await costOf(many, () => act(many, run)));
    }
    const value = growth(median(costs.few), median(costs.many));
    return { what: `${what}, ${FEW} and ${MANY} messages`, value };
  }

  const figures = [
    { what: "Opening a room", value: milliseconds(opening) },
    await compare("Key press", ({ page }) => page.keyboard.press("a")),
    await compare("Reaction", ({ app, newestId }, run) =>
      app.as("ivan", "POST", `/chat/messages/${newestId}/reaction`, { emoji: run % 2 === 0 ? "🌸" : "👍" }),
    ),
    await compare("New message", ({ app }, run) => post(app, `Новое сообщение ${run}`)),
  ];
  for (const { app, page } of [few, many]) {
    await page
      .getByText(`Новое сообщение ${RUNS - 1}`)
      .last()
      .waitFor();
    await app.close();
  }
  return figures;
}

async function costOf({ workedMs }: Room, act: () => Promise<unknown>): Promise<number> {
  const before = await workedMs();
  await act();
  await setTimeout(SETTLE_MS);
  return (await workedMs()) - before;
}

/** From the tap on a conversation to its messages. */
async function measureOpening(): Promise<number> {
  const app = await TestApp.start({ messages: FEW });
  const page = await app.openMember("anna");
  await page.evaluate(() => addEventListener("click", () => performance.mark("tap"), true));
  const open = async () => {
    await page.getByRole("button", { name: /^Длинная беседа/ }).click();
    const shown = await page.waitForFunction(
      (text) => {
        const message = document.evaluate(`//*[contains(text(), "${text}")]`, document).iterateNext();
        const tap = performance.getEntriesByName("tap").at(-1);
        const isShown = message instanceof Element && message.checkVisibility({ opacityProperty: true });
        return isShown && tap && performance.now() - tap.startTime;
      },
      `(${FEW - 1})`,
    );
    const time = Number(await shown.jsonValue());
    await page.goBack();
    return time;
  };
  await open();
  const time = await medianOf(9, open);
  await app.close();
  return time;
}

/** With all its messages loaded, as a member loads them: up to the first one, page by page, and back. */
async function openRoom(messages: number): Promise<Room> {
  const app = await TestApp.start({ messages });
  const page = await app.openMember("anna", { path: "/chat/long-room" });
  await page.getByRole("textbox", { name: "Сообщение" }).click();
  await scrollTo(page, "(2)", -1e6);
  await scrollTo(page, `(${messages})`, 1e6);
  const newestId = await post(app, "Последнее сообщение");
  await setTimeout(1000);

  const session = await page.context().newCDPSession(page);
  await session.send("Performance.enable", { timeDomain: "threadTicks" });
  const workedMs = async () => {
    const { metrics } = await session.send("Performance.getMetrics");
    return (metrics.find(({ name }) => name === "TaskDuration")?.value ?? NaN) * 1000;
  };
  return { app, page, newestId, workedMs };
}

async function scrollTo(page: Page, text: string, step: number): Promise<void> {
  const message = page.getByText(text).filter({ visible: true });
  await page.mouse.move(200, 400);
  for (const startedAt = Date.now(); (await message.count()) === 0; await setTimeout(20)) {
    if (Date.now() - startedAt > SCROLL_LIMIT_MS) throw new Error(`Scrolling never came to ${text}`);
    await page.mouse.wheel(0, step);
  }
}

async function post(app: TestApp, body: string): Promise<string> {
  const message = await app.as("ivan", "POST", "/chat/conversations/long-room/messages", { body });
  if (!isRecord(message) || typeof message.id !== "string") throw new Error("The portal took no message");
  return message.id;
}
