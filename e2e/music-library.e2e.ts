import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { button } from "./chat-page";

const chip = (page: Page, name: string | RegExp) => page.getByRole("radio", { name });
const row = (page: Page, name: RegExp) => page.getByRole("button", { name });
const search = (page: Page) => page.getByRole("textbox", { name: "Поиск по Медиатеке" });

async function scrollDownTo(page: Page, text: string): Promise<void> {
  await page.mouse.move(200, 600);
  while (!(await page.getByText(text).isVisible())) {
    await page.mouse.wheel(0, 1000);
    await page.waitForTimeout(50);
  }
}

browserTest("music is found by section, style, order and search, and plays with a press", async (app) => {
  const page = await app.openMember("anna", { path: "/music" });
  await row(page, /^Арати на закате, Ансамбль «Лотос», 21 с$/).waitFor();
  await chip(page, /^Лекции/).click();
  await chip(page, /^Утро/).click();
  await chip(page, "Популярное").click();
  await row(page, /./).first().waitFor();
  const { query } = await app.request("GET", "/music/tracks");
  assert.deepEqual(query, { root: "lectures", category: "morning", sort: "popular", limit: "30" });

  await search(page).fill("нет такого");
  await page.getByText("По запросу «нет такого» ничего не нашлось.").waitFor();
  await button(page, "Сбросить поиск и стиль").click();
  await chip(page, "Все стили")
    .and(page.getByRole("radio", { checked: true }))
    .waitFor();
  await chip(page, "Всё").click();

  // The list grows shorter while the member still types.
  await row(page, /^Большой/)
    .first()
    .waitFor();
  await page.mouse.move(200, 600);
  await page.mouse.wheel(0, 40);
  await search(page).click();
  await page.keyboard.type("ябло");
  await row(page, /^Арати/).waitFor({ state: "detached" });
  await row(page, /^Яблоневый/).waitFor();
  await page.keyboard.type("невый");
  assert.equal(await search(page).inputValue(), "яблоневый");
  await search(page).press("Enter");
  const found = row(page, /^Яблоневый сад/);
  await found.dblclick();
  await page.getByRole("button", { name: /^Яблоневый сад.*Сейчас: играет$/ }).waitFor();
  await found.first().click({ delay: 500 });
  await page.getByRole("button", { name: /^Яблоневый сад.*Сейчас: пауза$/ }).waitFor();
});

browserTest(
  "a page of the list that fails comes with a press, and the list goes on to its end",
  async (app) => {
    app.expectErrors(/503/);
    const page = await app.openMember("anna", { path: "/music" });
    await row(page, /^Арати/).waitFor();
    await app.demo("/demo/rules", { path: "/music/tracks", status: 503, times: 1 });
    await scrollDownTo(page, "Хранилище записей сейчас недоступно. Попробуйте чуть позже.");
    await button(page, "Повторить").click();
    await scrollDownTo(page, "Это все записи.");
  },
);

browserTest(
  "audiobooks that failed to load come back, are found by their reader and list their chapters",
  async (app) => {
    app.expectErrors(/50\d|404/);
    await app.demo("/demo/rules", { path: "/music/audiobooks", status: 500, times: 1 });
    const page = await app.openMember("anna", { path: "/music" });
    await row(page, /^Арати/).waitFor();
    assert.equal(await chip(page, "Аудиокниги").count(), 0);
    await chip(page, /^Лекции/).click();
    await chip(page, "Аудиокниги").click();

    await search(page).fill("мадхави");
    await row(page, /^Дорога домой/).waitFor({ state: "detached" });
    await row(page, /^Сказки у очага, читает Анна Мадхави, 3 главы$/).dblclick();
    await row(page, /^1\. Глава 1, 25 с$/).click();
    await row(page, /^1\. Глава 1, .*Сейчас: играет$/).waitFor();
    await page.goBack();
    await search(page).waitFor();

    const withdrawn = await app.openMember("ivan", { path: "/music/audiobooks/withdrawn" });
    await withdrawn.getByText("Запись недоступна — возможно, её сняли с публикации.").waitFor();
  },
);
