import assert from "node:assert/strict";
import { createServer } from "node:http";
import type { AddressInfo } from "node:net";

import type { Page, Route } from "playwright-core";

import { browserTest } from "./browser-test";
import { write } from "./chat-page";
import { followLink } from "./follow-link";

const signInButton = (page: Page) => page.getByRole("button", { name: "Войти через Google" });
const tab = (page: Page, name: string) => page.getByRole("tab", { name });

browserTest("a newcomer signs in, answers the questionnaire and stays signed in", async (app) => {
  const page = await app.openGuest();
  await signInButton(page).click();
  await page.getByRole("button", { name: "Олег Новиков" }).click();

  await page.getByRole("button", { name: "Дальше" }).click();
  await page.getByText("Выберите пол").waitFor();
  await page.getByRole("radio", { name: "Мужской" }).click();
  await page.getByRole("button", { name: "Дальше" }).click();
  await page.getByRole("radio", { name: "Ежедневно", exact: true }).click();
  await page.getByRole("button", { name: "Готово" }).click();
  await tab(page, "Чаты").waitFor();

  const nextDay = await app.reopen(page);
  await tab(nextDay, "Чаты").waitFor();
  assert.deepEqual((await app.request("PATCH", "/profile")).body, { gender: "male" });
});

browserTest("a sign-in that was given up says so and can be started again", async (app) => {
  const page = await app.openGuest();
  await signInButton(page).click();
  await page.getByRole("button", { name: "Отмена" }).click();
  await page.getByRole("alert").filter({ hasText: "Вход отменён" }).waitFor();

  await signInButton(page).click();
  await page.getByRole("button", { name: "Иван Петров" }).click();
  await tab(page, "Чаты").waitFor();
});

browserTest("signing out holds, with a dead server too", async (app) => {
  const page = await app.openMember("anna", { path: "/services" });
  await page.getByRole("button", { name: "Выйти" }).waitFor();
  const server = await app.cutServer(page);
  await page.getByRole("button", { name: "Выйти" }).click();
  await signInButton(page).waitFor();

  await server.mend();
  const reopened = await app.reopen(page, "/services");
  await signInButton(reopened).waitFor();
});

browserTest("two windows of a member renew the sign-in at the same moment", async (app) => {
  const page = await app.openMember("anna", { path: "/services" });
  const other = await page.context().newPage();
  await other.goto(`${app.origin}/services`);
  const signOut = (window: Page) => window.getByRole("button", { name: "Выйти" });
  await Promise.all([signOut(page).waitFor(), signOut(other).waitFor()]);
  app.expectErrors(/401|ERR_INCOMPLETE/);

  // A refusal comes sooner than new tokens.
  let replies = 0;
  await page.context().route("**/auth/app/refresh", async (route) => {
    const response = await route.fetch();
    if (response.ok()) await page.waitForTimeout(500);
    await route.fulfill({ response });
    replies += 1;
  });
  await app.demo("/demo/tokens", { userId: "anna", action: "expire" });
  await app.demo("/demo/stream", { userId: "anna", action: "break" });
  while (replies < 2) await page.waitForTimeout(100);
  await page.waitForTimeout(500);
  assert.deepEqual([await signOut(page).isVisible(), await signOut(other).isVisible()], [true, true]);
});

browserTest("every window follows who signs out and in", async (app) => {
  const page = await app.openMember("anna", { path: "/services" });
  const room = await page.context().newPage();
  await room.goto(`${app.origin}/chat/anna-maria`);
  await write(room, "Ещё от Анны");
  const server = await app.cutServer(page);
  await page.getByRole("button", { name: "Выйти" }).click();
  await Promise.all([signInButton(page).waitFor(), signInButton(room).waitFor()]);
  await server.mend();

  await signInButton(page).click();
  await page.getByRole("button", { name: /^Тихон/ }).click();
  await Promise.all([page, room].map((window) => window.getByText("Бесед пока нет").waitFor()));
});

browserTest("a redirect takes no token of the member's elsewhere", async (app) => {
  let strayed = 0;
  const elsewhere = createServer((_request, response) => {
    strayed += 1;
    const headers = { "Access-Control-Allow-Origin": "*", "Access-Control-Allow-Headers": "*" };
    response.writeHead(204, { ...headers, Connection: "close" }).end();
  }).unref();
  await new Promise<void>((resolve) => elsewhere.listen(0, "127.0.0.1", resolve));
  const { port } = elsewhere.address() as AddressInfo;
  app.expectErrors(/401|ERR_FAILED|redirect/);

  const page = await app.openMember("anna", { path: "/services" });
  await page.getByRole("button", { name: "Выйти" }).waitFor();
  const location = `http://127.0.0.1:${port}/refresh`;
  await page.route("**/auth/app/refresh", (route) => route.fulfill({ status: 307, headers: { location } }));
  const refused = page.waitForEvent("requestfailed", (request) => /app.refresh$/.test(request.url()));
  await app.demo("/demo/tokens", { userId: "anna", action: "expire" });
  await tab(page, "Чаты").click();
  await refused;
  assert.equal(strayed, 0);
  await page.getByRole("button", { name: "Новая беседа" }).waitFor();
});

