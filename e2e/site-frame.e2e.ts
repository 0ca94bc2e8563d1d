/*
 * Drives the app in a browser to check that pages of the site open inside a frame of the app, and
 * that a board's task can be reached again by its address. What the site shows is looked up
 * through the iframe, and what the app shows around it on the page itself. Counting pages and
 * frames tells whether the site stayed inside, was taken away or was never let in.
 */
import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { button } from "./chat-page";

import { DOUBLE_PRESS_MS } from "@/shell/double-press";

const site = (page: Page) => page.frameLocator('iframe[title="Сервис Talinkora"]');
/**
 * The name has to start with these words and a full stop, so a service whose longer name begins
 * with the same word doesn't match.
 */
const service = (page: Page, name: string) => page.getByRole("link", { name: new RegExp(`^${name}\\.`) });

/** On a screen that has just come a press may be the second half of the one before, and does nothing. */
async function press(page: Page, name: string): Promise<void> {
  await button(page, name).waitFor();
  // The pause is counted from the moment the button is there, so the wait above has to come first.
  await page.waitForTimeout(DOUBLE_PRESS_MS);
  await button(page, name).click();
}

browserTest("a service of the site opens inside the app, signed in as the member", async (app) => {
  const page = await app.openMember("anna", { path: "/services", theme: "dark" });
  await service(page, "Библиотека").click();
  await site(page).getByText("/mini-app/library").waitFor();
  await site(page).getByText("Участник: Анна Мадхави").waitFor();
  await press(page, "Назад к сервисам");
  // A second page would mean that the service had opened in a tab of its own.
  assert.equal(page.context().pages().length, 1);

  // The browser's own page for a lost connection would stay.
  await app.setOffline(page, true);
  await service(page, "Рынок").click();
  await page.getByRole("progressbar", { name: "Загрузка" }).waitFor();
  // Nothing is pressed after this: the frame has to load by itself once the connection is back.
  await app.setOffline(page, false);
  await site(page).getByText("Участник: Анна Мадхави").waitFor();
});

browserTest("signing out on the site signs out of the app, whose frame is gone by then", async (app) => {
  // The path is decoded exactly once: %2Fmarket%3Fq%3D%2526%2Bx becomes /market?q=%26+x. A second
  // decoding would turn %26 into & and cut the query in two.
  const page = await app.openMember("anna", { path: "/portal?path=%2Fmarket%3Fq%3D%2526%2Bx" });
  await site(page).getByText("/mini-app/market?q=%26+x").waitFor();
  await site(page).getByText("Участник: Анна Мадхави").waitFor();
  // No page has -1 frames, so the last check also fails if the request to sign out is never made.
  let framesAtSignOut = -1;
  await page.route("**/auth/app/logout", async (route) => {
    // Counted before the request goes on. The page's main frame is in the count, so 1 means that
    // the iframe is gone.
    framesAtSignOut = page.frames().length;
    await route.continue();
  });
  await site(page).getByRole("button", { name: "Выйти" }).click();
  await page.getByRole("button", { name: /Google/ }).waitFor();
  assert.equal(framesAtSignOut, 1);
});

browserTest("a link that leaves the pages made for the frame shows none of the site", async (app) => {
  // Decoded, the path is /../auth/google, which climbs out of the folder the frame's pages live
  // in.
  const page = await app.openMember("anna", { path: "/portal?path=%2F..%2Fauth%2Fgoogle" });
  await page.getByRole("alert").getByText("Не удалось восстановить сессию портала.").waitFor();
  assert.equal(page.frames().length, 1);
  await press(page, "Назад к сервисам");
  await page.getByRole("tab", { name: "Сервисы", selected: true }).waitFor();
});

browserTest("a task of a board is found page by page, each with an address of its own", async (app) => {
  app.expectErrors(/Failed to load resource/);
  const page = await app.openMember("anna", { path: "/services" });
  await service(page, "Задачи").click();
  await page.getByText("Ваши рабочие среды").waitFor();
  await press(page, "Летний фестиваль");
  // Set just before the board is opened and good for one answer, so the refresh that follows gets
  // the real board.
  await app.demo("/demo/rules", { path: "/work/boards", status: 403, message: "Доска закрыта", times: 1 });
  await press(page, "Подготовка");
  await page.getByRole("alert").getByText("Доска закрыта").waitFor();
  await press(page, "Обновить");
  await press(page, "Афиша фестиваля");
  await page.getByRole("heading", { name: "ФЕСТ-12" }).waitFor();
  await page.getByText("✓ Согласовать текст").waitFor();
  await page.getByText("Участник", { exact: true }).waitFor();

  const address = new URL(page.url()).pathname;
  assert.equal(address, "/work/tasks/festival-poster");
  const reopened = await app.reopen(page, address);
  await reopened.getByRole("heading", { name: "ФЕСТ-12" }).waitFor();
  // The reopened page started at the task, with no board before it, so this step back has to lead
  // to the services.
  await press(reopened, "Назад");
  await reopened.getByRole("tab", { name: "Сервисы", selected: true }).waitFor();
});
