import assert from "node:assert/strict";

import type { Locator, Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { button, field, message } from "./chat-page";

import { DOUBLE_PRESS_MS } from "@/shell/double-press";

const GAP_MS = 200;

/** As quick as a finger is, and on whatever lies there by the second time. */
async function pressTwice(control: Locator): Promise<void> {
  await pressPlaceTwice(control.page(), await middle(control));
}

async function middle(control: Locator): Promise<Place> {
  await control.scrollIntoViewIfNeeded();
  const place = await control.boundingBox();
  assert.ok(place);
  return { x: place.x + place.width / 2, y: place.y + place.height / 2 };
}

type Place = { x: number; y: number };

/** However busy the machine is, the finger keeps its pace. */
async function pressPlaceTwice(page: Page, place: Place): Promise<void> {
  const finger = await page.context().newCDPSession(page);
  const first = Date.now() / 1000;
  for (const timestamp of [first, first + GAP_MS / 1000]) {
    await finger.send("Input.dispatchTouchEvent", { type: "touchStart", touchPoints: [place], timestamp });
    await finger.send("Input.dispatchTouchEvent", { type: "touchEnd", touchPoints: [], timestamp });
    await page.waitForTimeout(GAP_MS);
  }
}

browserTest("who presses twice in the chat gets what one press gives", async (app) => {
  const anna = await app.openMember("anna", { path: "/chat/anna-ivan" });
  await field(anna).fill("Спасибо!");
  await button(anna, "Отправить").dblclick();
  await message(anna, "Спасибо!").click({ delay: 500 });
  await button(anna, "Удалить").dblclick();
  await button(anna, "Отмена").click();
  await button(anna, "Вложение").dblclick();
  await button(anna, "Снять на камеру").waitFor();
});

browserTest("who types and sends at once is no one who presses twice", async (app) => {
  const anna = await app.openMember("anna", { path: "/chat/anna-ivan" });
  for (const text of ["Спасибо!", ")"]) {
    await field(anna).fill(text);
    await button(anna, "Отправить").tap();
  }
  await message(anna, "Спасибо!").waitFor();
  await message(anna, ")").waitFor();
});

browserTest("who presses the arrow twice goes back once", async (app) => {
  const anna = await app.openMember("anna", { path: "/" });
  await anna.getByRole("tab", { name: "Сервисы" }).click();
  await button(anna, "Аккаунт и способы входа").click();
  await anna.getByRole("button", { name: /^Профиль, / }).click();
  await anna.getByRole("textbox", { name: "О себе" }).waitFor();
  await anna.waitForTimeout(DOUBLE_PRESS_MS);
  await pressTwice(anna.getByRole("link", { name: "Назад" }));
  await anna.waitForTimeout(DOUBLE_PRESS_MS);
  assert.equal(new URL(anna.url()).pathname, "/account");
});

browserTest("who closes a dialog by two presses opens nothing beneath it", async (app) => {
  const anna = await app.openMember("anna", { path: "/blog/authors/anna" });
  const remove = button(anna, "Удалить").first();
  await remove.click();
  await anna.waitForTimeout(DOUBLE_PRESS_MS);
  await pressTwice(button(anna, "Отмена"));
  await anna.waitForTimeout(DOUBLE_PRESS_MS);
  assert.equal(new URL(anna.url()).pathname, "/blog/authors/anna");
  await remove.click();
  await button(anna, "Отмена").waitFor();
});

browserTest("who presses twice on the way to the candidates decides on none of them unseen", async (app) => {
  const anna = await app.openMember("anna", { path: "/union/recommendations" });
  const first = anna.getByLabel("Анкета 1 из 24", { exact: true });
  await button(anna, "Понятно").click();
  const like = await middle(button(anna, "Познакомиться"));
  const tab = anna.getByRole("tab", { name: "Анкеты" });
  const settle = () => anna.waitForTimeout(2 * DOUBLE_PRESS_MS);

  // A tile of the grid.
  await button(anna, "Закрыть колоду").click();
  await button(anna, "Свайпами").waitFor();
  await settle();
  await pressPlaceTwice(anna, like);
  await settle();
  await anna.getByLabel(/^Анкета \d+ из 24$/).waitFor();

  await button(anna, "Закрыть колоду").click();
  await anna.getByRole("tab", { name: "Подборки" }).click();
  await anna.getByRole("heading", { name: "Подборки" }).waitFor();
  await settle();
  await pressTwice(tab);
  await settle();
  await first.waitFor();
});

/** Held for so long, the finger presses what lies there when it leaves. */
async function press(page: Page, place: Place, heldMs = 0): Promise<void> {
  const finger = await page.context().newCDPSession(page);
  await finger.send("Input.dispatchTouchEvent", { type: "touchStart", touchPoints: [place] });
  await page.waitForTimeout(heldMs);
  await finger.send("Input.dispatchTouchEvent", { type: "touchEnd", touchPoints: [] });
}

browserTest("who holds a message down chooses nothing from its menu by letting go", async (app) => {
  const anna = await app.openMember("anna", { path: "/chat/anna-ivan" });
  await press(anna, await middle(message(anna, "Принёс книги, о которых говорили. Где встретимся?")), 450);
  await anna.waitForTimeout(DOUBLE_PRESS_MS);
  await button(anna, "Ответить").click();
  await button(anna, "Отменить ответ").waitFor();
});

browserTest("who closes a message's menu and holds the message down at once gets it again", async (app) => {
  const anna = await app.openMember("anna", { path: "/chat/anna-ivan" });
  const place = await middle(message(anna, "Да, после обеда. Что-то передать?"));
  const reply = button(anna, "Ответить");
  await press(anna, place, 450);
  await reply.waitFor();
  await anna.waitForTimeout(2 * DOUBLE_PRESS_MS);
  await press(anna, place);
  await anna.waitForTimeout(GAP_MS);
  await press(anna, place, 450);
  await anna.waitForTimeout(DOUBLE_PRESS_MS);
  await reply.click();
  await button(anna, "Отменить ответ").waitFor();
});

browserTest("who presses on while a post is being published shares nobody else's", async (app) => {
  const anna = await app.openMember("anna", { path: "/blog" });
  const repost = button(anna, "Репост").first();
  const { x, y } = await middle(repost);
  await button(anna, "Написать пост").click();
  const publish = button(anna, "Опубликовать");
  // Both lie at the same place then.
  const height = anna.viewportSize()?.height ?? 0;
  await anna.setViewportSize({ width: 412, height: height + Math.round(y - (await middle(publish)).y) });
  await anna.getByRole("textbox").last().fill("Зацвела яблоня");
  await app.demo("/demo/rules", { path: "/blog/posts", method: "POST", delayMs: 1000, times: 1 });
  const place = { ...(await middle(publish)), x };

  await press(anna, place);
  await anna.waitForTimeout(DOUBLE_PRESS_MS);
  await press(anna, place);
  await anna.waitForURL(/\/blog$/);
  await press(anna, place);
  await anna.waitForTimeout(2 * DOUBLE_PRESS_MS);
  assert.equal(await button(anna, "Репост готов").count(), 0);
  // Now they have seen it.
  await press(anna, place);
  await button(anna, "Репост готов").waitFor();
});
