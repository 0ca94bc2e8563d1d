import assert from "node:assert/strict";

import type { Locator, Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { button, field, message } from "./chat-page";
import { followLink } from "./follow-link";
import { openRegistered, pushToAnna } from "./registered-device";
import type { TestApp } from "./test-app";

import { drawPng } from "@/demo-portal/media/png";
import { DOUBLE_PRESS_MS } from "@/shell/double-press";

browserTest("a tap on a push opens the screen it is about", async (app) => {
  const page = await openRegistered(app);
  await page.getByRole("tab", { name: "Чаты", selected: true }).waitFor();
  await pushToAnna(app, "Новые люди рядом", "/people");
  await page.getByRole("button", { name: "Новые люди рядом" }).click();
  await page.getByRole("tab", { name: "Люди", selected: true }).waitFor();
});

browserTest("a tap that leads to the screen in front puts no copy of it on top", async (app) => {
  const page = await openRegistered(app, "/notifications");
  const heading = page.getByRole("heading", { name: "Уведомления", includeHidden: true });
  await heading.waitFor();
  await pushToAnna(app, "Новый ответ", "/notifications");
  const loadedAgain = page.waitForRequest(/notifications.inbox/);
  await page.getByRole("button", { name: "Новый ответ" }).click();
  await loadedAgain;
  assert.equal(await heading.count(), 1);
});

browserTest(
  "a phone whose sign-in the server has ended shows no more of the member's messages",
  async (app) => {
    app.expectErrors(/401|chat.stream/);
    const page = await openRegistered(app);
    await pushToAnna(app, "Пока вы здесь", "/chat/anna-maria");
    await page.getByRole("button", { name: "Пока вы здесь" }).waitFor();
    await app.demo("/demo/tokens", { userId: "anna", action: "revoke" });
    await app.demo("/demo/stream", { userId: "anna", action: "break" });
    await page.getByRole("button", { name: "Войти через Google" }).waitFor();
    await page.getByText("Пока вы здесь").waitFor({ state: "detached" });

    await pushToAnna(app, "Только для Анны", "/chat/anna-maria");
    await page.waitForTimeout(500);
    assert.equal(await page.getByText("Только для Анны").count(), 0);
  },
);

async function follow(app: TestApp, page: Page, url: string): Promise<void> {
  await pushToAnna(app, `Весть о ${url}`, url);
  const banner = page.getByRole("button", { name: `Весть о ${url}` });
  await banner.waitFor();
  // It comes where the one before was pressed.
  await page.waitForTimeout(DOUBLE_PRESS_MS);
  await banner.click();
}

browserTest("whoever follows news from room to room loses nothing that they were writing", async (app) => {
  const page = await openRegistered(app, "/chat/anna-ivan");
  const isIn = (name: RegExp) => page.getByRole("heading", { name }).waitFor();
  await field(page).fill("Ивану");
  await follow(app, page, "/chat/anna-maria");
  await isIn(/^Мария Орлова/);
  await field(page).fill("Марии");
  await follow(app, page, "/chat/anna-ivan");
  await isIn(/^Иван Петров/);
  assert.equal(await field(page).inputValue(), "Ивану");
  await page.goBack();
  await isIn(/^Мария Орлова/);
  assert.equal(await field(page).inputValue(), "Марии");
});

browserTest("news closes no form that the member is filling in", async (app) => {
  const page = await openRegistered(app, "/chat/anna-ivan");
  const note = page.getByRole("textbox", { name: "Сообщение к запросу контакта" });
  await follow(app, page, "/people/maria");
  await note.fill("Поделитесь рассадой?");
  await follow(app, page, "/chat/anna-ivan");
  await page.getByRole("heading", { name: /^Иван Петров/ }).waitFor();
  await page.goBack();
  assert.equal(await note.inputValue(), "Поделитесь рассадой?");
  await follow(app, page, "/people");
  await page.getByRole("tab", { name: "Люди", selected: true }).waitFor();
  await page.goBack();
  assert.equal(await note.inputValue(), "Поделитесь рассадой?");
  // News of the person in front opens them anew, on top.
  await follow(app, page, "/people/maria");
  await note.and(page.locator(":placeholder-shown")).waitFor();
  await page.goBack();
  assert.equal(await note.inputValue(), "Поделитесь рассадой?");
});

browserTest(
  "news closes no form with photos alone, with people alone, or with what had failed",
  async (app) => {
    app.expectErrors(/503/);
    const page = await openRegistered(app, "/support/new");
    const isKept = async (work: Locator) => {
      await work.waitFor();
      await follow(app, page, "/people");
      await page.getByRole("tab", { name: "Люди", selected: true }).waitFor();
      await page.goBack();
      await work.waitFor();
    };

    const text = page.getByRole("textbox", { name: "Текст обращения" });
    await page.getByRole("textbox", { name: "Тема обращения" }).fill("Письма");
    await text.fill("Не приходят письма");
    await app.demo("/demo/rules", { path: "/support", method: "POST", delayMs: 1000, status: 503 });
    await page.getByRole("button", { name: /^Отправить/ }).click();
    await page.getByRole("link", { name: "Назад" }).click();
    await page.getByRole("alert").getByRole("button", { name: "OK" }).click();
    await followLink(page, "/support/new");
    await isKept(text.and(page.getByText("Не приходят письма")));

    await followLink(page, "/chat/new");
    await page.getByRole("checkbox", { name: "Иван Петров" }).click();
    await isKept(page.getByRole("checkbox", { name: "Иван Петров", checked: true }));

    await followLink(page, "/blog/new");
    const chosen = page.waitForEvent("filechooser");
    await button(page, "Из галереи").click();
    const buffer = drawPng(120, 80, (x, y) => [25, 160 * x, 220 * y]);
    await (await chosen).setFiles({ name: "1.png", mimeType: "image/png", buffer });
    await isKept(page.getByText("Фотографии · 1 из 10"));
  },
);

browserTest("what is saved or only looked for doesn't keep news from the tabs beneath", async (app) => {
  const page = await openRegistered(app, "/chat/members/reading");
  const title = page.getByRole("textbox", { name: "Название беседы", includeHidden: true });
  await page.getByRole("textbox", { name: "Поиск по имени" }).fill("Иван");
  await title.fill("Читаем вслух");
  await button(page, "Сохранить").click();
  await page.getByText("Сохранено.").waitFor();
  await follow(app, page, "/people");
  await page.getByRole("tab", { name: "Люди", selected: true }).waitFor();
  await title.waitFor({ state: "detached" });
});

browserTest(
  "whoever comes back to an open room by another way finds what they were writing there",
  async (app) => {
    const page = await openRegistered(app, "/chat/anna-ivan");
    await field(page).fill("Ещё не дописано");
    const isBack = async () => {
      await message(page, "Принёс книги, о которых говорили. Где встретимся?").waitFor();
      assert.equal(await field(page).inputValue(), "Ещё не дописано");
    };

    await follow(app, page, "/chat/anna-maria");
    await page.getByRole("heading", { name: /^Мария Орлова/ }).waitFor();
    await follow(app, page, "/chat/anna-ivan");
    await isBack();

    await follow(app, page, "/people/ivan");
    await button(page, "Написать Иван Петров").click();
    await isBack();

    await page.getByRole("link", { name: "Назад" }).click();
    await page.getByRole("heading", { name: "Чаты" }).waitFor();
  },
);
