/*
 * Watches statuses as a member does and checks how the viewer moves on, pauses, closes and marks
 * them as seen, and how the strip and the rings follow. Positions such as "1 из 3" are read from
 * the bar's accessible name, and the number of new ones from the name of the ring. Several checks
 * wait for a fixed time because they prove that something doesn't happen. Demo server rules and
 * held or aborted requests supply the failures.
 */
import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { button } from "./chat-page";

/**
 * The name may carry the number of new statuses, as in "Надежда Белова, новых 3", so finding the
 * button checks that count too.
 */
const statuses = (page: Page, name: string) => button(page, `Статусы: ${name}`);
/**
 * The name is matched by a part of it, so "1 из " finds the first position whatever the total is.
 */
const bar = (page: Page, position: string) => page.getByRole("img", { name: `Статус ${position}` });
/** Right after the opening, a press counts as the second half of a double press. */
async function open(page: Page, name: string): Promise<void> {
  // The same author can have a ring in the strip and another at the conversation, and a click on
  // two matches would throw.
  await statuses(page, name).first().click();
  await bar(page, "1 из ").first().waitFor();
  await page.waitForTimeout(500);
}
const next = (page: Page) => button(page, "Следующий статус");
const shown = (page: Page, text: string) => page.getByText(text, { exact: true }).last();

browserTest("a member watches another one's statuses, and their ring fades", async (app) => {
  const page = await app.openMember("anna");
  await open(page, "Надежда Белова, новых 3");
  await shown(page, "С добрым утром всем, кто не спит").waitFor();
  await next(page).click();
  await page.getByRole("img", { name: "Мой сад" }).waitFor();
  // The way through is 1, 2, back to 1, 2, 3, so the third status is reached by presses and left
  // without one.
  await button(page, "Предыдущий статус").click();
  await bar(page, "1 из 3").waitFor();
  await next(page).click();
  await next(page).click();
  // The clip plays to its end and leads on to the next author by itself.
  await page.getByRole("img", { name: "Вечер на море" }).waitFor();
  await bar(page, "3 из 3").waitFor({ state: "detached" });
  await button(page, "Закрыть").click();
  // In the strip and at the conversation.
  await statuses(page, "Надежда Белова").nth(1).waitFor();

  await button(page, "Статусы: Иван Петров").last().click();
  await shown(page, "Сегодня играем киртан у реки. Приходите послушать!").waitFor();
  await page.keyboard.press("Escape");
  await page.getByRole("button", { name: /^Надежда Белова/ }).click();
  await statuses(page, "Надежда Белова").last().click();
  // With everything seen, the viewer starts from the first again. An author with unseen ones opens
  // at the first of those.
  await bar(page, "1 из 3").waitFor();
});

browserTest("holding a status stops its time, and a pull down closes it", async (app) => {
  const page = await app.openMember("anna");
  await open(page, "Мария Орлова, новых 1");
  await page.mouse.move(300, 400);
  await page.mouse.down();
  // This proves something only while a status is shown for less than six seconds. If that time
  // grows, the hold has to grow with it.
  await page.waitForTimeout(6000);
  await page.mouse.up();
  await bar(page, "1 из 1").waitFor();

  const pull = async (distance: number) => {
    await page.mouse.move(300, 300);
    await page.mouse.down();
    await page.mouse.move(300, 300 + distance, { steps: 8 });
    // The pause and the last step of one pixel leave hardly any speed at the release, so the
    // distance decides and not a flick.
    await page.waitForTimeout(200);
    await page.mouse.move(300, 301 + distance);
    await page.mouse.up();
  };
  await pull(80);
  // A viewer that was closing would still show its bar for a moment, so the check waits until that
  // would be over.
  await page.waitForTimeout(600);
  await bar(page, "1 из 1").waitFor();
  await pull(300);
  await bar(page, "1 из 1").waitFor({ state: "detached" });
});

