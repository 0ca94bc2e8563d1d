import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { button } from "./chat-page";
import { followLink } from "./follow-link";

const BOOKS = "/work/join/books-invitation";
const accept = (page: Page) => button(page, "Принять приглашение");
const open = (page: Page) => page.getByRole("heading", { name: /^Доступ к рабочей среде открыт/ });

async function signIn(page: Page, name: string): Promise<void> {
  await button(page, "Войти через Google").click();
  await page.getByRole("button", { name }).click();
}

browserTest("a member accepts an invitation once, and has the space from then on", async (app) => {
  app.expectErrors(/503/);
  const page = await app.openMember("anna");
  await page.getByRole("heading", { name: "Чаты" }).waitFor();
  await followLink(page, BOOKS);
  await page.getByRole("heading", { name: "Переводы книг" }).waitFor();
  await app.demo("/demo/rules", { method: "POST", path: "/work/join", status: 503, times: 1 });
  await accept(page).click();
  await page.getByRole("alert").getByText("Сервер временно недоступен").waitFor();

  await accept(page).dblclick();
  await open(page).waitFor();
  assert.equal(await page.getByRole("alert").filter({ visible: true }).count(), 0);
  assert.match(JSON.stringify(await app.as("anna", "GET", "/work/spaces")), /Переводы книг/);
  await page.goBack();
  await page.getByRole("heading", { name: "Чаты" }).waitFor();
});

browserTest("each link shows its own invitation, even while another one is being accepted", async (app) => {
  app.expectErrors(/404/);
  const page = await app.openMember("maria", { path: BOOKS });
  await app.demo("/demo/rules", { method: "POST", path: "/work/join", delayMs: 1500 });
  await accept(page).click();
  await button(page, "Принимаем…").waitFor();
  await followLink(page, "/work/join/festival-invitation");
  await page.getByRole("heading", { name: "Летний фестиваль" }).waitFor();
  await page.waitForTimeout(2000);
  await accept(page).filter({ visible: true }).waitFor();

  await followLink(page, "/work/join/unknown");
  await page.getByText("Приглашение больше не действует. Попросите новое.").waitFor();
});

browserTest("a guest signs in, answers the questionnaire, and is back at the invitation", async (app) => {
  // Only the member's record tells that the questionnaire is owed.
  await app.demo("/demo/rules", { method: "GET", path: "/users/me", delayMs: 1000 });
  const page = await app.openGuest({ path: BOOKS });
  await signIn(page, "Олег Новиков");
  await button(page, "Ответить позже").click();
  await accept(page).click();
  await open(page).waitFor();
  await page.goBack();
  await page.getByRole("heading", { name: "Чаты" }).waitFor();
  assert.equal(await open(page).filter({ visible: true }).count(), 0);
});

browserTest("an invitation opened by its address leads on into the app", async (app) => {
  const page = await app.openMember("maria", { path: BOOKS });
  await accept(page).click();
  await open(page).waitFor();
  await page.getByRole("link", { name: "Назад" }).click();
  await page.getByRole("heading", { name: "Чаты" }).waitFor();
});

browserTest("an invitation that waits for one member isn't offered to the next", async (app) => {
  app.expectErrors(/503/);
  const page = await app.openGuest({ path: BOOKS });
  const record = `${app.origin}/users/me`;
  await page.route(record, (route) => route.fulfill({ status: 503 }));
  await signIn(page, "Иван Петров");
  await page.getByRole("tab", { name: "Сервисы" }).click();
  await button(page, "Выйти").click();
  await button(page, "Войти через Google").waitFor();
  await page.unroute(record);
  await signIn(page, "Мария Орлова");
  await page.getByRole("heading", { name: "Чаты" }).waitFor();
  await page.waitForTimeout(1500);
  assert.equal(await accept(page).filter({ visible: true }).count(), 0);
});

browserTest("a member whose sign-in has run out comes back to the invitation", async (app) => {
  app.expectErrors(/401/);
  const page = await app.openMember("ivan", { path: "/" });
  await page.getByRole("heading", { name: "Чаты" }).waitFor();
  await app.demo("/demo/tokens", { userId: "ivan", action: "revoke" });
  await followLink(page, BOOKS);
  await signIn(page, "Иван Петров");
  await open(page).waitFor();
});
