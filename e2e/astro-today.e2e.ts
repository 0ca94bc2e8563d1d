/*
 * Tests the page of the astrological day in a browser: once for a member who must first give her
 * birth data in a popup, and once after a failed load.
 */
import { browserTest } from "./browser-test";
import { button } from "./chat-page";

browserTest("a member gives her birth data on the site and comes back to her day", async (app) => {
  app.expectErrors(/404/);
  const page = await app.openMember("maria", { path: "/astro/today" });
  await page.getByRole("heading", { name: "Нужны данные рождения" }).waitFor();
  // Waiting starts before the click, since a popup that opened at once could otherwise be missed.
  const opened = page.waitForEvent("popup");
  await page.getByRole("link", { name: "Заполнить на сайте" }).click();
  const site = await opened;
  await site.getByRole("button", { name: /^Мария Орлова/ }).click();
  // The button has to disappear before the popup is closed, so the choice isn't cut short.
  await site.getByRole("button", { name: /^Мария Орлова/ }).waitFor({ state: "detached" });
  await site.close();
  await app.leaveAndReturn(page);

  await page.getByRole("heading", { name: "Сегодня" }).waitFor();
  await page.getByRole("group", { name: "Период: Гуру — Шукра" }).waitFor();
  await page.getByRole("link", { name: "Карта рождения на сайте" }).waitFor();
});

browserTest("a day that can't be loaded comes at the next try", async (app) => {
  app.expectErrors(/503/);
  // Spent by the first load, so the retry gets the day.
  await app.demo("/demo/rules", { method: "GET", path: "/astro/today", status: 503, times: 1 });
  const page = await app.openMember("ivan", { path: "/astro/today" });
  await page.getByRole("alert").getByText("Сервер временно недоступен. Попробуйте позже.").waitFor();
  await button(page, "Повторить").click();
  await page
    .getByText("Луна сегодня в знаке Вришабха, в 5-й бхаве. Текст рекомендации сейчас недоступен.")
    .waitFor();
});
