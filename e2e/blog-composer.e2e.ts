/*
 * Publishes posts through the composer in a real browser and looks for them in the strip, the feed
 * and on the author's page. Each test works in Anna's window and finds fields, alerts and plain
 * texts through the small locators below, which are evaluated anew at every use. Trouble is
 * arranged just before the press that has to meet it, as a cut line, a lost answer, or a demo rule
 * that refuses or delays. What the composer says and keeps is then checked before the next press.
 */
import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { drawPng } from "@/demo-portal/media/png";

import { browserTest } from "./browser-test";
import { button } from "./chat-page";
import { followLink } from "./follow-link";
import type { TestApp } from "./test-app";

/**
 * Even numbers give 120 by 80, odd ones 120 by 160, so both orientations are uploaded. The first
 * colour value grows with the number: photo 10 gets 250, while 11 would give 275, more than a byte
 * holds.
 */
const photo = (number: number) => ({
  name: `${number}.png`,
  mimeType: "image/png",
  buffer: drawPng(120, number % 2 === 0 ? 80 : 160, (x, y) => [25 * number, 160 * x, 220 * y]),
});
/**
 * Name and type still say PNG, so the composer accepts this one when it is chosen, and it fails
 * only once the post is being published.
 */
const spoilt = { ...photo(1), buffer: Buffer.from("not a picture") };
/**
 * Refused at the moment of choosing, because of its type.
 */
const film = { name: "a.gif", mimeType: "image/gif", buffer: Buffer.from("GIF89a") };

const field = (page: Page, name: string) => page.getByRole("textbox", { name, exact: true });
const alert = (page: Page, text: string) =>
  page.getByRole("alert").getByText(text, { exact: true }).filter({ visible: true });
const shown = (page: Page, text: string | RegExp) =>
  page.getByText(text, typeof text === "string" ? { exact: true } : {}).filter({ visible: true });

async function openAnna(app: TestApp): Promise<Page> {
  const anna = await app.openMember("anna");
  await anna.getByRole("heading", { name: "Чаты" }).waitFor();
  return anna;
}

async function addPhotos(page: Page, files: ReturnType<typeof photo>[]): Promise<void> {
  // The wait starts before the click, since a chooser that opened earlier would be missed.
  const chosen = page.waitForEvent("filechooser");
  await button(page, "Из галереи").click();
  await (await chosen).setFiles(files);
}

browserTest("ten photos on a bad connection end in the strip, the feed and on her page", async (app) => {
  app.expectErrors(/503/);
  const anna = await openAnna(app);
  await followLink(anna, "/blog");
  await button(anna, "Показывать ленту в «Чатах»").click();
  await anna.goBack();
  // A locator holds no elements, so the same one serves again at the end, after several screens
  // have come and gone.
  const tiles = anna.getByRole("link", { name: /Открыть пост$/ });
  await tiles.nth(3).waitFor();
  await anna.getByRole("link", { name: /^Вся лента/ }).click();
  await button(anna, "Написать пост").click();

  await field(anna, "Заголовок").fill("Наш сад");
  await field(anna, "Текст поста").fill("Мы посадили яблони.");
  // The film is refused and the eight photos stay, which leaves room for two more.
  await addPhotos(anna, [film, ...[1, 2, 3, 4, 5, 6, 7, 8].map(photo)]);
  await alert(anna, "Фотография не подошла: нужен JPEG, PNG или WebP.").waitFor();
  // 8 + 3 makes 11, one too many. The spoilt file and photo 9 fill the places, and photo 10 is
  // left out.
  await addPhotos(anna, [spoilt, photo(9), photo(10)]);
  await alert(anna, "Больше 10 фотографий в пост не поместится.").waitFor();
  await shown(anna, "Фотографии · 10 из 10").waitFor();

  // Three presses follow: the first meets no server, the second a 503, and the third goes through
  // because the rule below holds for one request only.
  const { mend } = await app.cutServer(anna);
  await button(anna, "Опубликовать").click();
  await alert(anna, "Нет соединения с сервером.").waitFor();
  await mend();
  await app.demo("/demo/rules", { method: "POST", path: "/blog/posts", status: 503, times: 1 });
  await button(anna, "Опубликовать").click();
  await alert(anna, "Сервер временно недоступен. Попробуйте позже.").waitFor();
  // A refused attempt must leave what was typed, or the third press would publish something else.
  assert.equal(await field(anna, "Заголовок").inputValue(), "Наш сад");
  await button(anna, "Опубликовать").click();
  await alert(
    anna,
    "Пост опубликован, но 1 фотография не загрузилась: Не удалось обработать фотографию.",
  ).waitFor();
  // Ten were chosen and the spoilt one failed, so the post has nine.
  await shown(anna, "1 из 9").waitFor();

  // Two steps back lead to the feed and then to the chats. That works only if the composer has
  // left the history once its post is published.
  await anna.goBack();
  await shown(anna, "Наш сад").waitFor();
  await anna.goBack();
  // A label reads title, author, "Открыть пост", divided by full stops, so the part before the
  // first stop is the title. The new post is expected third, not first.
  const names = await tiles.evaluateAll((links) => links.map((link) => link.getAttribute("aria-label")));
  assert.deepEqual(
    names.map((name) => name?.split(".")[0]),
    ["Праздник урожая в Казани", "О чём пишем в блоге", "Наш сад", "Хлеб на закваске"],
  );
  await followLink(anna, "/blog/authors/anna");
  await shown(anna, "Наш сад").waitFor();
});

