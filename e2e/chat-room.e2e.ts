import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { DIALOGUES } from "@/demo-portal/areas/chat/seed-texts";

import { browserTest } from "./browser-test";
import { button, field, message, write } from "./chat-page";

const ROOM = "/chat/anna-ivan";

const openMenu = (page: Page, text: string) =>
  page.getByText(text, { exact: true }).filter({ visible: true }).first().click({ delay: 500 });

browserTest("two members write, react, correct and delete, and each sees it at once", async (app) => {
  const anna = await app.openMember("anna", { path: ROOM });
  const ivan = await app.openMember("ivan", { path: ROOM, theme: "dark" });

  await field(ivan).fill("Привет");
  await anna.getByText("печатает…").waitFor();
  await button(ivan, "Отправить").click();
  await message(anna, "Привет").waitFor();
  await anna.getByText("печатает…").waitFor({ state: "detached" });
  // What a screen reader says of it on either side.
  await anna.getByRole("group", { name: /^Иван Петров\. Привет\. \d\d:\d\d$/ }).waitFor();
  await ivan.getByRole("group", { name: /^Вы\. Привет\. \d\d:\d\d, прочитано$/ }).waitFor();

  await openMenu(anna, "Привет");
  await button(anna, "Реакция 🌸").click();
  await button(ivan, "Реакция 🌸, 1").waitFor();

  await openMenu(ivan, "Привет");
  await button(ivan, "Изменить").click();
  await ivan.getByRole("textbox", { name: "Новый текст сообщения" }).fill("Добрый вечер");
  await button(ivan, "Сохранить").click();
  await openMenu(anna, "Добрый вечер");
  await button(anna, "Ответить").click();
  await write(anna, "Взаимно");
  await message(ivan, "Взаимно").waitFor();

  await openMenu(ivan, "Добрый вечер");
  await button(ivan, "Удалить").click();
  const question = ivan.getByRole("alert").filter({ hasText: "«Добрый вечер»" });
  await question.getByRole("button", { name: "Удалить" }).click();
  await anna.getByText("Сообщение удалено").waitFor();
});

browserTest("a message that fails comes back, also to someone who has left the room", async (app) => {
  const page = await app.openMember("anna");
  await page.getByRole("button", { name: /^Иван Петров/ }).click();
  await field(page).waitFor();
  app.expectErrors(/503/);
  const path = "/chat/conversations/anna-ivan/messages";
  await app.demo("/demo/rules", { method: "POST", path, status: 503, delayMs: 500 });

  await write(page, "Первая попытка");
  await page.getByText(/отправляется/).waitFor();
  await page.getByText("Сервер временно недоступен. Попробуйте позже.").waitFor();
  await page.getByText(/отправляется/).waitFor({ state: "detached" });
  await button(page, "Отправить").click();
  await field(page).fill("Следующая мысль");
  await page.getByText("Сообщение не отправлено").waitFor();
  await page.getByText("Первая попытка", { exact: true }).waitFor();

  await button(page, "Отправить").click();
  await page.goBack();
  for (const text of ["«Первая попытка»", "«Следующая мысль»"]) {
    const told = page.getByRole("alert").filter({ hasText: text });
    await told.getByRole("button", { name: "Закрыть" }).click();
  }
  await page.getByRole("button", { name: /^Иван Петров/ }).click();
  await page.getByText("Первая попытка", { exact: true }).waitFor();
  assert.equal(await field(page).inputValue(), "Следующая мысль");
});

browserTest("older messages come in front, new ones leave the reader where they are", async (app) => {
  const page = await app.openMember("anna", { path: "/chat/festival" });
  await page
    .getByText(/у главного входа 🌸/)
    .last()
    .waitFor();
  await page.mouse.move(200, 400);
  const opening = page.getByText(DIALOGUES[0]?.[0] ?? "");
  while ((await opening.count()) === 0) {
    await page.mouse.wheel(0, -700);
    await page.waitForTimeout(100);
  }

  await page.waitForTimeout(500);
  const place = async () => (await opening.first().boundingBox())?.y;
  const before = await place();
  await app.as("ivan", "POST", "/chat/conversations/festival/messages", { body: "Я уже на месте" });
  await page.waitForTimeout(500);
  assert.equal(await place(), before);

  await write(page, "Иду!");
  await page.getByText("Иду!", { exact: true }).waitFor();
  await page.getByText("Я уже на месте").waitFor();
});
