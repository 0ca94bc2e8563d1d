/*
 * Follows support tickets and replies through lost answers, late answers and failures, to see that
 * nothing is sent twice and no words are lost. Most tests set a rule or a route first, send, leave
 * the screen while the request is under way, and then look at where the member stands and what the
 * field holds. The delays are chosen so that a screen is closed before its answer comes. Whether
 * something was sent once is checked in the server's list or by counting the groups in the thread.
 */
import assert from "node:assert/strict";

import type { Locator, Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { button } from "./chat-page";
import { openRegistered, pushToAnna } from "./registered-device";
import type { TestApp } from "./test-app";

const textField = (page: Page) => page.getByRole("textbox", { name: "Текст обращения" });
const replyField = (page: Page) => page.getByRole("textbox", { name: "Ответ в обращение" });

browserTest("a member whose chat won't open writes to support, is answered and replies", async (app) => {
  app.expectErrors(/503/);
  // The rule has no limit, so the chat still fails when the member comes back to it at the end.
  await app.demo("/demo/rules", { path: "/chat/conversations/anna-ivan", status: 503 });
  const anna = await openRegistered(app, "/chat/anna-ivan");
  await button(anna, "Написать в поддержку").click();
  await textField(anna).fill("Открываю, а там ошибка");
  await button(anna, "Отправить").click();
  await anna.getByText("Поддержка ещё не ответила").waitFor();
  const { body } = await app.request("POST", "/support/tickets");
  // The member wrote the first line alone. The subject and the category come from the screen that
  // failed, and the details of the app are added below the words.
  assert.deepEqual(body, {
    subject: "Не открывается переписка",
    category: "technical",
    message:
      "Открываю, а там ошибка\n\n— Сведения из приложения —\n" +
      "Приложение: Talinkora 1.0.0 (сборка 10000, с сайта)\nУстройство: веб-версия\nЭкран: Переписка",
  });

  // Support answers while the member is still writing.
  await replyField(anna).fill("И ещё: на планшете");
  await anna.getByRole("button", { name: "Поддержка ответила" }).click();
  await anna.getByRole("group", { name: /^Светлана, / }).waitFor();
  // The answer has been drawn into the thread by now, and the reply in progress must not be wiped
  // by that.
  assert.equal(await replyField(anna).inputValue(), "И ещё: на планшете");
  await button(anna, "Отправить").click();
  await anna.getByRole("group", { name: /^Вы, .*: И ещё: на планшете$/ }).waitFor();
  // The field is emptied after the reply stands in the thread, so this comes after the wait for
  // its group.
  assert.equal(await replyField(anna).inputValue(), "");

  // The form has given way to the ticket: one step back stands the chat.
  await anna.goBack();
  await button(anna, "Написать в поддержку").waitFor();
  const inbox = await app.reopen(anna, "/notifications");
  // The second answer may be there as well.
  const news = inbox.getByRole("button", { name: /Поддержка ответила. Обращение № 108/ });
  await news.first().click();
  await inbox.getByRole("heading", { name: "Обращение №108" }).waitFor();
});

browserTest("a ticket whose answer was lost is sent once", async (app) => {
  const anna = await app.openMember("anna", { path: "/support/new" });
  await app.loseAnswers(anna, "POST", "/support/tickets");
  // The subject is still empty, so this press brings up the hint and must not leave a ticket
  // behind; the count at the end would show it.
  await button(anna, "Отправить").click();
  await anna.getByText("Напишите тему — пару слов о вопросе.").waitFor();
  await anna.getByRole("textbox", { name: "Тема обращения" }).fill("Пропал звук");
  await textField(anna).fill("В аудиокнигах");
  await button(anna, "Отправить").click();
  // The app gets to the ticket although the answer to its request never came.
  await anna.getByRole("heading", { name: "Обращение №108" }).waitFor();
  const tickets = JSON.stringify(await app.as("anna", "GET", "/support/my/tickets"));
  // Counts the subject in the whole list as text: two tickets give 2, and none gives undefined, so
  // both fail.
  assert.equal(tickets.match(/Пропал звук/g)?.length, 1);
});

browserTest("a ticket that is made after its form has closed stands in the list", async (app) => {
  const anna = await app.openMember("anna", { path: "/support" });
  await button(anna, "Написать в поддержку").click();
  await anna.getByRole("textbox", { name: "Тема обращения" }).fill("Пропал звук");
  await textField(anna).fill("В аудиокнигах");
  await app.demo("/demo/rules", { method: "POST", path: "/support/tickets", delayMs: 1500 });
  await button(anna, "Отправить").click();
  // Lets the request set out before the form is left. About a second of its delay remains, so the
  // answer finds the form closed.
  await anna.waitForTimeout(500);
  await anna.goBack();
  // The list was opened before the ticket existed, so it has to take the new one in by itself.
  await anna.getByRole("button", { name: /^Обращение 108: Пропал звук/ }).waitFor();
});

browserTest("a ticket that fails after its form has closed is told of, and keeps its words", async (app) => {
  app.expectErrors(/503/);
  const anna = await app.openMember("anna", { path: "/support" });
  await button(anna, "Написать в поддержку").click();
  await anna.getByRole("textbox", { name: "Тема обращения" }).fill("Пропал звук");
  await textField(anna).fill("В аудиокнигах");
  // One failure, 1500 ms late: it comes after the step back, and the second sending goes through.
  const rule = { method: "POST", path: "/support/tickets", status: 503, delayMs: 1500, times: 1 };
  await app.demo("/demo/rules", rule);
  await button(anna, "Отправить").click();
  await anna.waitForTimeout(500);
  await anna.goBack();
  await anna.getByText("Обращение не отправлено").waitFor();
  await button(anna, "OK").click();
  await button(anna, "Написать в поддержку").click();
  // The form was closed and made anew, so the words must have been kept outside it.
  assert.equal(await textField(anna).inputValue(), "В аудиокнигах");
  await button(anna, "Отправить").click();
  await anna.getByRole("heading", { name: "Обращение №108" }).waitFor();
  const tickets = JSON.stringify(await app.as("anna", "GET", "/support/my/tickets"));
  assert.equal(tickets.match(/Пропал звук/g)?.length, 1);
});

browserTest("a ticket that can't be found afterwards leads back to the one list", async (app) => {
  app.expectErrors(/503/);
  const anna = await app.openMember("anna", { path: "/support" });
  await button(anna, "Написать в поддержку").click();
  await anna.getByRole("textbox", { name: "Тема обращения" }).fill("Пропал звук");
  await textField(anna).fill("В аудиокнигах");
  // The rule is set when the ticket is on its way. Set earlier, it could be spent on another
  // reading of the list; here it hits the first one after the sending.
  await anna.route(`${app.origin}/support/tickets`, async (route) => {
    await app.demo("/demo/rules", { path: "/support/my/tickets", status: 503, times: 1 });
    await route.continue();
  });
  await button(anna, "Отправить").click();
  await anna.getByRole("button", { name: /^Обращение 108:/ }).waitFor();
  // One step back from the list has to reach the chats. A second copy of the list underneath would
  // show up here.
  await anna.getByRole("link", { name: "Назад" }).click();
  await anna.getByRole("heading", { name: "Чаты" }).waitFor();
});

/** The reply arrives, but its answer is lost. The ticket is opened anew then. */
async function loseReply(app: TestApp, anna: Page, text: string): Promise<Locator> {
  app.expectErrors(/Failed to load resource/);
  const ticket = anna.getByRole("button", { name: /^Обращение 98:/ });
  await ticket.click();
  await replyField(anna).fill(text);
  // The pattern covers reading the thread as well as writing to it. If reading still worked, the
  // app could find the reply there and never learn that the answer was lost.
  await anna.route(`${app.origin}/support/my/tickets/**`, async (route) => {
    // The request is really made and its result dropped, so the server has the reply while the app
    // sees a broken connection. Requests other than POST are cut off without being made.
    if (route.request().method() === "POST") await route.fetch();
    await route.abort("connectionreset");
  });
  await button(anna, "Отправить").click();
  await anna.getByRole("alert").waitFor();
  await anna.goBack();
  // Has to come before the ticket is opened again, or its thread couldn't be loaded either.
  await anna.unrouteAll();
  await ticket.click();
  // The text goes into the pattern as it is, so callers have to pass words without characters that
  // mean something in a regular expression.
  const sent = anna.getByRole("group", { name: new RegExp(`: ${text}$`) });
  await sent.waitFor();
  // A locator looks anew each time it is used, so callers can count the groups later, after
  // another sending.
  return sent;
}

browserTest("a reply whose answer was lost isn't sent again from the ticket opened anew", async (app) => {
  const anna = await app.openMember("anna", { path: "/support" });
  const sent = await loseReply(app, anna, "Теперь всё работает");
  // The app can't know that the reply arrived, so the words stay in the field, ready for another
  // try.
  assert.equal(await replyField(anna).inputValue(), "Теперь всё работает");
  await button(anna, "Отправить").click();
  // The emptied field shows that the sending has ended. Counting earlier could miss a second copy
  // that was still to come.
  await anna.waitForFunction(() => document.querySelector("textarea")?.value === "");
  assert.equal(await sent.count(), 1);
});

browserTest(
  "the same words written anew are another reply, whatever became of the first one",
  async (app) => {
    const anna = await app.openMember("anna", { path: "/support" });
    const sent = await loseReply(app, anna, "Спасибо");
    // Clearing the field is what makes the difference: the words left standing are the old reply
    // tried again, the same words typed after this are a new one.
    await replyField(anna).fill("");
    await replyField(anna).fill("Спасибо");
    await button(anna, "Отправить").click();
    // The second group with the same text has to appear; merging it with the first would be a loss
    // here.
    await sent.nth(1).waitFor();
  },
);

browserTest(
  "a reply that fails stands in its field again, though the ticket was opened anew",
  async (app) => {
    app.expectErrors(/503/);
    const anna = await app.openMember("anna", { path: "/support" });
    const ticket = anna.getByRole("button", { name: /^Обращение 98:/ });
    await ticket.click();
    await replyField(anna).fill("Теперь всё работает");
    const path = "/support/my/tickets/ticket-98/messages";
    // Eight seconds leave room to go back, open the ticket again and look at the empty field
    // before the failure comes.
    await app.demo("/demo/rules", { method: "POST", path, status: 503, delayMs: 8000 });
    await button(anna, "Отправить").click();
    await anna.waitForTimeout(500);
    await anna.goBack();
    // Without this wait the field of the old screen could be taken for that of the new one.
    await replyField(anna).waitFor({ state: "detached" });
    await ticket.click();
    await replyField(anna).waitFor();
    // The reply is still under way, so its words aren't offered again yet; they return with the
    // failure.
    assert.equal(await replyField(anna).inputValue(), "");
    await anna.getByText("Ответ не отправлен").waitFor();
    await button(anna, "OK").click();
    assert.equal(await replyField(anna).inputValue(), "Теперь всё работает");
  },
);

browserTest("an answer that comes late leaves the screen on top alone", async (app) => {
  await app.demo("/demo/rules", { method: "POST", path: "/support/tickets", delayMs: 1500 });
  const anna = await openRegistered(app, "/support/new?from=notifications");
  await textField(anna).fill("Список пуст");
  // The notice has to be there before the sending, as the delay leaves 1500 ms to press it and
  // move to the other screen.
  await pushToAnna(app, "Новый человек", "/people/maria");
  await button(anna, "Отправить").click();
  await anna.getByRole("button", { name: "Новый человек" }).click();
  await anna.getByRole("heading", { name: "Мария Орлова" }).first().waitFor();
  await app.request("POST", "/support/tickets");
  // Longer than the delay of the answer, so a jump to the new ticket would have happened by now.
  await anna.waitForTimeout(2500);
  assert.equal(new URL(anna.url()).pathname, "/people/maria");
  await anna.goBack();
  // The ticket has taken the form's place underneath, without coming to the front.
  await anna.getByRole("heading", { name: "Обращение №108" }).waitFor();
});

browserTest("the tickets fail, come, and lead to their threads", async (app) => {
  app.expectErrors(/503/, /404/);
  // One failure, so the press on the retry button gets the list.
  await app.demo("/demo/rules", { path: "/support/my/tickets", status: 503, times: 1 });
  const anna = await app.openMember("anna", { path: "/support" });
  await button(anna, "Повторить").click();
  await anna.getByRole("heading", { name: "Мои обращения · в работе: 3" }).waitFor();
  await anna.getByRole("button", { name: /^Обращение 98: .* В работе/ }).click();
  // The last answer of a long thread is in sight.
  await anna.getByRole("heading", { name: "Обращение №98" }).waitFor();
  await replyField(anna).waitFor();
  // Lets the scrolling settle before the position is measured.
  await anna.waitForTimeout(300);
  const field = await replyField(anna).boundingBox();
  // The box is null for an element that isn't visible, and that fails too. The position is
  // measured from the top of the window, so a thread left unscrolled would push the field past the
  // limit.
  assert.ok(field && field.y < 892, `The reply field stands at ${field?.y}`);
  await anna.goBack();
  await anna.getByRole("button", { name: /^Обращение 12:/ }).click();
  await anna.getByText("Обращение закрыто. Если вопрос вернулся — напишите новое.").waitFor();

  const lost = await app.reopen(anna, "/support/someone-elses");
  await lost.getByText("Обращение не найдено — возможно, оно создано под другим аккаунтом.").waitFor();
  // Asked after the message is there, since count() doesn't wait and would give 0 on a screen not
  // yet drawn.
  assert.equal(await button(lost, "Повторить").count(), 0);
});
