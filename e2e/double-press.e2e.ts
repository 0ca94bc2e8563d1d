import assert from "node:assert/strict";

import type { Locator, Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { button, field, message } from "./chat-page";

import { DOUBLE_PRESS_MS } from "@/shell/double-press";

/** As quick as a finger is, and on whatever lies there by the second time. */
async function pressTwice(control: Locator): Promise<void> {
  await pressPlaceTwice(control.page(), await middle(control));
}

async function middle(control: Locator): Promise<[x: number, y: number]> {
  const place = await control.boundingBox();
  assert.ok(place);
  return [place.x + place.width / 2, place.y + place.height / 2];
}

/** In the page itself: one that is busy would get a press from outside too late to be the second half. */
function pressPlaceTwice(page: Page, place: [x: number, y: number]): Promise<void> {
  return page.evaluate(async ([clientX, clientY]) => {
    for (let press = 1; press <= 2; press += 1) {
      const hit = document.elementFromPoint(clientX, clientY);
      for (const type of ["mousedown", "mouseup", "click"]) {
        hit?.dispatchEvent(new MouseEvent(type, { clientX, clientY, bubbles: true, cancelable: true }));
      }
      await new Promise((resolve) => setTimeout(resolve, 200));
    }
  }, place);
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

browserTest("who presses the arrow twice goes back once", async (app) => {
  const anna = await app.openMember("anna", { path: "/" });
  await anna.getByRole("tab", { name: "Сервисы" }).click();
  await button(anna, "Аккаунт и способы входа").click();
  await anna.getByRole("button", { name: /^Профиль, / }).click();
  await anna.getByRole("textbox", { name: "О себе" }).waitFor();
  await anna.waitForTimeout(DOUBLE_PRESS_MS);
  await pressTwice(anna.getByRole("link", { name: /^Аккаунт, / }));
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

browserTest("who presses somebody in the feed twice sends no like from the deck that opens", async (app) => {
  const anna = await app.openMember("anna", { path: "/union/recommendations" });
  await button(anna, "Понятно").click();
  const like = await middle(button(anna, "Познакомиться"));
  await anna.waitForTimeout(DOUBLE_PRESS_MS);
  await button(anna, "Закрыть колоду").click();
  await button(anna, "Свайпами").waitFor();
  await anna.waitForTimeout(DOUBLE_PRESS_MS);
  await pressPlaceTwice(anna, like);
  await anna.waitForTimeout(DOUBLE_PRESS_MS);
  await anna.getByLabel(/^Анкета \d+ из 24$/).waitFor();
});
