import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";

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
