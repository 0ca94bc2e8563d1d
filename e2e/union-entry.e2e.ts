import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { button } from "./chat-page";

const field = (page: Page, name: string) => page.getByRole("textbox", { name, exact: true });
const heading = (page: Page, name: string) => page.getByRole("heading", { name }).filter({ visible: true });

/** Members with a profile come to the candidates, whose deck opens by itself. */
const deckHint = (page: Page) => button(page, "Понятно");

browserTest("a member without a home gives her town and comes to the candidates", async (app) => {
  const page = await app.openMember("yan", { path: "/services" });
  await page.getByRole("link", { name: /^Знакомства/ }).click();
  await heading(page, "Укажите страну и город").waitFor();
  assert.equal(new URL(page.url()).pathname, "/union/location");

  const save = button(page, "Сохранить и продолжить");
  await field(page, "Страна").pressSequentially("россия");
  await field(page, "Город").pressSequentially("пушкин");
  await page.getByText("Выберите город из списка подсказок.").waitFor();
  assert(await save.isDisabled());
  await button(page, "Пушкин, Россия, Санкт-Петербург").click();
  await page.getByText("Выбрано: Пушкин, Россия").waitFor();
  assert.equal(await field(page, "Страна").inputValue(), "Россия");
  // What was picked is not looked for again.
  await page.waitForTimeout(600);
  assert.equal(await page.getByText("Выберите город из списка подсказок.").count(), 0);

  app.expectErrors(/503/);
  await app.demo("/demo/rules", { method: "PATCH", path: "/profile", status: 503, times: 1 });
  await save.click();
  await page.getByRole("alert").getByText("Сервер временно недоступен. Попробуйте позже.").waitFor();
  await save.dblclick();
  await deckHint(page).waitFor();
  const { body } = await app.request("PATCH", "/profile");
  assert.deepEqual(body, {
    homeLocation: {
      city: "Пушкин",
      country: "Россия",
      lat: 59.7142,
      lon: 30.3964,
      displayName: "Пушкин, Санкт-Петербург, Россия",
    },
  });

  // Neither the entry nor the form is left behind.
  await page.goBack();
  await page.getByRole("link", { name: /^Знакомства/ }).waitFor();
  await page.getByRole("link", { name: /^Знакомства/ }).click();
  await deckHint(page).waitFor();
});

browserTest("the way into matchmaking opens once the server answers again", async (app) => {
  const page = await app.openMember("anna", { path: "/services" });
  const entry = page.getByRole("link", { name: /^Знакомства/ });
  await entry.waitFor();
  const { mend } = await app.cutServer(page);
  await entry.click();
  await page.getByRole("alert").getByText("Нет соединения с сервером.", { exact: true }).waitFor();
  await mend();
  await button(page, "Повторить").click();
  await deckHint(page).waitFor();
});

browserTest("a feed that can't find the member doesn't lead in circles", async (app) => {
  app.expectErrors(/404/);
  await app.demo("/demo/rules", { path: "/union/recommendations", status: 404, times: 2 });
  const page = await app.openMember("anna", { path: "/union/recommendations" });
  await page.getByRole("alert").getByText("Не удалось открыть Знакомства.", { exact: true }).waitFor();
  await button(page, "Повторить").click();
  await deckHint(page).waitFor();
});

browserTest("a search that can't begin or finds no town says so", async (app) => {
  const page = await app.openMember("yan", { path: "/union/location" });
  await field(page, "Город").fill("Китеж-град");
  await page.getByText(/^Напишите и страну/).waitFor();
  await field(page, "Страна").fill("Россия");
  await page.getByText(/^Такого города не нашлось/).waitFor();
});
