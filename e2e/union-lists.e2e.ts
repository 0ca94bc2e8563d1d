import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { button, message, write } from "./chat-page";
import { openRegistered, pushToAnna } from "./registered-device";

import { DOUBLE_PRESS_MS } from "@/shell/double-press";

const shown = (page: Page, text: string | RegExp) =>
  page.getByText(text, { exact: true }).filter({ visible: true });
const tab = (page: Page, name: string | RegExp) =>
  page.getByRole("tab", { name, exact: true }).filter({ visible: true });
/** One person's part of the likes. */
const likeOf = (page: Page, name: string) => personLink(page, name).locator("..");
const personLink = (page: Page, name: string) =>
  page.getByRole("link", { name: new RegExp(`^${name}.*Открыть анкету$`) }).filter({ visible: true });

/** Waits until this person stands first in the list. */
async function expectFirst(page: Page, name: string): Promise<void> {
  const first = page
    .getByRole("link", { name: /Открыть анкету$/ })
    .filter({ visible: true })
    .first();
  await first.and(personLink(page, name)).waitFor();
}

browserTest("a like is answered, and the two write to each other", async (app) => {
  const ivan = await app.openMember("ivan", { path: "/union/users/anna" });
  await button(ivan, "Познакомиться").waitFor();
  await ivan.waitForTimeout(DOUBLE_PRESS_MS);
  await button(ivan, "Познакомиться").click();
  await shown(ivan, /^Запрос на знакомство отправлен\./).waitFor();

  const anna = await app.openMember("anna", { path: "/union/likes" });
  await tab(anna, "Лайки, новых: 6").waitFor();
  await likeOf(anna, "Иван").getByRole("button", { name: "Ответить взаимностью" }).dblclick();
  await tab(anna, "Лайки, новых: 5").waitFor();
  assert.equal(await personLink(anna, "Иван").count(), 0);

  await tab(anna, "Связи").click();
  await tab(anna, "Принятые").click();
  await anna.getByRole("button", { name: /^Написать Иван/ }).click();
  await write(anna, "Здравствуйте, Иван!");

  await ivan.goto(`${app.origin}/union/connections`);
  await tab(ivan, "Принятые").click();
  await ivan.getByRole("button", { name: /^Написать Анна/ }).click();
  await message(ivan, "Здравствуйте, Иван!").waitFor();
  await write(ivan, "Рад знакомству!");
  await message(anna, "Рад знакомству!").waitFor();
});

browserTest("the tabs of the connections answer every press, however quick", async (app) => {
  const anna = await app.openMember("anna", { path: "/union/connections" });
  const middle = async (name: string) => {
    const box = await tab(anna, name).boundingBox();
    assert(box);
    return [box.x + box.width / 2, box.y + box.height / 2] as const;
  };
  await tab(anna, "Исходящие").waitFor();
  const places = [await middle("Исходящие"), await middle("Принятые")];
  await anna.waitForTimeout(DOUBLE_PRESS_MS);
  for (const place of places) await anna.mouse.click(...place);
  await anna.getByRole("tab", { name: "Принятые", selected: true }).waitFor();
});

browserTest("who is answered in the likes leaves the feed that lies beneath", async (app) => {
  const anna = await openRegistered(app, "/union/recommendations");
  await button(anna, "Понятно").click();
  await button(anna, "Закрыть колоду").click();
  const tile = anna.getByRole("button", { name: /^Лев Тарасов.* — совместимость/ });
  await tile.waitFor();
  await pushToAnna(app, "Вы понравились", "/union/likes");
  await anna.getByRole("button", { name: "Вы понравились" }).click();
  await likeOf(anna, "Лев Тарасов").getByRole("button", { name: "Ответить взаимностью" }).click();
  await personLink(anna, "Лев Тарасов").waitFor({ state: "detached" });
  await anna.goBack();
  await shown(anna, /^Найдено:/).waitFor();
  assert.equal(await tile.count(), 0);
});

browserTest("who was declined on his card asks no more in the likes, even while they load", async (app) => {
  const anna = await app.openMember("anna", { path: "/union/likes" });
  await personLink(anna, "Лев Тарасов").click();
  await anna.getByRole("button", { name: /^Отклонить/ }).click();
  await button(anna, "Познакомиться").waitFor();
  await app.demo("/demo/rules", { path: "/union/connection-requests", delayMs: 30_000 });
  await anna.goBack();
  await expectFirst(anna, "Мирослава");
  assert.equal(await personLink(anna, "Лев Тарасов").count(), 0);
});

