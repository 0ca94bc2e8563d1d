import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { NEWS } from "@/demo-portal/areas/chat/seed-texts";
import { drawPng } from "@/demo-portal/media/png";

import { browserTest } from "./browser-test";
import { button, expectTexts, field, message, shownTexts, write } from "./chat-page";

const ROOM = "/chat/anna-ivan";

const openMenu = (page: Page, text: string) => message(page, text).click({ delay: 500 });
const isFocused = (page: Page) => field(page).evaluate((element) => element === document.activeElement);

browserTest(
  "while a photo is on its way nothing leaves without it, not even by a double press",
  async (app) => {
    const anna = await app.openMember("anna", { path: ROOM });
    const ivan = await app.openMember("ivan", { path: ROOM });
    await field(anna).fill("Вот она");
    await app.demo("/demo/rules", { path: "/chat/conversations/anna-ivan/uploads", delayMs: 1500 });
    await button(anna, "Вложение").click();
    const chosen = anna.waitForEvent("filechooser");
    await button(anna, "Фото из галереи").click();
    const buffer = drawPng(64, 48, (x, y) => [255 * x, 255 * y, 128]);
    await (await chosen).setFiles([{ name: "a.png", mimeType: "image/png", buffer }]);

    await anna.getByRole("progressbar", { name: "Загрузка…" }).waitFor();
    await button(anna, "Записать голосовое").dblclick({ force: true });
    assert.equal(await button(anna, "Отменить запись").count(), 0);
    await button(anna, "Отправить").click();
    await message(ivan, "Вот она").waitFor();
    await ivan.getByRole("img", { name: "Фото" }).waitFor();
  },
);

browserTest("a text that failed while its author typed on goes back into the field", async (app) => {
  const anna = await app.openMember("anna", { path: ROOM });
  const ivan = await app.openMember("ivan", { path: ROOM });
  app.expectErrors(/400/);
  const path = "/chat/conversations/anna-ivan/messages";
  await app.demo("/demo/rules", { method: "POST", path, status: 400, delayMs: 500, times: 1 });
  await write(anna, "Приду к шести");
  await field(anna).fill("и принесу цветы");
  await button(anna, "Скопировать").waitFor();
  await button(anna, "Вернуть текст в поле").click();
  await button(anna, "Отправить").click();
  await message(ivan, "Приду к шести\nи принесу цветы").waitFor();
  assert.equal(await button(anna, "Скопировать").count(), 0);
});

browserTest("a double press takes one unsent text away, not the next one as well", async (app) => {
  const page = await app.openMember("anna", { path: ROOM });
  app.expectErrors(/400/);
  const path = "/chat/conversations/anna-ivan/messages";
  await app.demo("/demo/rules", { method: "POST", path, status: 400, delayMs: 500 });
  for (const text of ["Раз", "Два"]) {
    await write(page, text);
    await field(page).fill("дальше");
    await page.getByText(text, { exact: true }).waitFor();
    await page.getByText(/отправляется/).waitFor({ state: "detached" });
  }
  await button(page, "Убрать").first().dblclick();
  await page.waitForTimeout(500);
  await expectTexts(page, /^(Раз|Два)$/, ["Два"]);
});

browserTest("the field takes the focus when asked to, and not after a recording", async (app) => {
  const page = await app.openMember("anna", { path: ROOM });
  await write(page, "Проба");
  await openMenu(page, "Проба");
  await button(page, "Ответить").click();
  await page.waitForTimeout(800);
  assert.equal(await isFocused(page), true);

  await button(page, "Записать голосовое").click();
  await button(page, "Отменить запись").click();
  await field(page).waitFor();
  await page.waitForTimeout(800);
  assert.equal(await isFocused(page), false);
});

browserTest("the menu of a message opens by keyboard too", async (app) => {
  const page = await app.openMember("anna", { path: ROOM });
  const bubble = page.getByRole("group", { name: /^Вы\. Иван, вы завтра будете в храме\?/ });
  await bubble.press("Enter");
  await page.getByRole("dialog", { name: "Действия с сообщением" }).waitFor();
  await button(page, "Ответить").waitFor();
  await page.keyboard.press("Escape");
  await button(page, "Ответить").waitFor({ state: "detached" });
  assert.equal(await bubble.evaluate((element) => element === document.activeElement), true);
});

browserTest("where only others write, a message can't be answered", async (app) => {
  const page = await app.openMember("anna", { path: "/chat/news" });
  await openMenu(page, NEWS.at(-1) ?? "");
  await button(page, "Копировать текст").waitFor();
  assert.equal(await button(page, "Ответить").count(), 0);
});

browserTest("a keyboard covers no message, also further up in the room", async (app) => {
  for (let line = 1; line <= 40; line++) {
    await app.as("ivan", "POST", "/chat/conversations/anna-ivan/messages", { body: `Строка ${line}` });
  }
  const page = await app.openMember("anna", { path: ROOM });
  await message(page, "Строка 40").waitFor();
  await page.mouse.move(200, 400);
  await page.mouse.wheel(0, -700);
  await page.waitForTimeout(500);
  const lowest = async () => (await shownTexts(page, /^Строка \d+\s*$/)).at(-1);
  const before = await lowest();
  assert.notEqual(before, "Строка 40");
  for (const height of [560, 892]) {
    await page.setViewportSize({ width: 412, height });
    await page.waitForTimeout(500);
    assert.equal(await lowest(), before);
  }
});