/** Signs in without leaving the page: what the app holds in memory lives on, as on the phone. */
async function signInOnTheSpot(page: Page, member: string): Promise<void> {
  const signInPage = page.waitForRequest(/auth.google/);
  await page.route(/auth.google/, (route) => route.fulfill({ status: 204 }));
  await signInButton(page).click();
  const body = new URLSearchParams({ choice: member });
  const { headers } = await fetch((await signInPage).url(), { method: "POST", body, redirect: "manual" });
  await followLink(page, headers.get("location") ?? "");
}

browserTest("the next member on the phone meets nothing of the former one", async (app) => {
  const page = await app.openMember("anna");
  await page.getByRole("button", { name: /^Мария Орлова/ }).click();
  const sent = new Promise<Route>((resolve) => page.route("**/anna-maria/messages", resolve));
  await write(page, "Только для Марии");
  await page.goBack();
  await tab(page, "Сервисы").click();
  await page.getByRole("button", { name: "Выйти" }).click();

  await signInOnTheSpot(page, "tihon");
  await page.getByText("Бесед пока нет").waitFor();
  app.expectErrors(/503/);
  await (await sent).fulfill({ status: 503 });
  await page.waitForTimeout(300);
  assert.equal(await page.getByText(/Марии|Мария/).count(), 0);
});

browserTest("a post whose sign-in ran out says so, and waits for its author", async (app) => {
  const page = await app.openMember("anna", { path: "/blog/new" });
  const title = page.getByRole("textbox", { name: "Заголовок", exact: true });
  await title.fill("Наш сад");
  app.expectErrors(/401/);
  await app.demo("/demo/tokens", { userId: "anna", action: "revoke" });
  await page.getByRole("button", { name: "Опубликовать" }).click();
  await signInButton(page).waitFor();
  await page.getByText("Пост не опубликован").waitFor();
  await page.getByRole("button", { name: "OK" }).click();

  await signInOnTheSpot(page, "anna");
  await tab(page, "Чаты").waitFor();
  await followLink(page, "/blog/new");
  assert.equal(await title.inputValue(), "Наш сад");
});

browserTest("a ticket whose sign-in ran out keeps its words for the member who wrote it", async (app) => {
  const page = await app.openMember("anna", { path: "/support/new" });
  const message = page.getByRole("textbox", { name: "Текст обращения" });
  await page.getByRole("textbox", { name: "Тема обращения" }).fill("Пропал звук");
  await message.fill("В аудиокнигах");
  app.expectErrors(/401/);
  await app.demo("/demo/tokens", { userId: "anna", action: "revoke" });
  await page.getByRole("button", { name: "Отправить" }).click();
  await page.getByText("Обращение не отправлено").waitFor();
  await page.getByRole("button", { name: "OK" }).click();
  const record = page.waitForResponse(/\/users\/me$/);
  await signInOnTheSpot(page, "anna");
  await record;
  await tab(page, "Чаты").waitFor();
  await followLink(page, "/support/new");
  assert.equal(await message.inputValue(), "В аудиокнигах");
});

browserTest(
  "a member starts the app without the server, and is told when the network is gone",
  async (app) => {
    const page = await app.openMember("anna");
    await tab(page, "Чаты").waitFor();
    await app.cutServer(page);
    const reopened = await app.reopen(page);
    await tab(reopened, "Чаты").waitFor();

    const notice = reopened.getByText("Нет соединения. Обновим, когда появится сеть.");
    await app.setOffline(reopened, true);
    await notice.waitFor();
    await app.setOffline(reopened, false);
    await notice.waitFor({ state: "detached" });
  },
);

browserTest("the chats are on their way before the member's record has come", async (app) => {
  await app.demo("/demo/rules", { method: "GET", path: "/users/me", delayMs: 1500 });
  const page = await app.openMember("anna");
  const first = await Promise.race([
    page.waitForResponse(/chat.conversations$/).then(() => "the chats"),
    page.waitForResponse(/users.me$/).then(() => "the record"),
  ]);
  assert.equal(first, "the chats");
  await page.getByRole("button", { name: /^Мария Орлова/ }).waitFor();
});
