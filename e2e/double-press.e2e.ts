import { browserTest } from "./browser-test";
import { button, field, message } from "./chat-page";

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