browserTest("the author sees how many looked, and deletes a status", async (app) => {
  app.expectErrors(/Failed to load resource/);
  const page = await app.openMember("anna");
  await button(page, "Мой статус: посмотреть").click();
  await page.getByRole("img", { name: "Просмотров: 3" }).waitFor();
  await button(page, "Закрыть").click();
  await open(await app.openMember("member-4"), "Анна Мадхави, новых 1");
  // The fourth view has to be in before Anna's list is loaded again, or the count would still be
  // 3.
  await app.request("POST", "/chat/statuses/status-anna/view");
  // Leaving the chats and coming back brings the new count without a reload of the page.
  await page.getByRole("tab", { name: "Люди" }).click();
  await page.getByRole("tab", { name: "Чаты" }).click();
  await app.request("GET", "/chat/statuses");
  await page.waitForTimeout(500);
  await button(page, "Мой статус: посмотреть").click();
  await page.getByRole("img", { name: "Просмотров: 4" }).waitFor();
  // Both failures go into the first removal: the app tries once more by itself before it shows the
  // alert. The second removal then finds the rule used up.
  await app.demo("/demo/rules", {
    method: "DELETE",
    path: "/chat/statuses/status-anna",
    status: 503,
    times: 2,
  });
  const remove = async () => {
    await button(page, "Удалить статус").click();
    // The second button confirms the first; without it nothing is deleted.
    await button(page, "Удалить").click();
  };
  await remove();
  await page.getByRole("alert").getByText("Сервер временно недоступен. Попробуйте позже.").waitFor();
  await remove();
  // This button takes the place of Anna's own ring once she has no status left.
  await button(page, "Добавить статус").waitFor();
});

browserTest("a photo that is long in coming waits, and one that fails is loaded again", async (app) => {
  app.expectErrors(/Failed to load resource/);
  // With the first status already seen, the viewer opens at the second, whose photo is held back
  // below.
  await app.as("anna", "POST", "/chat/statuses/status-nadezhda-1/view");
  const page = await app.openMember("anna");
  let answer = () => {};
  // The promise runs its function at once, so answer is already the real resolver when the route
  // starts to wait.
  const held = new Promise<void>((resolve) => (answer = resolve));
  await page.route(/status-flowers/, async (route) => {
    await held;
    await route.abort();
  });
  // The helper open isn't used here, because it waits for the first position and this viewer
  // starts at 2.
  await statuses(page, "Надежда Белова, новых 2").first().click();
  await bar(page, "2 из 3").waitFor();
  // Longer than a status is shown: its time mustn't run while the photo is missing.
  await page.waitForTimeout(6000);
  await bar(page, "2 из 3").waitFor();
  answer();
  await page.getByText("Фото не загрузилось.").waitFor();
  // The route has to go before the retry, or the new request would be aborted as well.
  await page.unroute(/status-flowers/);
  await button(page, "Повторить").click();
  await page.getByRole("img", { name: "Мой сад" }).waitFor();
  await bar(page, "3 из 3").waitFor();
});

browserTest("what couldn't be loaded offline comes with the connection", async (app) => {
  const page = await app.openMember("anna", { path: "/people" });
  await page.getByRole("tab", { name: "Люди", selected: true }).waitFor();
  await app.setOffline(page, true);
  await page.getByRole("tab", { name: "Чаты" }).click();
  await button(page, "Добавить статус").waitFor();
  // Time for the request made offline to fail, so that the list can come only from a new one.
  await page.waitForTimeout(500);
  await app.setOffline(page, false);
  await button(page, "Мой статус: посмотреть").waitFor();
});

browserTest("the strip has a switch, the rings at the conversations stay", async (app) => {
  const page = await app.openMember("anna", { path: "/settings" });
  await page.getByRole("switch", { name: "Статусы на главной" }).click();
  // A full load of the page, so the switch must have been kept somewhere that outlives it.
  await page.goto(app.origin);
  // Without first() two matches would throw, so this also shows that one ring is left, the one at
  // the conversation.
  await statuses(page, "Мария Орлова, новых 1").waitFor();
  // count() doesn't wait, so it is asked only after the ring above shows that the screen has been
  // drawn.
  assert.equal(await button(page, "Новый статус").count(), 0);
});