browserTest("a post whose answer is lost is published once", async (app) => {
  const anna = await openAnna(app);
  await followLink(anna, "/blog/new");
  await field(anna, "Текст поста").fill("Доброе утро!");
  await app.request("GET", "/blog/authors/anna");
  await app.loseAnswers(anna, "POST", "/blog/posts");
  await button(anna, "Опубликовать").click();
  // The form goes away only when the composer takes the post for published, although the answer to
  // its request was lost.
  await field(anna, "Текст поста").waitFor({ state: "detached" });
  await followLink(anna, "/blog/authors/anna");
  await shown(anna, "Доброе утро!").waitFor();
  // A repeated request that created another post would make this 2.
  assert.equal(await shown(anna, "Доброе утро!").count(), 1);
});

browserTest("the form says what is wrong where it is wrong", async (app) => {
  const anna = await app.openMember("anna", { path: "/blog/new" });
  await button(anna, "Опубликовать").click();
  await alert(anna, "Напишите что-нибудь или добавьте фотографию.").waitFor();
  // One character more than the 120 allowed.
  await field(anna, "Заголовок").fill("я".repeat(121));
  await shown(anna, "Заголовок длиннее 120 знаков — сократите его.").waitFor();
  // The title alone makes the form no longer empty, so the earlier complaint has to go without
  // another press.
  assert.equal(await alert(anna, "Напишите что-нибудь или добавьте фотографию.").count(), 0);
  // 19,500 typed and 500 left make a limit of 20,000.
  await field(anna, "Текст поста").fill("я".repeat(19_500));
  await shown(anna, "Осталось 500 знаков.").waitFor();
  await button(anna, "Опубликовать").click();
  await alert(anna, "Заголовок слишком длинный.").waitFor();
});

browserTest("a post is published beneath another screen, and the composer waits to leave", async (app) => {
  const anna = await openAnna(app);
  await followLink(anna, "/blog/new");
  await addPhotos(anna, [spoilt, photo(2)]);
  await button(anna, "Убрать фотографию 2").waitFor();
  // The delay keeps the post on its way while Anna moves on to the search.
  await app.demo("/demo/rules", { method: "POST", path: "/blog/posts", delayMs: 3000, times: 1 });
  await button(anna, "Опубликовать").click();
  await followLink(anna, "/search");
  const search = anna.getByRole("searchbox").or(anna.getByRole("textbox")).filter({ visible: true }).first();
  await search.waitFor();
  // Listening begins only here, so the three seconds have to outlast the opening of the search
  // screen.
  const answer = await anna.waitForResponse((response) => response.url().endsWith("/blog/posts"));
  await answer.finished();
  // Gives a late jump to the published post time to happen; checked at once, the address would
  // prove nothing.
  await anna.waitForTimeout(1000);
  assert.match(anna.url(), /\/search$/);
  await anna.goBack();
  await alert(
    anna,
    "Пост опубликован, но 1 фотография не загрузилась: Не удалось обработать фотографию.",
  ).waitFor();
});
