import assert from "node:assert/strict";

import type { Page, Route } from "playwright-core";

import { browserTest } from "./browser-test";
import { answer, areAtRest, call, hangUp, openPhone, talk } from "./call-page";
import { button, field } from "./chat-page";
import { followLink } from "./follow-link";
import { openRegistered, pushToAnna } from "./registered-device";

/** The member goes on before the answer comes. */
async function startGroup(page: Page, title: string): Promise<void> {
  await button(page, "Новая беседа").click();
  await page.getByRole("textbox", { name: "Название беседы" }).fill(title);
  await button(page, "Завести группу").click();
  await page.goBack();
}

browserTest("what failed meanwhile is told after a call, one thing after the other", async (app) => {
  app.expectErrors(/409/);
  const anna = await openPhone(app, "anna");
  const maria = await openPhone(app, "maria", { path: "/chat/anna-maria" });
  const waiting: Route[] = [];
  await anna.route("**/chat/conversations", (route) =>
    route.request().method() === "POST" ? void waiting.push(route) : route.continue(),
  );
  const groups = ["Хлеб", "Соль"];
  for (const title of groups) await startGroup(anna, title);

  await call(maria);
  await button(anna, "Ответить на звонок").waitFor();
  for (const route of waiting) {
    const { title } = route.request().postDataJSON();
    await route.fulfill({ status: 409, json: { message: `«${title}» уже есть` } });
  }
  await anna.waitForTimeout(300);
  assert.equal(await anna.getByRole("dialog").count(), 0);

  await answer(anna);
  await talk(anna, maria);
  await hangUp(anna);
  await areAtRest(anna, maria);
  // Answers that come together may change places on their way into the page.
  const first = await anna.getByText(/» уже есть$/).innerText();
  // As many members press; the next one would be gone unread.
  await button(anna, "OK").dblclick();
  const next = groups.find((title) => !first.includes(title));
  await anna.getByText(`«${next}» уже есть`).waitFor();
  await button(anna, "OK").click();
  await anna.getByRole("dialog").waitFor({ state: "detached" });
});

browserTest("whoever is typing as news comes doesn't close it unread", async (app) => {
  app.expectErrors(/409/);
  const anna = await app.openMember("anna");
  await app.demo("/demo/rules", {
    path: "/chat/conversations",
    method: "POST",
    delayMs: 3000,
    status: 409,
  });
  await startGroup(anna, "Хлеб");
  await anna.getByRole("button", { name: /^Иван Петров, / }).click();
  await field(anna).click();
  const news = anna.getByRole("dialog");
  while (!(await news.isVisible())) await anna.keyboard.press("Space", { delay: 50 });
  for (let key = 0; key < 10; key += 1) await anna.keyboard.press("Space", { delay: 50 });
  // The last of its buttons, as in any other dialog.
  await anna.keyboard.press("Shift+Tab");
  await anna.keyboard.press("Enter");
  await news.waitFor({ state: "detached" });
});

browserTest("a sheet closes when news leads to another screen, and keeps what was written", async (app) => {
  const anna = await openRegistered(app);
  const text = anna.getByRole("textbox", { name: "Текст статуса" });
  await button(anna, "Новый статус").click();
  await text.fill("Зацвела яблоня");
  await pushToAnna(app, "Новый ответ", "/people/maria");
  // As on a phone, whose notifications lie above everything.
  await anna.getByRole("button", { name: /^Новый ответ/ }).dispatchEvent("click");
  await text.waitFor({ state: "detached" });
  await anna.goBack();
  await button(anna, "Новый статус").click();
  assert.equal(await text.inputValue(), "Зацвела яблоня");
});

browserTest("what fails once its screen has gone is told all the same", async (app) => {
  app.expectErrors(/503/);
  const anna = await openRegistered(app);
  const fail = (method: "POST" | "DELETE", path: string) =>
    app.demo("/demo/rules", { path, method, delayMs: 1000, status: 503 });
  const isTold = async (title: string) => {
    await anna.getByRole("alert").getByText(title).waitFor();
    await button(anna, "OK").click();
    await anna.getByRole("dialog").waitFor({ state: "detached" });
  };

  await button(anna, "Быстрая конференция").click();
  await button(anna, "Открыть комнату конференции").click();
  await button(anna, "Ссылка конференции").click();
  await fail("POST", "/chat/conference");
  await button(anna, "Закрыть вход по ссылке").click();
  await anna.goBack();
  await isTold("Ссылка конференции не изменилась");

  await followLink(anna, "/account");
  await fail("DELETE", "/auth/identities");
  await button(anna, "Отвязать Google").click();
  await anna.getByRole("link", { name: "Назад" }).click();
  await isTold("Способ входа не отвязан");

  await followLink(anna, "/blog/authors/anna");
  await fail("DELETE", "/blog/posts");
  await button(anna, "Удалить").first().click();
  await anna.getByRole("dialog").getByRole("button", { name: "Удалить" }).click();
  await pushToAnna(app, "Новые люди рядом", "/people");
  await anna.getByRole("button", { name: /^Новые люди рядом/ }).dispatchEvent("click");
  await isTold("Пост не удалён");
});
