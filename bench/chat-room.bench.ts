import { setTimeout } from "node:timers/promises";

import type { Page } from "playwright-core";

import { compareCosts, COMPARED_RUNS, type Window } from "./compare-costs";
import { type Figure, milliseconds } from "./figures";
import { tapTime } from "./tap-time";

import { isRecord } from "@/demo-portal/server/exchange";
import { TestApp } from "@/e2e/test-app";

const FEW = 50;
const MANY = 5000;
const SCROLL_LIMIT_MS = 60_000;

type Room = Window & { newestId: string };

export async function measure(): Promise<Figure[]> {
  const opening = await measureOpening();
  const few = await openRoom(FEW);
  const many = await openRoom(MANY);
  const compare = async (what: string, act: (room: Room, run: number) => Promise<unknown>) => ({
    what: `${what}, ${FEW} and ${MANY} messages`,
    value: await compareCosts(few, many, act),
  });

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
      .getByText(`Новое сообщение ${COMPARED_RUNS - 1}`)
      .last()
      .waitFor();
    await app.close();
  }
  return figures;
}

/** From the tap on a conversation to its messages. */
async function measureOpening(): Promise<number> {
  const app = await TestApp.start({ messages: FEW });
  const page = await app.openMember("anna");
  const time = await tapTime(page.getByRole("button", { name: /^Длинная беседа/ }), `(${FEW - 1})`);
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
  // A phone has no pointer for the messages to move under.
  await page.mouse.move(0, 0);
  const newestId = await post(app, "Последнее сообщение");
  await setTimeout(1000);
  return { app, page, newestId };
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
