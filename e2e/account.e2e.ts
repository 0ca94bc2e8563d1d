/*
 * Tests the account page in a browser: linking and unlinking ways to sign in, asking for deletion,
 * and recovering from failures. Some failures come from rules on the server, which refuse a
 * request outright. Others are made in the browser, where the server does the work but the page
 * never gets the answer.
 */
import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { button } from "./chat-page";

/**
 * A string matches anywhere within the alert and regardless of case, so part of the message is
 * enough.
 */
const alert = (page: Page, text: string | RegExp) => page.getByRole("alert").filter({ hasText: text });
const lastWay = (page: Page) => page.getByText("Последний способ входа — сначала привяжите другой.");

browserTest("a member adds a way to sign in, and removes all but the last one", async (app) => {
  const page = await app.openGuest();
  await button(page, "Войти через Google").click();
  await page.getByRole("button", { name: "Артём Громов" }).click();
  await page.getByRole("tab", { name: "Сервисы" }).click();
  await button(page, "Аккаунт и способы входа").click();
  await alert(page, "Telegram не сообщает почту").waitFor();
  await lastWay(page).waitFor();

  await button(page, "Привязать Яндекс").click();
  // The first attempt picks an account that belongs to someone else and the second a free one, so
  // linking is seen both refused and done.
  await page.getByRole("button", { name: "Чужой аккаунт" }).click();
  await alert(page, "уже привязан к другому аккаунту").waitFor();
  await button(page, "Привязать Яндекс").click();
  await page.getByRole("button", { name: "Свободный аккаунт" }).click();
  await alert(page, "Яндекс привязан к аккаунту.").waitFor();

  // Said once.
  await page.waitForURL(`${app.origin}/account`);
  await page.reload();
  // Even a double press has to end with Telegram gone and the remaining way kept as the last.
  await button(page, "Отвязать Telegram").dblclick();
  await lastWay(page).waitFor();
  await button(page, "Отвязать Telegram").waitFor({ state: "detached" });
  // `count` doesn't wait, so it comes after the waits above, which show that the reloaded page has
  // been drawn.
  assert.equal(await alert(page, "Яндекс привязан").count(), 0);
});

browserTest("deletion is asked for, shows its day and is taken back", async (app) => {
  const page = await app.openMember("ivan", { path: "/account" });
  app.expectErrors(/503/);
  // Used up by the first request, so the same steps succeed the second time.
  await app.demo("/demo/rules", { method: "POST", path: "/profile/delete-request", status: 503, times: 1 });

  await button(page, "Удалить аккаунт").click();
  await button(page, "Удалить").click();
  await alert(page, "Сервер временно недоступен").waitFor();
  await button(page, "Удалить").waitFor({ state: "detached" });

  await button(page, "Удалить аккаунт").click();
  await button(page, "Удалить").click();
  await page.getByText(/^Аккаунт будет удалён \d+ [а-я]+ \d{4} г\.$/).waitFor();
  // After a reload the page knows of the deletion only if the request was kept beyond the page's
  // own memory.
  await page.reload();
  await button(page, "Отменить удаление").click();
  await button(page, "Удалить аккаунт").waitFor();
});

browserTest("a deletion that fails after the screen was left is told all the same", async (app) => {
  app.expectErrors(/503/);
  const page = await app.openMember("anna", { path: "/services" });
  await button(page, "Аккаунт и способы входа").click();
  // The answer takes 1.5 seconds, which leaves time to go away from the screen before it fails.
  // Without `times` the rule refuses each such request.
  const rule = { method: "POST", path: "/profile/delete-request", status: 503, delayMs: 1500 };
  await app.demo("/demo/rules", rule);
  await button(page, "Удалить аккаунт").click();
  await button(page, "Удалить").click();
  // Lets the request set off, while its answer is still more than a second away.
  await page.waitForTimeout(300);
  await page.keyboard.press("Escape");
  await page.goBack();
  await page.getByText("Удаление аккаунта").filter({ visible: true }).waitFor();
  await alert(page, "Сервер временно недоступен").waitFor();
});

browserTest("what has happened though its answer was lost shows as it is", async (app) => {
  app.expectErrors(/Failed to load resource/);
  const page = await app.openMember("anna", { path: "/account" });
  for (const path of ["auth/identities/google", "profile/delete-request", "notifications/telegram"]) {
    await page.route(`${app.origin}/${path}`, async (route) => {
      // `route.fetch` carries the request out on the server, and `abort` then withholds the answer
      // from the page. A GET is passed on instead, which sends it a second time, so the page can
      // still read the real state.
      await route.fetch();
      await (route.request().method() === "GET" ? route.continue() : route.abort());
    });
  }
  await button(page, "Отвязать Google").click();
  await button(page, "Привязать Google").waitFor();
  const botMessages = page.getByRole("switch", { name: "Получать уведомления от бота Talinkora в Telegram" });
  await botMessages.click();
  await botMessages.and(page.locator("[aria-checked=true]")).waitFor();
  await button(page, "Удалить аккаунт").click();
  await button(page, "Удалить").click();
  await page.getByText(/^Аккаунт будет удалён \d+/).waitFor();
  // Since the changes did happen, the page mustn't report a lost connection.
  assert.equal(await alert(page, "Нет соединения").count(), 0);
});

browserTest("an account that couldn't be loaded comes with the next try", async (app) => {
  app.expectErrors(/503/);
  // Set before the page opens, so that the very first load of the list fails.
  await app.demo("/demo/rules", { method: "GET", path: "/auth/identities", status: 503, times: 1 });
  const page = await app.openMember("anna", { path: "/account" });
  await alert(page, "Сервер временно недоступен").waitFor();
  await button(page, "Повторить").click();
  await button(page, "Профиль, Анна Мадхави").waitFor();

  // A list that is there stays when the next one fails.
  await app.demo("/demo/rules", { method: "GET", path: "/auth/identities", status: 503, times: 1 });
  // The rule covers GET alone, so the list fails to load again while the unlinking itself goes
  // through. The retry then shows Google as unlinked.
  await button(page, "Отвязать Google").click();
  await alert(page, "Сервер временно недоступен").waitFor();
  await button(page, "Повторить").click();
  await button(page, "Привязать Google").waitFor();
  await button(page, "Выйти").click();
  await button(page, "Войти через Google").waitFor();
});
