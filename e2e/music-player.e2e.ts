import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { button } from "./chat-page";

/** An hour and a half: a seek shows, and it does not end during a test. */
const CHAPTER = /^Предисловие, которое длится полтора часа, /;

const seekBar = (page: Page) => page.getByRole("slider", { name: "Перемотка" });
const positionOf = async (page: Page) => Number(await seekBar(page).getAttribute("aria-valuenow"));

browserTest("a chapter plays on above the tabs, and its player finds any place in it", async (app) => {
  const page = await app.openMember("anna", { path: "/services" });
  await page.getByRole("link", { name: /^Музыка/ }).click();
  await page.getByRole("radio", { name: "Аудиокниги" }).click();
  await page.getByRole("button", { name: /^Дорога домой/ }).click();
  await page.getByRole("button", { name: /^1\. Предисловие/ }).click();
  await page.goBack();
  await page.goBack();
  const bar = page.getByRole("button", { name: CHAPTER }).filter({ visible: true });
  await bar.dblclick();
  await page.getByRole("heading", { name: "Сейчас играет" }).waitFor();

  const { x, y, width, height } = (await seekBar(page).boundingBox()) ?? assert.fail();
  await seekBar(page).and(page.locator(":not([aria-disabled=true])")).waitFor();
  await seekBar(page).click({ position: { x: width / 3, y: height / 2 } });
  await page.getByText(/^30:\d\d$/).waitFor();
  const moveTo = (ratio: number) => page.mouse.move(x + width * ratio, y + height / 2, { steps: 5 });
  await moveTo(0.1);
  await page.mouse.down();
  await moveTo(0.5);
  await page.waitForTimeout(1200);
  const held = await positionOf(page);
  assert.ok(held > 1800 && held < 1860, "The piece plays on until the finger leaves");
  await page.mouse.up();
  await page.getByText(/^45:\d\d$/).waitFor();

  // Held still for too long it is neither a tap nor a drag.
  await moveTo(0.9);
  await page.mouse.down();
  await page.waitForTimeout(700);
  await page.mouse.up();
  const thumb = seekBar(page).locator("> div").last();
  assert.equal(await thumb.evaluate(({ style }) => Math.round(parseFloat(style.left))), 50);

  await button(page, "Пауза").filter({ visible: true }).dblclick();
  await button(page, "Играть").filter({ visible: true }).waitFor();
  const paused = await positionOf(page);
  await button(page, "Назад на 10 секунд").click();
  await button(page, "Назад на 10 секунд").click();
  assert.equal(await positionOf(page), paused - 20);

  await button(page, "Свернуть плеер").dblclick();
  await bar.waitFor();
  await page.getByRole("tab", { name: "Чаты" }).click();
  await button(page, "Остановить и закрыть плеер").filter({ visible: true }).dblclick();
  await bar.waitFor({ state: "detached" });
  assert.equal(new URL(page.url()).pathname, "/");
});

browserTest("a piece that can't be had is tried again, or closed", async (app) => {
  app.expectErrors(/503/);
  await app.demo("/demo/rules", { path: "/music/tracks/track-1/stream-url", status: 503, times: 1 });
  const page = await app.openMember("anna", { path: "/music/player" });
  await page.getByText("Сейчас ничего не играет. Выберите запись в Медиатеке.").waitFor();
  await button(page, "К Медиатеке").click();
  await page.getByRole("button", { name: /^Арати на закате/ }).click();
  await page.getByRole("button", { name: "Арати на закате, Не удалось воспроизвести" }).click();

  await page.getByText("Хранилище записей сейчас недоступно. Попробуйте чуть позже.").waitFor();
  await button(page, "Повторить").last().click();
  await page.getByText("0:02", { exact: true }).waitFor();
  // The second press would land on a piece of the list.
  await button(page, "Остановить и закрыть").dblclick();
  await page.getByRole("textbox", { name: "Поиск по Медиатеке" }).waitFor();
  assert.equal(await button(page, "Остановить и закрыть плеер").count(), 0);
});
