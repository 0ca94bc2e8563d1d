import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { button, field, message } from "./chat-page";
import { openRegistered, pushToAnna } from "./registered-device";
import type { TestApp } from "./test-app";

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