browserTest(
  "a like accepted already, as by one from the deck, is accepted without a complaint",
  async (app) => {
    const anna = await app.openMember("anna", { path: "/union/likes" });
    await personLink(anna, "Лев Тарасов").waitFor();
    await app.as("anna", "POST", "/union/swipes", { toUserId: "seeker-2", decision: "like" });
    app.expectErrors(/409/);
    await likeOf(anna, "Лев Тарасов").getByRole("button", { name: "Ответить взаимностью" }).click();
    await personLink(anna, "Лев Тарасов").waitFor({ state: "detached" });
    assert.equal(await anna.getByRole("alert").count(), 0);
  },
);

browserTest("a star brings its like to the top, and goes back when it isn't saved", async (app) => {
  const anna = await app.openMember("anna", { path: "/union/likes" });
  await expectFirst(anna, "Мирослава");
  const star = (name: string) =>
    likeOf(anna, name).getByRole("button", { name: "Отметить как особенно понравившегося" });
  await star("Лев Тарасов").click();
  await expectFirst(anna, "Лев Тарасов");
  await app.request("POST", "/union/favorites/seeker-2");

  app.expectErrors(/503/);
  const refuse = (method: string, path: string) =>
    app.demo("/demo/rules", { method, path, status: 503, times: 1 });
  await refuse("DELETE", "/union/favorites/seeker-2");
  await likeOf(anna, "Лев Тарасов").getByRole("button", { name: "Убрать из избранного" }).click();
  await anna.getByRole("alert").getByText("Не удалось изменить избранное.").waitFor();
  await expectFirst(anna, "Лев Тарасов");

  // What is held stays when the stars can't be loaded.
  await refuse("GET", "/union/favorites");
  await personLink(anna, "Лев Тарасов").click();
  await shown(anna, "«Анна, у вас хлеб на закваске, а у меня глиняная печь. Это судьба!»").waitFor();
  await anna.goBack();
  await expectFirst(anna, "Лев Тарасов");
});

browserTest("an answer that fails leaves the like, and the last one leads to more people", async (app) => {
  const anna = await app.openMember("anna", { path: "/union/likes" });
  app.expectErrors(/503/);
  const path = "/union/connection-requests/union-seeker-9-anna/decline";
  await app.demo("/demo/rules", { method: "PATCH", path, status: 503, times: 1 });
  const skip = anna.getByRole("button", { name: "Пропустить" }).filter({ visible: true }).first();
  await skip.click();
  await anna.getByRole("alert").getByText("Сервер временно недоступен. Попробуйте позже.").waitFor();
  await personLink(anna, "Мирослава").waitFor();
  for (const left of [4, 3, 2, 1]) {
    await skip.click();
    await tab(anna, `Лайки, новых: ${left}`).waitFor();
  }
  await skip.click();
  await shown(anna, /^Пока никто не проявил интерес\./).waitFor();
  await button(anna, "К анкетам").click();
  await anna.waitForURL("**/union/recommendations");
});

browserTest("who left the connections isn't pulled into a chat that opens late", async (app) => {
  const anna = await app.openMember("anna", { path: "/union/connections" });
  await tab(anna, "Принятые").click();
  let answer = () => {};
  const onTheCard = new Promise<void>((resolve) => (answer = resolve));
  await anna.route("**/chat/conversations", async (route) => {
    if (route.request().method() === "POST") await onTheCard;
    await route.continue();
  });
  const opened = anna.waitForResponse(
    (response) => response.request().method() === "POST" && response.url().endsWith("/chat/conversations"),
  );
  await button(anna, "Написать Варвара Зорина").click();
  await personLink(anna, "Аглая Снегирёва").click();
  await anna.waitForURL("**/union/users/seeker-13");
  answer();
  await opened;
  await anna.waitForTimeout(DOUBLE_PRESS_MS);
  assert.equal(new URL(anna.url()).pathname, "/union/users/seeker-13");
});

browserTest("who was hidden comes back", async (app) => {
  const anna = await app.openMember("anna", { path: "/union/hidden" });
  await tab(anna, "Архив · 2").waitFor();
  await button(anna, "Вернуть Гордей Мельник в выдачу").click();
  await tab(anna, "Архив · 1").waitFor();
  assert.equal(await personLink(anna, "Гордей Мельник").count(), 0);

  await tab(anna, "Заблокированные · 1").click();
  const unblock = anna.getByRole("button", { name: /^Разблокировать / });
  app.expectErrors(/503/);
  await app.demo("/demo/rules", {
    method: "DELETE",
    path: "/union/users/seeker-24/block",
    status: 503,
    times: 1,
  });
  await unblock.click();
  await anna.getByRole("alert").getByText("Сервер временно недоступен. Попробуйте позже.").waitFor();
  await unblock.click();
  await shown(anna, /^Заблокированных нет\./).waitFor();
  await tab(anna, "Заблокированные · 0").waitFor();
});
