/*
 * Walks through what can be done on another member's card: accepting, asking, writing, blocking
 * and complaining, and what the own card shows instead. The tests press buttons as Anna, then
 * check both the screen and what reached the portal, through `app.request` or a request made in
 * her name. Failures and delays are ordered with `app.demo` just before the step they concern.
 * Many presses go through `pressSettled`, because a press too soon after a screen has opened is
 * ignored.
 */
import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { button, field } from "./chat-page";
import { followLink } from "./follow-link";

import { DOUBLE_PRESS_MS } from "@/shell/double-press";

/**
 * Screens left behind may stay in the document, so text and headings count here only while they
 * are visible; otherwise a match on a hidden screen could satisfy a wait.
 */
const shown = (page: Page, text: string | RegExp) =>
  page.getByText(text, { exact: true }).filter({ visible: true });
const heading = (page: Page, name: string) =>
  page.getByRole("heading", { name, exact: true }).filter({ visible: true });

/** Right after a screen has opened a press counts as the second half of the one that led there. */
async function pressSettled(page: Page, name: string, options = { clickCount: 1 }): Promise<void> {
  // The pause has to start once the button is there. Counted from the navigation, it could run out
  // before the screen has opened.
  await button(page, name).waitFor();
  await page.waitForTimeout(DOUBLE_PRESS_MS);
  await button(page, name).click(options);
}

browserTest("a superlike is accepted on the card, and the two can write", async (app) => {
  const anna = await app.openMember("anna", { path: "/union/users/seeker-2" });
  await heading(anna, "Вам суперлайк!").waitFor();
  await shown(anna, "«Анна, у вас хлеб на закваске, а у меня глиняная печь. Это судьба!»").waitFor();
  // The second half of this double press may fall on whatever takes the button's place. The path
  // is therefore checked again below, after another `DOUBLE_PRESS_MS`, to show that it opened
  // nothing.
  await pressSettled(anna, "Принять", { clickCount: 2 });
  await heading(anna, "Знакомство взаимно — можно писать.").waitFor();
  // `request` polls the portal until the PATCH has been recorded and throws after `TIMEOUT_MS`, so
  // the call is itself the check.
  await app.request("PATCH", "/union/connection-requests/union-seeker-2-anna/accept");
  await anna.waitForTimeout(DOUBLE_PRESS_MS);
  assert.equal(new URL(anna.url()).pathname, "/union/users/seeker-2");

  await button(anna, "Написать Лев Тарасов").click();
  await field(anna).waitFor();
  await anna.goBack();
  await heading(anna, "Знакомство взаимно — можно писать.").waitFor();
});

browserTest("a pass that still waits to be sent doesn't withdraw the request made since", async (app) => {
  app.expectErrors(/503/);
  const anna = await app.openMember("anna", { path: "/union/recommendations" });
  await button(anna, "Понятно").click();
  // Two failures keep the pass waiting in the app while the card is opened and the request for the
  // same member is made.
  await app.demo("/demo/rules", { method: "POST", path: "/union/swipes", status: 503, times: 2 });
  await pressSettled(anna, "Пропустить");
  const { body } = await app.request("POST", "/union/swipes");
  assert.deepEqual(body, { toUserId: "ivan", decision: "pass" });
  await followLink(anna, "/union/users/ivan");
  await pressSettled(anna, "Познакомиться");
  const sent = shown(anna, /^Запрос на знакомство отправлен\./);
  // Either outcome is accepted here: the request has gone out, or the alert tells of the 503.
  // `first()` is needed because both may be on the screen at once, and a locator that matches two
  // elements can't be waited for.
  await sent.or(anna.getByRole("alert").getByText("Сервер временно недоступен.")).first().waitFor();
  if (!(await sent.isVisible())) await pressSettled(anna, "Познакомиться");
  await sent.waitFor();
  // Leaves time for a late pass to go out, which could withdraw the request. The state is then
  // read from the portal itself, since the page might still show the request as sent.
  await anna.waitForTimeout(6000);
  assert.match(JSON.stringify(await app.as("anna", "GET", "/union/users/ivan")), /"status":"pending"/);
});

