/*
 * Tests the notification settings of the account page in a browser: the delivery card, the
 * switches and the consent to messages from the Telegram bot. Trouble is set up either on the
 * server, with rules sent to /demo/rules, or in the page, through localStorage and a made-up
 * `window.Telegram`. Most expectations are a `waitFor`, which passes as soon as the element shows
 * and fails by timeout.
 */
import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { button } from "./chat-page";

const ACCOUNT = { path: "/account" };
const REACHED = "Уведомления доходят до телефона";
const toggle = (page: Page, name: string) => page.getByRole("switch", { name, exact: true });

/** What is off in the settings of the phone that this browser stands for. */
async function switchOff(page: Page, names: string): Promise<void> {
  // The names go in as an argument because the function runs in the browser, where variables of
  // the test don't exist. The reload starts the page again with the stored value.
  await page.evaluate((off) => window.localStorage.setItem("talinkora.phone.switched-off", off), names);
  await page.reload();
}

browserTest("the delivery card names what keeps notifications away and leads there", async (app) => {
  const page = await app.openMember("ivan", ACCOUNT);
  await page.getByText(REACHED).waitFor();
  // Each row has what is off, the title expected for it and the button that leads to the remedy.
  // In the first row the categories are off too, yet the title speaks of notifications as a whole.
  const cases = [
    [
      "notifications messages calls",
      "Уведомления запрещены в настройках телефона",
      "Открыть настройки уведомлений",
    ],
    ["messages calls", "Категории «Сообщения» и «Звонки» выключены", "Открыть настройки уведомлений"],
    ["messages", "Категория «Сообщения» выключена", "Открыть категорию «Сообщения»"],
    ["calls", "Категория «Звонки» выключена", "Открыть категорию «Звонки»"],
  ] as const;
  for (const [off, title, action] of cases) {
    await switchOff(page, off);
    await page.getByText(title, { exact: true }).waitFor();
    await button(page, action).click();
    // The card has to recover after the button, so the next row starts from a phone that can be
    // reached.
    await page.getByText(REACHED).waitFor();
  }
  await switchOff(page, "push-service");
  await page.getByText("Эта сборка приложения не умеет получать уведомления").waitFor();
});

browserTest("a phone that the server doesn't know registers again", async (app) => {
  app.expectErrors(/Failed to load resource/);
  const status = { path: "/notifications/delivery-status", status: 503 };
  const devices = { method: "POST", path: "/notifications/devices", status: 503 };
  // Each rule works once. The first status check fails, and so does the first registration, which
  // is why the second check finds nowhere to deliver to.
  await app.demo("/demo/rules", { ...status, times: 1 });
  await app.demo("/demo/rules", { ...devices, times: 1 });
  const page = await app.openMember("ivan", ACCOUNT);
  await page.getByText("Не удалось проверить доставку").waitFor();
  await button(page, "Проверить снова").click();
  await page.getByText("Уведомления включены, но доставлять их некуда").waitFor();
  await button(page, "Зарегистрировать заново").click();
  await page.getByText(REACHED).waitFor();
});

browserTest("two switches pressed quickly, one of them refused, end as the server has them", async (app) => {
  app.expectErrors(/Failed to load resource/);
  const page = await app.openMember("anna", ACCOUNT);
  const [chat, calls] = [toggle(page, "Уведомления о сообщениях"), toggle(page, "Уведомления о звонках")];
  // `and` asks that one element match both locators. Waiting for the loaded "on" state makes sure
  // that the click below switches it off.
  await chat.and(page.locator("[aria-checked=true]")).waitFor();
  const save = { method: "PATCH", path: "/notifications/preferences" };
  await app.demo("/demo/rules", { ...save, delayMs: 300 });
  // The rule added last is taken first, so the first save to arrive fails after 300 ms and later
  // ones are only delayed by the older rule.
  await app.demo("/demo/rules", { ...save, delayMs: 300, status: 500, times: 1 });
  await chat.click();
  await calls.click();
  await page.getByText("Не удалось сохранить. Попробуйте ещё раз.").waitFor();
  await page.getByText("О входящем звонке телефон молчит.").waitFor();
  // The refused switch goes back to on and the other stays off, both no longer marked as disabled.
  await chat.and(page.locator("[aria-checked=true]:not([aria-disabled=true])")).waitFor();
  await calls.and(page.locator("[aria-checked=false]:not([aria-disabled=true])")).waitFor();
  const stored = await app.as("anna", "GET", "/notifications/preferences");
  // Comparing the JSON texts makes the order of the keys count as well.
  if (JSON.stringify(stored) !== JSON.stringify({ enabled: true, chat: true, calls: false })) {
    throw new Error(`The server has ${JSON.stringify(stored)}`);
  }
});

browserTest("the bot's messages are switched on, or allowed where Telegram opened the app", async (app) => {
  const anna = await app.openMember("anna", ACCOUNT);
  const botMessages = "Получать уведомления от бота Talinkora в Telegram";
  await toggle(anna, botMessages).click();
  await toggle(anna, botMessages).and(anna.locator("[aria-checked=true]")).waitFor();

  const ivan = await app.openMember("ivan", ACCOUNT);
  await ivan
    .getByText(/^Откройте Talinkora в Telegram через @\S+, чтобы получать уведомления там\.$/)
    .waitFor();
  // An init script runs before the page's own scripts, but only from the next load on, hence the
  // reload below.
  await ivan.addInitScript(() => {
    // The first request for access is declined and the second granted, so one page goes through
    // both outcomes.
    const answers = [false, true];
    window.Telegram = {
      WebApp: {
        initData: "signed",
        requestWriteAccess(answer) {
          answer(answers.shift() ?? true);
        },
      },
    };
  });
  await ivan.reload();
  await button(ivan, "Разрешить боту писать мне").click();
  await ivan.getByText("Доступ не выдан — боту нечем будет написать.").waitFor();
  await button(ivan, "Разрешить боту писать мне").click();
  await toggle(ivan, botMessages).and(ivan.locator("[aria-checked=true]")).waitFor();
});
