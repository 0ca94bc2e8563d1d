import { browserTest } from "./browser-test";
import { button } from "./chat-page";

browserTest(
  "the bell leads to the inbox, where notifications are opened, found and marked read",
  async (app) => {
    const page = await app.openMember("anna");
    await button(page, "Уведомления, непрочитанных: 9").click();
    await page.getByRole("heading", { name: "Новое · 9" }).waitFor();

    await page.getByRole("button", { name: /^Не прочитано. Союз. Новый запрос на переписку/ }).click();
    await page.getByRole("heading", { name: "Запросы на переписку" }).waitFor();
    await page.goBack();
    await page.getByRole("heading", { name: "Новое · 8" }).waitFor();

    const search = page.getByRole("textbox", { name: "Поиск по уведомлениям" });
    await search.fill("нет такого");
    await page.getByText("По запросу «нет такого»").waitFor();
    await button(page, "Показать все").click();

    const site = page.waitForEvent("popup");
    await page.getByRole("button", { name: /^Не прочитано. Работа. Афиша фестиваля/ }).click();
    await (await site).getByRole("heading", { name: "Работа" }).waitFor();
    await page.getByRole("heading", { name: "Новое · 7" }).waitFor();

    await button(page, "Отметить все прочитанными").click();
    await page.getByRole("heading", { name: /^Новое/ }).waitFor({ state: "detached" });
    await app.request("POST", "/notifications/inbox/read");

    await page.goBack();
    await button(page, "Уведомления").waitFor();
  },
);
