/*
 * Follows decisions made in the deck until they are saved, undone, refused or sent late.
 * `openDeck` brings Anna to the first card, `decide` presses a button once a double press is ruled
 * out, and the counter shows how many cards are left. What was really sent is read from the portal
 * with `app.request`, which works even while the browser is cut off from the server. Several tests
 * close the deck or move on at once, because a decision has to outlive the card it was made on.
 */
import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { button } from "./chat-page";
import type { TestApp } from "./test-app";

import { DOUBLE_PRESS_MS } from "@/shell/double-press";

const FEED = "/union/recommendations";
const shownPerson = (page: Page) => page.getByRole("link", { name: /\. Открыть анкету$/ });
const counter = (page: Page, text: string) => page.getByLabel(`Анкета ${text}`, { exact: true });

/** The deck opens by itself, with its first hint over it. */
async function openDeck(app: TestApp, narrow?: (url: URL) => void): Promise<Page> {
  // The app starts on the home tab so that the route is in place before the feed is first asked
  // for.
  const page = await app.openMember("anna");
  if (narrow) {
    await page.context().route(`${app.origin}${FEED}?*`, (route) => {
      const url = new URL(route.request().url());
      narrow(url);
      return route.continue({ url: url.href });
    });
  }
  await page.goto(app.origin + FEED);
  await button(page, "Понятно").click();
  await shownPerson(page).waitFor();
  return page;
}

/** A press right after another one would be taken for the second half of a double press. */
async function decide(page: Page, name: string): Promise<void> {
  await page.waitForTimeout(DOUBLE_PRESS_MS);
  await button(page, name).click();
}

browserTest("a decision is saved for whom it was meant, and taken back for the same one", async (app) => {
  const page = await openDeck(app);
  const undo = button(page, "Вернуть предыдущую анкету");
  assert(await undo.isDisabled());
  const first = await shownPerson(page).innerText();

  await decide(page, "Познакомиться");
  await page.getByRole("alert").getByText("Запрос отправлен").waitFor();
  await counter(page, "1 из 23").waitFor();
  const second = await shownPerson(page).innerText();
  assert.notEqual(second, first);

  // A decided card leaves the deck and the next one takes its place: the position stays 1 while
  // the total falls from 23 to 22. Undoing puts the card back, hence 23 again.
  await decide(page, "Пропустить");
  await counter(page, "1 из 22").waitFor();
  // Another card is shown by the time: the undone one comes back all the same.
  await button(page, "Следующая анкета").click();
  await counter(page, "2 из 22").waitFor();
  await undo.click();
  await counter(page, "1 из 23").waitFor();
  assert.equal(await shownPerson(page).innerText(), second);
  // Undo goes back a single step: with the pass taken back, the earlier like can't be undone.
  assert(await undo.isDisabled());

  await decide(page, "Убрать в архив");
  await page.getByRole("alert").getByText("Убрано в архив. Вернуть можно в «Скрытых»").waitFor();
  await counter(page, "1 из 22").waitFor();
  assert.notEqual(await shownPerson(page).innerText(), second);
});

browserTest("a like is saved though the next card or the feed is opened before it has left", async (app) => {
  const page = await openDeck(app);
  // Waits until a swipe has been recorded, then gives the latest one as text.
  const lastLiked = async () => JSON.stringify((await app.request("POST", "/union/swipes")).body);
  await decide(page, "Познакомиться");
  await button(page, "Следующая анкета").click();
  assert.match(await lastLiked(), /"ivan"/);

  await decide(page, "Суперлайк");
  await button(page, "Закрыть колоду").click();
  await button(page, "Свайпами").waitFor();
  // The earlier like is already recorded, so `request` returns at once, perhaps with that one. The
  // loop asks again until the superlike has become the latest.
  while (!(await lastLiked()).includes("superlike")) await page.waitForTimeout(200);
});

