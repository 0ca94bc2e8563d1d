import assert from "node:assert/strict";

import { browserTest } from "./browser-test";
import { button, field, message } from "./chat-page";

import { DOUBLE_PRESS_MS } from "@/shell/double-press";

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
  const arrow = await anna.getByRole("link", { name: /^Аккаунт, / }).boundingBox();
  assert.ok(arrow);
  for (let press = 1; press <= 2; press += 1) {
    await anna.mouse.click(arrow.x + arrow.width / 2, arrow.y + arrow.height / 2);
    // As quick as a finger is.
    await anna.waitForTimeout(150);
  }
  await anna.waitForTimeout(DOUBLE_PRESS_MS);
  assert.equal(new URL(anna.url()).pathname, "/account");
});
