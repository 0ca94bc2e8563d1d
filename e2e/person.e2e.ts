import { isRecord } from "@/demo-portal/server/exchange";

import { browserTest } from "./browser-test";
import { button, message, write } from "./chat-page";

browserTest("a member asks for a contact, is let in and writes", async (app) => {
  const anna = await app.openMember("anna", { path: "/people/maria" });
  await anna.getByRole("textbox", { name: "Сообщение к запросу контакта" }).fill("  Как вы сушите мяту? ");
  await anna.getByText("Необязательно. Осталось символов: 478").waitFor();
  await button(anna, "Отправить запрос контакта").click();
  await anna.getByText("Запрос отправлен, ждём ответа").waitFor();

  const requests = await app.as("maria", "GET", "/chat/people/requests");
  const incoming: unknown[] = isRecord(requests) && Array.isArray(requests.incoming) ? requests.incoming : [];
  const [asked] = incoming;
  if (!isRecord(asked) || asked.message !== "Как вы сушите мяту?") {
    throw new Error(`Maria was asked ${JSON.stringify(asked)}`);
  }
  await app.request("POST", "/notifications/devices");
  await app.as("maria", "POST", `/chat/people/requests/${String(asked.id)}/respond`, { accept: true });

  // Before her eyes, as the notification comes.
  await anna.getByText("@masha_sad").waitFor();
  await button(anna, "Написать Мария Орлова").click();
  await write(anna, "Спасибо, что ответили");
  await message(anna, "Спасибо, что ответили").waitFor();
});

browserTest("a request whose answer is lost is not asked for twice", async (app) => {
  const anna = await app.openMember("anna", { path: "/people/maria" });
  await app.loseAnswers(anna, "POST", "/chat/people/requests");
  await button(anna, "Отправить запрос контакта").click();
  await anna.getByText("Запрос отправлен, ждём ответа").waitFor();
});

browserTest("a request that fails after its screen has closed is told all the same", async (app) => {
  app.expectErrors(/503/);
  const anna = await app.openMember("anna", { path: "/people" });
  await anna.getByRole("button", { name: /^Мария Орлова,/ }).click();
  const rule = { method: "POST", path: "/chat/people/requests", status: 503, delayMs: 1500 };
  await app.demo("/demo/rules", rule);
  await button(anna, "Отправить запрос контакта").click();
  await anna.goBack();
  await anna.getByText("Запрос контакта не отправлен").waitFor();
});

browserTest("the day's limit closes the form", async (app) => {
  await app.demo("/demo/state", { remainingToday: 2 });
  const anna = await app.openMember("anna", { path: "/people/maria" });
  await anna.getByText("Сегодня можно отправить ещё 2.").waitFor();
  await app.demo("/demo/state", { remainingToday: 0 });
  const later = await app.reopen(anna, "/people/maria");
  await later.getByText("Лимит запросов на сегодня исчерпан. Попробуйте завтра.").waitFor();
  await later.getByRole("button", { name: "Отправить запрос контакта", disabled: true }).waitFor();
});

browserTest("the picture opens the statuses, and the ring follows", async (app) => {
  const anna = await app.openMember("anna", { path: "/people/maria" });
  await button(anna, "Статусы: Мария Орлова, новых 1").click();
  await anna.getByText("Ищу рецепт халвы. Кто поделится?").waitFor();
  await anna.keyboard.press("Escape");
  await button(anna, "Статусы: Мария Орлова").waitFor();
});

browserTest("a card that fails to load comes with the next try", async (app) => {
  app.expectErrors(/503/);
  await app.demo("/demo/rules", { path: "/chat/people/users/ivan", status: 503, times: 1 });
  const anna = await app.openMember("anna", { path: "/people/ivan" });
  await button(anna, "Повторить").click();
  await anna.getByText("Контакты открыты").waitFor();
});
