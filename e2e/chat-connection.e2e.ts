import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";
import type { TestApp } from "./test-app";
import { button, expectTexts, field, shownTexts, write } from "./chat-page";

const ROOM = "/chat/anna-maria";
const MESSAGES = "/chat/conversations/anna-maria/messages";
const NUMBERED = /^№ \d+$/;
const numbers = (last: number) => Array.from({ length: last }, (_, index) => `№ ${index + 1}`);

async function breakStream(app: TestApp): Promise<void> {
  app.expectErrors(/chat\/stream/);
  await app.demo("/demo/stream", { userId: "anna", action: "break" });
}

/** The server takes the requests at once; each answer waits until it is let go by its number. */
async function holdAnswers(page: Page, path: string): Promise<(index: number) => Promise<void>> {
  const waiting: (() => Promise<void>)[] = [];
  await page.route(`**${path}`, async (route) => {
    const response = await route.fetch();
    waiting.push(() => route.fulfill({ response }));
  });
  return async (index) => {
    while (!waiting[index]) await page.waitForTimeout(50);
    await waiting[index]();
  };
}

browserTest("a sent message shows once and in its place, whichever way it comes back first", async (app) => {
  const page = await app.openMember("anna", { path: ROOM });
  await field(page).waitFor();
  const letAnswer = await holdAnswers(page, MESSAGES);

  await write(page, "№ 1");
  await expectTexts(page, NUMBERED, ["№ 1", "№ 1"]);
  await letAnswer(0);
  await expectTexts(page, NUMBERED, numbers(1));

  await app.demo("/demo/stream", { userId: "anna", action: "silence" });
  await write(page, "№ 2");
  await write(page, "№ 3");
  await letAnswer(1);
  await letAnswer(2);
  await page.getByText(/отправляется/).waitFor({ state: "detached" });
  await expectTexts(page, NUMBERED, numbers(3));
  await app.demo("/demo/stream", { userId: "anna", action: "resume" });
  await breakStream(app);
  await app.as("maria", "POST", MESSAGES, { body: "№ 4" });
  await expectTexts(page, NUMBERED, numbers(4));
});

browserTest("nothing is lost, doubled or out of order while the connection comes and goes", async (app) => {
  const page = await app.openMember("anna", { path: ROOM });
  await field(page).waitFor();
  let last = 0;
  const mariaWrites = async (count: number) => {
    for (const end = last + count; last < end;) {
      last += 1;
      await app.as("maria", "POST", MESSAGES, { body: `№ ${last}` });
    }
  };

  await Promise.all([breakStream(app), mariaWrites(3)]);
  await expectTexts(page, NUMBERED, numbers(3));
  await Promise.all([page.reload({ waitUntil: "domcontentloaded" }), mariaWrites(3)]);
  await expectTexts(page, NUMBERED, numbers(6));

  await app.setOffline(page, true);
  await breakStream(app);
  await mariaWrites(1);
  await write(page, "№ 8");
  await page.getByText("Нет соединения с сервером. Проверьте интернет.").waitFor();
  await app.setOffline(page, false);
  await expectTexts(page, NUMBERED, numbers(7));
  await button(page, "Отправить").click();
  await expectTexts(page, NUMBERED, numbers(8));
});

browserTest(
  "reading back through a broken connection leaves no gap",
  async (app) => {
    const page = await app.openMember("anna", { path: "/chat/long-room" });
    await field(page).waitFor();
    const texts = /\(\d+\)$/;
    const numbersOf = (shown: string[]) => shown.map((text) => Number(/\((\d+)\)$/.exec(text)?.[1]));
    // Every ninth message is a long one without a number.
    const written = Array.from({ length: 130 }, (_, index) => index + 1).filter((number) => number % 9 !== 1);

    await app.demo("/demo/rules", { path: "/chat/conversations/long-room?before", delayMs: 1000, times: 1 });
    const askedForOlder = page.waitForRequest(/before=/);
    const resynced = askedForOlder.then(async () => {
      await breakStream(app);
      await page.waitForResponse(/long-room$/);
    });
    await page.mouse.move(200, 400);
    for (let shown: number[] = []; !shown.includes(2);) {
      await page.mouse.wheel(0, -500);
      await page.waitForTimeout(50);
      shown = numbersOf(await shownTexts(page, texts));
      const from = written.indexOf(shown[0] ?? 0);
      assert.deepEqual(shown, written.slice(from, from + shown.length));
    }
    await resynced;
  },
  { messages: 130 },
);

browserTest("a message stays with its room, however fast the member moves on", async (app) => {
  const page = await app.openMember("anna");
  const open = (name: RegExp) => page.getByRole("button", { name }).click();
  const sent = /^(Ивану|Марии)$/;
  await app.demo("/demo/rules", { method: "GET", path: "/chat/conversations/anna-ivan", delayMs: 700 });
  await app.demo("/demo/rules", { method: "POST", path: "/chat/conversations/anna-ivan", delayMs: 1500 });

  await open(/^Иван Петров/);
  await write(page, "Ивану");
  await page.goBack();
  await open(/^Иван Петров/);
  await page.goBack();
  await open(/^Мария Орлова/);
  await write(page, "Марии");
  await page.waitForResponse(/anna-ivan\/messages/);
  await expectTexts(page, sent, ["Марии"]);

  await field(page).fill("Ещё не дописано");
  await app.demo("/demo/push", {
    userId: "anna",
    notification: { title: "Вам пишет Иван" },
    data: { url: "/chat/anna-ivan" },
  });
  await open(/^Вам пишет Иван/);
  await expectTexts(page, sent, ["Ивану"]);
  assert.equal(await field(page).inputValue(), "");
  await page.goBack();
  await expectTexts(page, sent, ["Марии"]);
  assert.equal(await field(page).inputValue(), "Ещё не дописано");
});
