import assert from "node:assert/strict";

import type { Page, Route } from "playwright-core";

import { browserTest } from "./browser-test";
import { write } from "./chat-page";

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

/** Signs in without leaving the page: what the app holds in memory lives on, as on the phone. */
async function signInOnTheSpot(page: Page, member: string): Promise<void> {
  const signInPage = page.waitForRequest(/auth.google/);
  await page.route(/auth.google/, (route) => route.fulfill({ status: 204 }));
  await signInButton(page).click();
  const body = new URLSearchParams({ choice: member });
  const { headers } = await fetch((await signInPage).url(), { method: "POST", body, redirect: "manual" });
  await page.evaluate((returned) => {
    window.history.pushState(null, "", returned);
    window.dispatchEvent(new PopStateEvent("popstate"));
  }, headers.get("location"));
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
