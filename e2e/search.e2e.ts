import assert from "node:assert/strict";

import type { Locator, Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { button } from "./chat-page";

import { DOUBLE_PRESS_MS } from "@/shell/double-press";

const field = (page: Page) => page.getByRole("textbox", { name: "Поиск по Talinkora" });
const heading = (page: Page, name: string) => page.getByRole("heading", { name, exact: true });

browserTest(
  "one word finds people, communities, messages and materials; each leads to its place",
  async (app) => {
    const page = await app.openMember("anna", { path: "/services" });
    await page.getByRole("search", { name: "Поиск по Talinkora" }).click();
    await page.getByText("Люди, общины, ваша переписка и материалы сервисов").waitFor();
    await page.keyboard.type("казан");
    const places: [string, RegExp, Locator][] = [
      ["Люди", /^Мария Орлова\..* Казань\. Профиль$/, button(page, "Отправить запрос контакта")],
      ["Общины", /^Сад Туласи\..* Община$/, page.getByText("Ферма, го-шала · Казань")],
      ["Переписка", /Казани.* Переписка$/, page.getByRole("textbox", { name: "Сообщение" })],
    ];
    for (const [group, row, place] of places) {
      await heading(page, group).waitFor();
      // Twice, as many do: it opens once.
      await page.getByRole("button", { name: row }).dblclick();
      await place.waitFor();
      // So soon after the last one, a press would count as a part of it.
      await page.waitForTimeout(DOUBLE_PRESS_MS);
      await page.goBack();
      await page.waitForURL(/\/search$/);
    }
    const site = page.waitForEvent("popup");
    await page.getByRole("link", { name: /^Лекция в Казани\..*Образование, откроется на сайте$/ }).click();
    assert.equal((await site).url(), `${app.origin}/library/lectures/kazan`);
    // An address outside the portal is never offered.
    assert.equal(await page.getByText("Саженцы почтой").count(), 0);
    await button(page, "Назад").click();
    await page.waitForURL(/\/services$/);

    const reopened = await app.reopen(page, "/search");
    await button(reopened, "Назад").click();
    await reopened.getByRole("tab", { name: "Сервисы", selected: true }).waitFor();
  },
);

browserTest("an older answer never takes the place of a newer one", async (app) => {
  const page = await app.openMember("anna", { path: "/search" });
  await app.demo("/demo/rules", { path: "/communities", delayMs: 2500, times: 1 });
  await field(page).fill("казан");
  await app.request("GET", "/assistant/search");
  await field(page).fill("лотос");
  await page.getByRole("button", { name: /^Община «Лотос»/ }).waitFor();
  await page.waitForTimeout(2500);
  await page.getByRole("button", { name: /^Община «Лотос»/ }).waitFor();
  assert.equal(await page.getByText("Сад Туласи").count(), 0);
});

browserTest("says what didn't answer, what wasn't found, and searches again after a failure", async (app) => {
  app.expectErrors(/Failed to load resource/);
  const page = await app.openMember("anna", { path: "/search" });
  await app.demo("/demo/rules", { path: "/chat/people/search", status: 503, times: 1 });
  await field(page).fill("лотос");
  await page.getByText(/^Не успели ответить: Люди\./).waitFor();

  await field(page).fill("ъъ");
  await page.getByText("По запросу «ъъ» ничего не нашлось").waitFor();
  await page.getByText(/Переписку ищем с трёх букв\./).waitFor();
  await page.getByText(/^Не успели ответить: Рынок\./).waitFor();

  const server = await app.cutServer(page);
  await field(page).fill("сад");
  await page.getByText(/^Поиск не ответил/).waitFor();
  await server.mend();
  await button(page, "Повторить").click();
  await page.getByRole("button", { name: /^Сад Туласи/ }).waitFor();
  await button(page, "Очистить поиск").click();
  await page.getByText("Люди, общины, ваша переписка и материалы сервисов").waitFor();
  assert.equal(await field(page).evaluate((input) => input === document.activeElement), true);
});