browserTest("a request is sent once, and a refusal is explained", async (app) => {
  const anna = await app.openMember("anna", { path: "/union/users/seeker-3" });
  await anna.getByRole("button", { name: /^Почему \d+%\?$/, expanded: false }).click();
  await shown(anna, "Цели знакомства").waitFor();
  await pressSettled(anna, "Познакомиться", { clickCount: 2 });
  await shown(anna, /^Запрос на знакомство отправлен\./).waitFor();
  assert.deepEqual((await app.request("POST", "/union/connection-requests")).body, { toUserId: "seeker-3" });

  app.expectErrors(/503/);
  // `times: 1` spends the failure on the next request, so the press after the alert succeeds
  // without another rule.
  await app.demo("/demo/rules", {
    method: "POST",
    path: "/union/connection-requests",
    status: 503,
    times: 1,
  });
  await followLink(anna, "/union/users/seeker-4");
  await pressSettled(anna, "Познакомиться");
  await anna.getByRole("alert").getByText("Сервер временно недоступен. Попробуйте позже.").waitFor();
  await button(anna, "Познакомиться").click();
  await shown(anna, /^Запрос на знакомство отправлен\./).waitFor();
});

browserTest("a confirmed block goes out though a chat is being opened, and the card is gone", async (app) => {
  const anna = await app.openMember("anna");
  await heading(anna, "Чаты").waitFor();
  await followLink(anna, "/union/users/seeker-1");
  // Opening the chat takes two seconds longer, so the block is pressed and confirmed while that is
  // still going on. The test ends among the chats and not in the conversation that was being
  // opened.
  await app.demo("/demo/rules", { method: "POST", path: "/chat/conversations", delayMs: 2000, times: 1 });
  await pressSettled(anna, "Написать Варвара Зорина");
  await button(anna, "Заблокировать").click();
  const dialog = anna.getByRole("dialog", { name: "Заблокировать Варвара Зорина?" });
  await dialog.getByRole("button", { name: "Заблокировать", exact: true }).click();
  // The button is disabled while the block is on its way, which shows that the confirmation was
  // taken.
  await dialog.getByRole("button", { name: "Заблокировать", disabled: true }).waitFor();
  await app.request("POST", "/union/users/seeker-1/block");
  await dialog.waitFor({ state: "detached" });
  await heading(anna, "Чаты").waitFor();

  app.expectErrors(/404/);
  await followLink(anna, "/union/users/seeker-1");
  await shown(anna, /^Анкета недоступна/).waitFor();
  await button(anna, "К анкетам").click();
  await anna.waitForURL("**/union/recommendations");
});

browserTest("from the card of somebody gone the way leads back to the same feed", async (app) => {
  // Starting at `/services` puts a known entry before the feed in the history. The single `goBack`
  // at the end reaches it only if the way from the missing card back to the feed has left no extra
  // entry behind.
  const anna = await app.openMember("anna", { path: "/services" });
  await anna.getByRole("link", { name: /^Знакомства/ }).click();
  await button(anna, "Понятно").click();
  app.expectErrors(/404/);
  // The path stops before the member's id, because the test doesn't know whom the deck will show.
  await app.demo("/demo/rules", { path: "/union/users/", status: 404, times: 1 });
  await anna
    .getByRole("link", { name: /\. Открыть анкету$/ })
    .filter({ visible: true })
    .click();
  await shown(anna, /^Анкета недоступна/).waitFor();
  await anna.waitForTimeout(DOUBLE_PRESS_MS);
  await button(anna, "К анкетам").click();
  await button(anna, "Закрыть колоду").click();
  await anna.goBack();
  await anna.waitForURL("**/services");
});

