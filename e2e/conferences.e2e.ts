import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { SEEDED_TOKENS } from "@/demo-portal/areas/conferences/seeded-links";

import { browserTest } from "./browser-test";
import { button } from "./chat-page";
import { followLink } from "./follow-link";
import type { TestApp } from "./test-app";

const invitation = (conference: string) => `/j/${SEEDED_TOKENS[conference]}`;
const accept = (page: Page) => button(page, "Войти и присоединиться");

async function signIn(page: Page, name: string): Promise<void> {
  await button(page, "Войти через Google").click();
  await page.getByRole("button", { name }).click();
}

/** In the conference's room, from where the way back leads to the chats. */
async function isIn(page: Page, title: string): Promise<void> {
  await page.getByRole("button", { name: new RegExp(`^${title}, \\d участ`) }).waitFor();
  await page.getByRole("link", { name: "Назад" }).click();
  await page.getByRole("heading", { name: "Чаты" }).waitFor();
}

/** How many are in the conference, as somebody who is in it sees. */
async function seatsTaken(app: TestApp, member: string, conference: string): Promise<unknown> {
  const room = await app.as(member, "GET", `/chat/conference/${conference}`);
  return typeof room === "object" && room !== null && "seatsTaken" in room ? room.seatsTaken : null;
}

browserTest("a link takes a member straight into the conference", async (app) => {
  const page = await app.openMember("maria", { path: invitation("evening") });
  await isIn(page, "Вечерние беседы");
});

browserTest("a guest signs in on the way, and lands in the conference accepted last", async (app) => {
  const page = await app.openGuest({ path: invitation("thursday") });
  await page.getByRole("heading", { name: "Встреча по четвергам" }).waitFor();
  await followLink(page, invitation("evening"));
  await page.getByRole("heading", { name: "Вечерние беседы" }).waitFor();
  await accept(page).click();
  // The second half of an unhurried double press: the login screen has a button in the same place.
  await page.waitForTimeout(200);
  await page.mouse.down({ clickCount: 2 });
  await page.mouse.up({ clickCount: 2 });
  await signIn(page, "Мария Орлова");
  await isIn(page, "Вечерние беседы");
  assert.equal(await seatsTaken(app, "anna", "thursday"), 3);
});

browserTest("a newcomer answers the questionnaire before the conference opens", async (app) => {
  // Only the member's record tells that the questionnaire is owed.
  await app.demo("/demo/rules", { method: "GET", path: "/users/me", delayMs: 1000 });
  const page = await app.openGuest({ path: invitation("evening") });
  await accept(page).click();
  await signIn(page, "Олег Новиков");
  await page.getByRole("radio", { name: "Мужской" }).click();
  // The seat is taken already.
  assert.equal(await seatsTaken(app, "member-13", "evening"), 3);
  await button(page, "Дальше").click();
  await page.getByRole("radio", { name: "Ежедневно", exact: true }).click();
  await button(page, "Готово").click();
  await isIn(page, "Вечерние беседы");
});

browserTest("a member whose sign-in has run out meets the invitation as a guest", async (app) => {
  app.expectErrors(/401/);
  await app.demo("/demo/rules", { path: "/auth/app/refresh", status: 401 });
  await app.demo("/demo/rules", { path: "/users/me", status: 401 });
  const page = await app.openMember("ivan", { path: invitation("evening") });
  await accept(page).waitFor();
});

browserTest("a press opens one conference, whose link is then closed and renewed", async (app) => {
  const page = await app.openMember("anna");
  await button(page, "Быстрая конференция").dblclick();
  await page.getByText("Занято 1 из 4 — свободно ещё 3 места").waitFor();
  assert.equal(await page.getByRole("button", { name: "Быстрая конференция, группа" }).count(), 1);
  await button(page, "Открыть комнату конференции").click();

  await button(page, "Ссылка конференции").dblclick();
  const link = page.getByText(/\/j\/[\w-]{32}$/);
  const former = await link.innerText();
  await button(page, "Закрыть вход по ссылке").click();
  await link.waitFor({ state: "detached" });
  await button(page, "Открыть вход заново").click();
  assert.notEqual(await link.innerText(), former);

  await page.evaluate(() => {
    navigator.clipboard.writeText = () => Promise.reject(new Error("planned"));
  });
  await button(page, "Отправить ссылку").click();
  await page.getByText("Новая ссылка готова").waitFor({ state: "detached" });
  const said = page.getByText(/^Ссылка (отправлена|скопирована)/).filter({ visible: true });
  assert.equal(await said.count(), 0);

  await button(page, "Начать разговор").click();
  await page.getByText(/^1 человек · 0:\d\d$/).waitFor();
});

browserTest("a link that was closed or renewed shows so, though the answer was lost", async (app) => {
  const page = await app.openMember("anna", { path: "/conference/thursday" });
  await app.loseAnswers(page, "POST", "/chat/conference/thursday/*");
  const link = page.getByText(/\/j\/[\w-]{32}$/);
  const former = await link.innerText();
  await button(page, "Закрыть вход по ссылке").click();
  await button(page, "Открыть вход заново").click();
  assert.notEqual(await link.innerText(), former);
});

browserTest("the quick conference can be taken off the chats tab", async (app) => {
  const page = await app.openMember("anna", { path: "/services" });
  await button(page, "Настройки").click();
  await page.getByRole("switch", { name: "Быстрая конференция на главной" }).click();
  await page.getByRole("link", { name: "Назад" }).click();
  await page.getByRole("tab", { name: "Чаты" }).click();
  await button(page, "Новая беседа").waitFor();
  assert.equal(await button(page, "Быстрая конференция").count(), 0);
});
