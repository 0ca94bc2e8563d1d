import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { button } from "./chat-page";

import { DOUBLE_PRESS_MS } from "@/shell/double-press";

const MOSCOW = { city: "Москва", country: "Россия", lat: 55.7558, lon: 37.6173 };

const radio = (page: Page, name: string) => page.getByRole("radio", { name, exact: true });
const box = (page: Page, name: string) => page.getByRole("checkbox", { name, exact: true });
const field = (page: Page, name: string) => page.getByRole("textbox", { name, exact: true });
const text = (page: Page, words: string) => page.getByText(words, { exact: true });

browserTest("a new member's profile saves itself, also when the app is closed right away", async (app) => {
  let vera = await app.openMember("vera", { path: "/union/profile" });
  await text(vera, "Укажите страну и город").waitFor();
  await app.as("vera", "PATCH", "/profile", { homeLocation: MOSCOW });
  vera = await app.reopen(vera, "/union/profile");

  await vera.getByText(/^Добро пожаловать!/).waitFor();
  await radio(vera, "вегетарианство").click();
  await text(vera, "Сохранено").waitFor();
  assert.deepEqual((await app.request("PUT", "/union/profile")).body, {
    diet: "vegetarian",
    intentions: ["family", "business", "friendship", "service"].map((type) => ({ type, weight: 25 })),
  });
  assert.equal(await vera.getByText(/^Добро пожаловать!/).count(), 0);
  assert.equal(await button(vera, "Создать анкету").count(), 0);

  await field(vera, "Свой вариант: Свой интерес").fill(" Пчёлы ");
  await vera.keyboard.press("Enter");
  await box(vera, "Создание семьи").click();
  vera = await app.reopen(vera, "/union/profile");
  await text(vera, "Пчёлы ✕").waitFor();
  await box(vera, "Создание семьи").and(vera.locator("[aria-checked=false]")).waitFor();
});

browserTest("what could not be saved is there when the editor opens again, and goes out", async (app) => {
  app.expectErrors(/503/);
  await app.as("vera", "PATCH", "/profile", { homeLocation: MOSCOW });
  const vera = await app.openMember("vera", { path: "/services" });
  const entry = vera.getByRole("link", { name: /^Знакомства/ });
  await entry.click();
  // It is tried again when she leaves.
  await app.demo("/demo/rules", { method: "PUT", path: "/union/profile", status: 503, times: 2 });
  await radio(vera, "веганство").click();
  await text(vera, "Не удалось сохранить").waitFor();
  await field(vera, "Короткий статус").fill("Пеку хлеб");
  await button(vera, "Сохранить статус").click();
  await button(vera, "Сохранить статус")
    .and(vera.locator("[aria-disabled=true]:not([aria-busy=true])"))
    .waitFor();
  await text(vera, "Не удалось сохранить").waitFor();

  await vera.goBack();
  await entry.click();
  await radio(vera, "веганство").and(vera.locator("[aria-checked=true]")).waitFor();
  await text(vera, "Сохранено").waitFor();
  assert.equal(await field(vera, "Короткий статус").inputValue(), "Пеку хлеб");
});

browserTest(
  "a profile hidden without a connection is hidden once she is back, editor or not",
  async (app) => {
    app.expectErrors(/503/);
    let anna = await app.openMember("anna", { path: "/union/profile" });
    const isShown = async () =>
      JSON.stringify(await app.as("anna", "GET", "/union/profile")).includes('"isActive":true');
    // Through the front door, and with a push that tells of a like or of somebody.
    for (const path of ["/union", "/union/likes", "/union/users/seeker-2"]) {
      // It is tried again when the app is closed.
      await app.demo("/demo/rules", { method: "PUT", path: "/union/profile", status: 503, times: 2 });
      const before = await isShown();
      await box(anna, "Показывать анкету в подборе").click();
      await text(anna, "Не удалось сохранить").waitFor();
      anna = await app.reopen(anna, path);
      while ((await isShown()) === before) await anna.waitForTimeout(200);
      anna = await app.reopen(anna, "/union/profile");
    }
  },
);