browserTest("who is blocked leaves the deck and the feed at once", async (app) => {
  const anna = await app.openMember("anna", { path: "/union/recommendations" });
  const profile = anna.getByRole("link", { name: /\. Открыть анкету$/ }).filter({ visible: true });
  await button(anna, "Понятно").click();
  // Takes the bare name out of the label: "Анна, 31. Открыть анкету" gives "Анна", and a label
  // without an age works too. The dialog's title and the checks below are built from it.
  const name = (await profile.getAttribute("aria-label"))?.replace(/(, \d+)?\. Открыть анкету$/, "") ?? "";
  await profile.click();
  await button(anna, "Заблокировать").click();
  const dialog = anna.getByRole("dialog", { name: `Заблокировать ${name}?` });
  await dialog.getByRole("button", { name: "Заблокировать", exact: true }).click();
  await dialog.waitFor({ state: "detached" });

  await profile.waitFor();
  assert.ok(!(await profile.getAttribute("aria-label"))?.startsWith(name));
  await button(anna, "Закрыть колоду").click();
  // `count()` doesn't wait, and a feed that is still empty would also give 0. Waiting for some
  // card first makes the absence below mean something.
  await anna
    .getByRole("button", { name: / — совместимость \d+%/ })
    .first()
    .waitFor();
  assert.equal(await anna.getByRole("button", { name: new RegExp(`^${name}.* — совместимость`) }).count(), 0);
});

browserTest("a complaint keeps its words when sending fails, and is thanked for once", async (app) => {
  const anna = await app.openMember("anna", { path: "/union/users/seeker-9" });
  await anna.getByRole("link", { name: "Пожаловаться" }).dblclick({ delay: 60 });
  await heading(anna, "Жалоба на Мирослава Яворская-Константинопольская").waitFor();
  await anna.getByRole("radio", { name: "Фейковый профиль" }).click();
  // The counter takes the text as typed: 2 spaces, 15 characters, a space and a line break make
  // 19, and 1000 - 19 = 981. What is sent further down is trimmed to the 15.
  await anna.getByRole("textbox", { name: "Комментарий к жалобе" }).fill("  Фото из журнала \n");
  await shown(anna, "Осталось символов: 981").waitFor();

  app.expectErrors(/503/);
  await app.demo("/demo/rules", {
    method: "POST",
    path: "/union/users/seeker-9/report",
    status: 503,
    times: 1,
  });
  await pressSettled(anna, "Отправить жалобу");
  await anna.getByRole("alert").getByText("Сервер временно недоступен. Попробуйте позже.").waitFor();
  // Nothing is filled in again after the failure, so the body checked below proves that the form
  // has kept both the reason and the words.
  await button(anna, "Отправить жалобу").dblclick();
  await shown(anna, "Жалоба отправлена").waitFor();
  assert.deepEqual((await app.request("POST", "/union/users/seeker-9/report")).body, {
    reason: "fake_profile",
    comment: "Фото из журнала",
  });
  await button(anna, "Вернуться").dblclick();
  await heading(anna, "Хочет познакомиться с вами").waitFor();
});

browserTest("the own card opens once the server answers again, and offers nothing", async (app) => {
  const anna = await app.openMember("anna");
  await heading(anna, "Чаты").waitFor();
  // The server is cut once the first screen has loaded. `mend` has to come before «Повторить», or
  // the repeated request would be refused as well.
  const { mend } = await app.cutServer(anna);
  await followLink(anna, "/union/users/anna");
  await anna.getByRole("alert").getByText("Нет соединения с сервером.", { exact: true }).waitFor();
  await mend();
  await button(anna, "Повторить").filter({ visible: true }).click();
  await heading(anna, "Это ваша анкета").waitFor();
  await shown(anna, "Дружба по интересам 50%").waitFor();
  // The interests have been waited for by now, so the card is filled and a count of 0 isn't just a
  // card that has yet to load.
  assert.equal(await anna.getByText(/Почему \d+%\?|Пожаловаться|Заблокировать/).count(), 0);
});
