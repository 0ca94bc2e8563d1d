import assert from "node:assert/strict";
import type { Page, Route } from "playwright-core";

import { browserTest } from "./browser-test";
import { button, expectTexts, field, message, shownTexts, write } from "./chat-page";
import type { TestApp } from "./test-app";

import { chanceOf } from "@/chat/room/fake-chance";
import { isRecord } from "@/demo-portal/server/exchange";

const ROOM = "/chat/anna-maria";
const MESSAGES = "/chat/conversations/anna-maria/messages";
const NUMBERED = /^№ \d+\s*$/;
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

/** The server takes so many of the requests, but their answers never come. */
async function loseAnswers(page: Page, path: string, times: number): Promise<void> {
  const lose = async (route: Route) => {
    await route.fetch().catch(() => undefined);
    await route.abort("connectionreset");
  };
  await page.route(`**${path}`, lose, { times });
}

/** The texts that the portal has stored, in their order. */
async function storedTexts(app: TestApp, pattern: RegExp): Promise<string[]> {
  const room = await app.as("anna", "GET", "/chat/conversations/anna-maria");
  const messages = isRecord(room) && Array.isArray(room.messages) ? room.messages : [];
  return messages.map(({ body }) => String(body)).filter((body) => pattern.test(body));
}

browserTest("a sent message shows once and in its place, whichever way it comes back first", async (app) => {
  const page = await app.openMember("anna", { path: ROOM });
  await field(page).waitFor();
  const letAnswer = await holdAnswers(page, MESSAGES);

  await write(page, "№ 1");
  await expectTexts(page, NUMBERED, numbers(1));
  await page.getByText(/отправляется/).waitFor({ state: "detached" });
  await expectTexts(page, NUMBERED, numbers(1));
  await letAnswer(0);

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

browserTest(
  "quick messages keep their order for everyone, though the first takes the longest",
  async (app) => {
    const anna = await app.openMember("anna", { path: ROOM });
    const maria = await app.openMember("maria", { path: ROOM });
    await Promise.all([field(anna).waitFor(), field(maria).waitFor()]);
    await app.demo("/demo/rules", { method: "POST", path: MESSAGES, delayMs: 4000, times: 1 });
    for (const text of numbers(3)) await write(anna, text);
    await expectTexts(anna, NUMBERED, numbers(3));
    assert.deepEqual(await storedTexts(app, NUMBERED), []);
    await expectTexts(maria, NUMBERED, numbers(3));
    await anna.getByText(/отправляется/).waitFor({ state: "detached" });
    await expectTexts(anna, NUMBERED, numbers(3));
  },
);

browserTest("a message whose answer was lost is not sent twice", async (app) => {
  app.expectErrors(/Failed to load resource/);
  const page = await app.openMember("anna", { path: ROOM });
  await field(page).waitFor();
  await loseAnswers(page, MESSAGES, 2);
  await write(page, "№ 1");
  await page.getByText(/отправляется/).waitFor({ state: "detached" });
  await expectTexts(page, NUMBERED, numbers(1));
  assert.equal(await field(page).inputValue(), "");

  // Nothing tells of this one, until the stream comes back.
  await app.demo("/demo/stream", { userId: "anna", action: "silence" });
  await app.demo("/demo/rules", {
    method: "GET",
    path: "/chat/conversations/anna-maria",
    status: 503,
    times: 2,
  });
  await write(page, "№ 2");
  await page.getByText("Нет соединения с сервером. Проверьте интернет.").waitFor();
  assert.equal(await field(page).inputValue(), "№ 2");
  await app.demo("/demo/stream", { userId: "anna", action: "resume" });
  await breakStream(app);
  await expectTexts(page, NUMBERED, numbers(2));
  assert.equal(await field(page).inputValue(), "");
});

browserTest(
  "what was done to messages has not failed when the answers and the stream are lost",
  async (app) => {
    const page = await app.openMember("anna", { path: ROOM });
    await field(page).waitFor();
    await write(page, "Приветт");
    await page.getByText(/отправляется/).waitFor({ state: "detached" });
    await app.demo("/demo/stream", { userId: "anna", action: "silence" });
    await app.loseAnswers(page, "POST", "/chat/messages/**");
    await app.loseAnswers(page, "DELETE", "/chat/messages/**");
    const openMenu = async (text: string) => {
      // What has just changed above or below it moves the message from under the finger.
      await page.waitForTimeout(500);
      await message(page, text).click({ delay: 500 });
    };

    await openMenu("Стакан гороха, ложка куркумы, имбирь и немного терпения");
    await button(page, "Реакция 🔥").click();
    await button(page, "Реакция 🔥, 1").waitFor();
    await openMenu("Приветт");
    await button(page, "Изменить").click();
    await page.getByRole("textbox", { name: "Новый текст сообщения" }).fill("Привет");
    await button(page, "Сохранить").click();
    await message(page, "Привет").waitFor();
    await page.getByText("Изменение сообщения").waitFor({ state: "detached" });
    await openMenu("Привет");
    await button(page, "Удалить").click();
    await page.getByRole("alert").getByRole("button", { name: "Удалить" }).click();
    await message(page, "Сообщение удалено").waitFor();
    assert.equal(await page.getByText("Не получилось").count(), 0);
  },
);

browserTest("what happens while a room loads is not lost to an answer from before", async (app) => {
  const page = await app.openMember("anna");
  const ids = await Promise.all(
    ["Мой пароль 12345", "Опечадка"].map(async (body) => {
      const message = await app.as("maria", "POST", MESSAGES, { body });
      return isRecord(message) ? String(message.id) : "";
    }),
  );
  const letAnswer = await holdAnswers(page, "/chat/conversations/anna-maria");
  const asked = page.waitForRequest(/anna-maria$/);
  // Until it is there the rows change their places.
  await page.getByText(/Опечадка|Мой пароль/).click();
  await asked;
  await page.waitForTimeout(300);
  await app.as("maria", "DELETE", `/chat/messages/${ids[0]}`);
  await app.as("maria", "POST", `/chat/messages/${ids[1]}/edit`, { body: "Опечатка" });
  await app.as("maria", "POST", `/chat/messages/${ids[1]}/reaction`, { emoji: "🌸" });
  await page.waitForTimeout(300);
  await letAnswer(0);
  await message(page, "Опечатка").waitFor();
  await button(page, "Реакция 🌸, 1").waitFor();
  await message(page, "Сообщение удалено").waitFor();
  assert.equal(await page.getByText("Мой пароль 12345").filter({ visible: true }).count(), 0);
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

  // The first load after the break fails, and the one after that.
  app.expectErrors(/503/);
  await app.demo("/demo/rules", {
    method: "GET",
    path: "/chat/conversations/anna-maria",
    status: 503,
    times: 2,
  });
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
    const texts = /\(\d+\)\s*$/;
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

browserTest(
  "who reads far back keeps the place when the stream comes back",
  async (app) => {
    const page = await app.openMember("anna", { path: "/chat/long-room" });
    await field(page).waitFor();
    await page.mouse.move(200, 400);
    const read = page.getByText(/\(20\)\s*$/).filter({ visible: true });
    while ((await read.count()) === 0) {
      await page.mouse.wheel(0, -500);
      await page.waitForTimeout(50);
    }
    await page.waitForTimeout(500);
    const before = await read.boundingBox();
    await breakStream(app);
    await app.as("ivan", "POST", "/chat/conversations/long-room/messages", { body: "Новое" });
    await page.waitForResponse(/long-room\?before/);
    await page.waitForTimeout(1000);
    assert.deepEqual(await read.boundingBox(), before);
  },
  { messages: 130 },
);

browserTest("a message stays with its room, however fast the member moves on", async (app) => {
  const page = await app.openMember("anna");
  const open = (name: RegExp) => page.getByRole("button", { name }).click();
  const sent = /^(Ивану|Марии)\s*$/;
  await app.demo("/demo/rules", { method: "GET", path: "/chat/conversations/anna-ivan", delayMs: 700 });
  await app.demo("/demo/rules", { method: "POST", path: "/chat/conversations/anna-ivan", delayMs: 1500 });

  const delivered = page.waitForResponse(/anna-ivan\/messages/);
  await open(/^Иван Петров/);
  await write(page, "Ивану");
  await page.goBack();
  await open(/^Иван Петров/);
  await page.goBack();
  await open(/^Мария Орлова/);
  await write(page, "Марии");
  await delivered;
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

/** Another course of events: SEED=17 npm run test:browser -- chat-connection */
const SEED = Number(process.env.SEED ?? 1);

browserTest(`two members on a bad connection end with what the portal has (SEED=${SEED})`, async (app) => {
  app.expectErrors(/Failed to load resource/, /chat\/stream/);
  const { upTo } = chanceOf(SEED);
  const anna = await app.openMember("anna", { path: ROOM });
  const maria = await app.openMember("maria", { path: ROOM });
  const pages = [anna, maria];
  for (const page of pages) await field(page).waitFor();

  for (let last = 1; last <= 8; last++) {
    const page = upTo(1) === 0 ? anna : maria;
    const troubles = [
      () => app.demo("/demo/rules", { path: "/chat/", delayMs: upTo(1500), times: 2 }),
      () => app.demo("/demo/rules", { path: "/chat/", status: 503, times: 1 }),
      () => app.demo("/demo/rules", { path: "/chat/", drop: true, times: 1 }),
      () => app.demo("/demo/stream", { action: "break" }),
      () => loseAnswers(page, MESSAGES, 1),
    ];
    await troubles[upTo(troubles.length - 1)]?.();
    // What came back is sent again first.
    if (await field(page).inputValue()) await button(page, "Отправить").click();
    await write(page, `№ ${last}`);
    await page.waitForTimeout(upTo(500));
  }

  for (const page of pages) {
    await expectTexts(page, /отправляется/, []);
    // Texts that the member still has are none of the room's.
    while (await button(page, "Убрать").count()) await button(page, "Убрать").first().click();
  }
  const stored = await storedTexts(app, NUMBERED);
  for (const page of pages) await expectTexts(page, NUMBERED, stored);
  assert.equal(new Set(stored).size, stored.length);
});