browserTest("the editor opened again shows the profile while a save hangs", async (app) => {
  const anna = await app.openMember("anna", { path: "/union/profile" });
  let endSave = () => {};
  const saveEnds = new Promise<void>((resolve) => (endSave = resolve));
  await anna.route(`${app.origin}/union/profile`, async (route) => {
    if (route.request().method() === "PUT") await saveEnds;
    await route.fallback();
  });
  await radio(anna, "веганство").click();
  await text(anna, "Сохранение…").waitFor();
  await app.as("anna", "PATCH", "/profile", { statusLine: "С сайта" });
  await anna.getByRole("tab", { name: "Связи" }).click();
  await anna.getByRole("tab", { name: "Моя анкета" }).click();
  await radio(anna, "веганство").and(anna.locator("[aria-checked=true]")).waitFor();
  await radio(anna, "в отношениях").click();

  endSave();
  await anna.waitForFunction(
    () => document.querySelector<HTMLInputElement>("[aria-label='Короткий статус']")?.value === "С сайта",
  );
  await text(anna, "Сохранено").waitFor();
  assert.ok(await radio(anna, "в отношениях").isChecked());
});

browserTest("a status keeps what is typed while it is saved, and a proposal fits", async (app) => {
  const anna = await app.openMember("anna", { path: "/union/profile" });
  const status = field(anna, "Короткий статус");
  await app.demo("/demo/rules", { method: "PATCH", path: "/profile", delayMs: 1000, times: 1 });
  await status.fill("Пеку хлеб");
  await button(anna, "Сохранить статус").click();
  await status.fill("Пеку хлеб и пироги");
  await text(anna, "Сохранено").waitFor();
  assert.equal(await status.inputValue(), "Пеку хлеб и пироги");

  await button(anna, "Придумать").click();
  await anna.waitForFunction(
    () =>
      !document.querySelector<HTMLInputElement>("[aria-label='Короткий статус']")?.value.includes("пироги"),
  );
  const proposal = await status.inputValue();
  assert.ok(proposal.length <= 140 && proposal.isWellFormed(), proposal);
  assert.deepEqual((await app.request("PATCH", "/profile")).body, { statusLine: proposal });
});

browserTest("numbers are checked where they are typed", async (app) => {
  const anna = await app.openMember("anna", { path: "/union/profile" });
  await field(anna, "Рост в сантиметрах").fill("119");
  await anna.keyboard.press("Enter");
  await text(anna, "Рост: От 120 до 230.").waitFor();
  await field(anna, "Возраст партнёра от").fill("30");
  await field(anna, "Возраст партнёра до").fill("25");
  await button(anna, "Применить").first().click();
  await text(anna, "Возраст «от» больше, чем «до».").waitFor();
  assert.equal(await text(anna, "Рост: От 120 до 230.").count(), 0);
  await field(anna, "Возраст партнёра до").fill("");
  await button(anna, "Применить").first().click();
  await text(anna, "от 30 до 100 лет").waitFor();
});

browserTest("a member under 18 can take the family goal off, but not back on", async (app) => {
  const dasha = await app.openMember("dasha", { path: "/union/profile" });
  await box(dasha, "Создание семьи").click();
  await text(dasha, "Сохранено").waitFor();
  assert.deepEqual((await app.request("PUT", "/union/profile")).body, {
    intentions: [{ type: "friendship", weight: 100 }],
  });
  assert.ok(await box(dasha, "Создание семьи").isDisabled());
});

browserTest("a double press changes nothing but what was pressed", async (app) => {
  const anna = await app.openMember("anna", { path: "/union/profile" });
  await button(anna, "Создание семьи: больше на 5%").click();
  await button(anna, "Выровнять до 100%").dblclick({ delay: 60 });
  await text(anna, "Сумма: 100% ✓").waitFor();
  assert.ok(await box(anna, "Искать только мужчин").isChecked());

  await field(anna, "Свой вариант: Свой интерес").fill("пчёлы");
  await anna.keyboard.press("Enter");
  await anna.waitForTimeout(DOUBLE_PRESS_MS);
  await box(anna, "хлеб на закваске ✕").dblclick({ delay: 60 });
  await box(anna, "хлеб на закваске ✕").waitFor({ state: "detached" });
  assert.ok(await box(anna, "пчёлы ✕").isVisible());
});
