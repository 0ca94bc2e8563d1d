import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { call, decline, openPhone } from "./call-page";
import { button } from "./chat-page";
import type { TestApp } from "./test-app";

declare global {
  interface Window {
    /** Every player that has ever been asked to play a piece of music. */
    musicPlayers: Set<HTMLMediaElement>;
  }
}

const PIECE = /^Большой киртан 64/;

/** Anna, who has found a piece and plays it. */
async function playMusic(app: TestApp): Promise<Page> {
  const page = await openPhone(app, "anna", { path: "/services" });
  await page.getByRole("button", { name: "Выйти" }).waitFor();
  await page.evaluate(() => {
    window.musicPlayers = new Set();
    const { play } = HTMLMediaElement.prototype;
    HTMLMediaElement.prototype.play = function () {
      if (this.src.includes("/music/")) window.musicPlayers.add(this);
      return play.call(this);
    };
  });
  await page.getByRole("link", { name: "Музыка" }).click();
  await page.getByRole("button", { name: PIECE }).click();
  await sounds(page);
  return page;
}

/** The only player: how far it is, and whether it can be heard. */
const listen = (page: Page) =>
  page.evaluate(() => {
    const [player, ...others] = window.musicPlayers;
    if (!player || others.length > 0) throw new Error(`${others.length + 1} players of music`);
    return { isSilent: player.paused, at: player.currentTime };
  });

/** Waits until the piece has moved on. */
async function sounds(page: Page): Promise<void> {
  await page.waitForFunction(() => window.musicPlayers.size > 0);
  const { at } = await listen(page);
  await page.waitForFunction((from) => {
    const [player] = window.musicPlayers;
    return player && !player.paused && player.currentTime > from + 0.3;
  }, at);
}

const fallsSilent = (page: Page) =>
  page.waitForFunction(() => [...window.musicPlayers].every(({ paused }) => paused));

browserTest("music plays on through the screens, and stays paused after a voice message", async (app) => {
  const page = await playMusic(app);
  const title = await page.evaluate(() => navigator.mediaSession.metadata?.title);
  assert.equal(title, "Большой киртан 64");

  // The row of the list has the same name, above the bar of the player.
  await page.getByRole("button", { name: PIECE }).last().click();
  await button(page, "Вперёд на 10 секунд").click();
  await sounds(page);
  assert.ok((await listen(page)).at > 10);

  await button(page, "Свернуть плеер").click();
  await page.goBack();
  await page.getByRole("tab", { name: "Чаты" }).click();
  await page.getByRole("button", { name: /^Образцы сообщений/ }).click();
  await sounds(page);
  const voice = button(page, "Слушать").first();
  await voice.click();
  await fallsSilent(page);
  const { at } = await listen(page);
  await button(page, "Пауза").filter({ visible: true }).first().click();
  await page.waitForTimeout(500);
  assert.deepEqual(await listen(page), { isSilent: true, at });

  await page.goBack();
  await button(page, "Играть").click();
  await sounds(page);
  assert.ok((await listen(page)).at >= at);
});

browserTest("music comes back after a call at the same place, and ends with the sign-in", async (app) => {
  const page = await playMusic(app);
  const ivan = await openPhone(app, "ivan", { path: "/chat/anna-ivan" });
  await call(ivan);
  await fallsSilent(page);
  const { at } = await listen(page);
  await decline(page);
  await sounds(page);
  assert.ok((await listen(page)).at - at < 5);

  await page.goBack();
  await button(page, "Выйти").click();
  await fallsSilent(page);
  await page.getByRole("button", { name: /Войти/ }).first().waitFor();
  assert.equal(await page.evaluate(() => navigator.mediaSession.metadata), null);
  // A report without a sign-in would be refused, which the console tells.
  await page.waitForTimeout(500);
});

browserTest("music plays on when the browser goes back to before a reload", async (app) => {
  const page = await app.openMember("anna", { path: "/services" });
  await page.getByRole("link", { name: "Музыка" }).click();
  await page.getByRole("button", { name: PIECE }).waitFor();
  await page.reload();
  await page.getByRole("button", { name: PIECE }).click();
  await button(page, "Пауза").waitFor();
  await page.goBack();
  await page.getByRole("button", { name: "Выйти" }).waitFor();
  await button(page, "Пауза").waitFor();
});