browserTest("a swipe without a connection goes out later, though the deck is closed by then", async (app) => {
  const page = await openDeck(app);
  await decide(page, "Познакомиться");
  await page.getByRole("alert").getByText("Запрос отправлен").waitFor();
  // The cut comes after the first like has been confirmed, so the superlike is the decision left
  // without a connection. Its card leaves the deck all the same.
  const { mend } = await app.cutServer(page);
  await decide(page, "Суперлайк");
  await page.getByRole("alert").getByText("Нет соединения с сервером.").waitFor();
  await counter(page, "1 из 22").waitFor();
  assert(await button(page, "Вернуть предыдущую анкету").isDisabled());

  await button(page, "Закрыть колоду").click();
  await button(page, "Свайпами").waitFor();
  await mend();
  const lastDecision = async () => JSON.stringify((await app.request("POST", "/union/swipes")).body);
  while (!(await lastDecision()).includes("superlike")) await page.waitForTimeout(200);
});

browserTest("a like that is refused after the deck was closed is told", async (app) => {
  app.expectErrors(/403/);
  const page = await openDeck(app);
  const refusal = { status: 403, message: "Анкета принимает запросы только от подтверждённых" };
  // The delay lets the deck be closed before the refusal arrives. The card leaves without waiting
  // for the answer, so the alert is the way she learns of it.
  await app.demo("/demo/rules", { method: "POST", path: "/union/swipes", delayMs: 1500, ...refusal });
  await decide(page, "Познакомиться");
  await counter(page, "1 из 23").waitFor();
  await button(page, "Закрыть колоду").click();
  await page.getByRole("alert").getByText(refusal.message).waitFor();
});

browserTest("whom she has liked or asked says so when the deck is opened again", async (app) => {
  const page = await openDeck(app);
  const first = await shownPerson(page).innerText();
  // The first swipe is dropped, which shows in the console as an `ERR_` failure. Its card must
  // still say at the end that the request was sent.
  await app.demo("/demo/rules", { path: "/union/swipes", drop: true, times: 1 });
  app.expectErrors(/ERR_/);
  await decide(page, "Познакомиться");
  await counter(page, "1 из 23").waitFor();
  const second = await shownPerson(page).innerText();
  await shownPerson(page).click();
  await page.waitForTimeout(DOUBLE_PRESS_MS);
  // The deck has a button of this name too, so the visible one is asked for.
  await button(page, "Познакомиться").filter({ visible: true }).click();
  await page.getByText(/^Запрос на знакомство отправлен\./).waitFor();
  await page.goBack();
  // A pass there, to get on, would withdraw the request.
  await counter(page, "1 из 22").waitFor();

  await button(page, "Закрыть колоду").click();
  await button(page, "Свайпами").click();
  // Reopened, the deck shows both again in their old order, the one liked in the deck and the one
  // asked from the card.
  for (const name of [first, second]) {
    assert.equal(await shownPerson(page).innerText(), name);
    await page.getByText("Вы отправили запрос").filter({ visible: true }).first().waitFor();
    await button(page, "Следующая анкета").click();
  }
});

browserTest("after the last card there are more, a reason why not, or a new round", async (app) => {
  // Three members, two a page.
  let fails = true;
  app.expectErrors(/404/);
  const page = await openDeck(app, (url) => {
    url.searchParams.set("minScore", "80");
    url.searchParams.set("pageSize", "2");
    // The first page arrives and gives two cards; the next is sent to a path that answers 404.
    // After two passes the deck therefore offers «Повторить», and once `fails` is false the third
    // member comes as "1 из 1".
    if (fails && url.searchParams.get("page") !== "1") url.pathname = "/union/nowhere";
  });
  const first = await shownPerson(page).innerText();
  await counter(page, "1 из 2").waitFor();
  await decide(page, "Пропустить");
  await counter(page, "1 из 1").waitFor();
  await decide(page, "Пропустить");
  const retry = button(page, "Повторить");
  await retry.waitFor();
  fails = false;
  await retry.click();
  await counter(page, "1 из 1").waitFor();
  await decide(page, "Пропустить");

  await page.getByRole("heading", { name: "Круг пройден" }).waitFor();
  app.expectErrors(/503/);
  // The first attempt at a new round fails and the button stays, so the second press can start it.
  // The round begins with the same member as before, though she was passed over.
  await app.demo("/demo/rules", { path: "/union/swipes/new-cycle", status: 503, times: 1 });
  await button(page, "Показать заново").click();
  await page.getByRole("alert").getByText("Сервер временно недоступен. Попробуйте позже.").waitFor();
  await button(page, "Показать заново").click();
  await shownPerson(page).waitFor();
  assert.equal(await shownPerson(page).innerText(), first);
});
