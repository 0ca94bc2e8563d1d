import type { Page } from "playwright-core";

import { isRecord } from "@/demo-portal/server/exchange";

import { button } from "./chat-page";
import { INAUDIBLE, openPhone, shows } from "./call-page";
import type { TestApp } from "./test-app";

const ARRIVAL_LIMIT_MS = 20_000;

/** A new group of Anna, Ivan and Maria, each in its room, and of others who have no window. */
export async function openGroup(
  app: TestApp,
  ...others: string[]
): Promise<{ id: string; anna: Page; ivan: Page; maria: Page }> {
  const group = { kind: "group", title: "Созвон", memberIds: ["ivan", "maria", ...others] };
  const reply = await app.as("anna", "POST", "/chat/conversations", group);
  const id = isRecord(reply) ? String(reply.id) : "";
  const open = async (name: string) => {
    const page = await openPhone(app, name, { path: `/chat/${id}` });
    // Whoever isn't in the room yet gets a banner across it when the call starts.
    await joinButton(page).waitFor();
    return page;
  };
  const [anna, ivan, maria] = await Promise.all([open("anna"), open("ivan"), open("maria")]);
  return { id, anna, ivan, maria };
}

/** In the header of the room: the first one starts the call, the others join it. */
export const joinButton = (page: Page) =>
  page.getByRole("button", { name: /^(Групповой звонок$|Присоединиться к звонку)/ });

export async function enter(page: Page): Promise<void> {
  await joinButton(page).click();
  await shows(page, /^\d человека? · 0:\d\d$/, ARRIVAL_LIMIT_MS);
}

export const leave = (page: Page) => button(page, "Выйти из звонка").click();

/** Somebody in the call, as a screen reader tells of them. */
export const person = (page: Page, label: RegExp) => page.getByLabel(label).filter({ visible: true });

/** How much sound has come over each connection that stands. */
function soundOfEach(page: Page): Promise<number[]> {
  return page.evaluate(async () => {
    const open = window.callConnections.filter(({ connectionState }) => connectionState === "connected");
    return Promise.all(
      open.map(async (connection) => {
        let energy = 0;
        (await connection.getStats()).forEach((entry) => {
          if (entry.type === "inbound-rtp") energy += entry.totalAudioEnergy ?? 0;
        });
        return energy;
      }),
    );
  });
}

/** Waits until everyone hears each of the others, from now on. */
export async function hearEachOther(...pages: Page[]): Promise<void> {
  await Promise.all(pages.map((page, index) => hears(page, pages.length - 1, `Window ${index + 1}`)));
}

async function hears(page: Page, others: number, who: string): Promise<void> {
  let before = await soundOfEach(page);
  for (
    const startedAt = Date.now();
    Date.now() - startedAt < ARRIVAL_LIMIT_MS;
    await page.waitForTimeout(200)
  ) {
    const now = await soundOfEach(page);
    // Connections came or went: from here it counts.
    if (now.length !== before.length) before = now;
    const heard = now.filter((energy, place) => energy - (before[place] ?? 0) > INAUDIBLE);
    if (now.length === others && heard.length === others) return;
  }
  throw new Error(
    `${who} doesn't hear ${others} others: ${before.join()} → ${(await soundOfEach(page)).join()}`,
  );
}
