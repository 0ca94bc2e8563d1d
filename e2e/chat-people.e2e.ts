import { isRecord } from "@/demo-portal/server/exchange";

import { browserTest } from "./browser-test";
import { button, message, write } from "./chat-page";

browserTest("groups and channels are started, left and muted", async (app) => {
  const anna = await app.openMember("anna");
  const ivan = await app.openMember("ivan");
  const row = (title: string) => ivan.getByRole("button", { name: new RegExp(`^${title}`) });
  const create = async (title: string, label: string) => {
    await anna.getByRole("textbox", { name: "Название беседы" }).fill(title);
    await button(anna, label).click();
  };

  await button(anna, "Новая беседа").click();
  await anna.getByRole("checkbox", { name: "Иван Петров" }).click();
  await create("Печём хлеб", "Завести группу");
  await row("Печём хлеб").click();
  await write(ivan, "Кто принесёт муку?");
  await message(anna, "Кто принесёт муку?").waitFor();
  await write(anna, "Я принесу");
  await message(ivan, "Я принесу").waitFor();

  await button(ivan, "Печём хлеб, 2 участника").click();
  await button(ivan, "Выйти из группы").click();
  await ivan.getByRole("alert").getByRole("button", { name: "Выйти" }).click();
  await ivan.getByRole("heading", { name: "Чаты" }).waitFor();
  await row("Печём хлеб").waitFor({ state: "detached" });
  await anna.goBack();

  await button(anna, "Новая беседа").click();
  await anna.getByRole("radio", { name: "Канал" }).click();
  await create("Хлебные новости", "Завести канал");
  await write(anna, "Закваска готова");
  await message(anna, "Закваска готова").waitFor();
  await anna.goBack();

  await anna.getByRole("button", { name: /^Новости Talinkora/ }).click();
  await anna.getByRole("switch", { name: "Выключить уведомления" }).click();
  await anna.getByRole("switch", { name: "Включить уведомления" }).waitFor();
});

browserTest("a stranger waits for a yes, then both write", async (app) => {
  const begun = await app.as("tihon", "POST", "/chat/conversations", { kind: "direct", userId: "anna" });
  const tihon = await app.openMember("tihon", { path: `/chat/${isRecord(begun) ? String(begun.id) : ""}` });
  await write(tihon, "Здравствуйте!");
  await message(tihon, "Здравствуйте!").waitFor();

  const anna = await app.openMember("anna");
  await button(anna, "Запросов на переписку: 4").click();
  await button(anna, "Показать").first().click();
  await button(anna, "Принять запрос от Тихон Лесной").click();
  await write(anna, "Добрый день, Тихон");
  await message(tihon, "Добрый день, Тихон").waitFor();
  await write(tihon, "Рад знакомству");
  await message(anna, "Рад знакомству").waitFor();
});
