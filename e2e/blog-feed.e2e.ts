/*
 * Reads the blog feed as a member does, scrolling with the wheel, opening posts, reposting and
 * deleting, and checks what the feed shows afterwards. Titles and texts come from the posts that
 * the demo portal starts with. Because screens beneath the current one can stay in the page, the
 * locators keep to what is visible. A check that something is absent comes after a wait for
 * something that has to be there, since absence alone is also true of a page that hasn't loaded.
 */
import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { button } from "./chat-page";

/**
 * The name has to match in full, and of several visible links to the same post the last one is
 * taken.
 */
const postLink = (page: Page, title: string) =>
  page
    .getByRole("link", { name: `Открыть пост: ${title}`, exact: true })
    .filter({ visible: true })
    .last();

const heading = (page: Page, name: string | RegExp) =>
  page.getByRole("heading", { name }).filter({ visible: true });

/**
 * Turns the wheel until the text is visible, which also makes the feed fetch further pages. It
 * gives up after 200 turns, about 20 seconds of pauses, and the last wait then fails if the text
 * still isn't there.
 */
async function scrollTo(page: Page, text: string): Promise<void> {
  const wanted = page.getByText(text, { exact: true }).filter({ visible: true });
  // The wheel scrolls whatever lies under the pointer, so the pointer has to be over the feed
  // first.
  await page.mouse.move(200, 600);
  for (let turn = 0; turn < 200 && (await wanted.count()) === 0; turn++) {
    await page.mouse.wheel(0, 1500);
    await page.waitForTimeout(100);
  }
  await wanted.first().waitFor();
}

browserTest("the feed goes on to its last post, and a page that failed waits for the member", async (app) => {
  app.expectErrors(/503/);
  // The first page still loads, as the next wait shows; a later one fails once, so the press on
  // "Повторить" gets its answer.
  await app.demo("/demo/rules", { path: "/blog/feed?scope=all&cursor=", status: 503, times: 1 });
  const anna = await app.openMember("anna", { path: "/blog" });
  await postLink(anna, "Праздник урожая в Казани").waitFor();
  await scrollTo(anna, "Сервер временно недоступен. Попробуйте позже.");
  await button(anna, "Повторить").click();
  await scrollTo(anna, "Это все посты.");
});

browserTest("a post of nothing but words leads to its own page and its author too", async (app) => {
  const anna = await app.openMember("anna", { path: "/blog" });
  const question = "Подскажите, где в Петербурге купить хорошую гречку?";
  await scrollTo(anna, question);
  await postLink(anna, question).click();
  await anna.getByRole("link", { name: /^Галина Макарова\. Открыть блог автора$/ }).waitFor();
});

browserTest("the feed offers itself to the chats tab until it stands there", async (app) => {
  const anna = await app.openMember("anna", { path: "/blog" });
  await postLink(anna, "Праздник урожая в Казани").waitFor();
  // Its second half must not open the post that moves up.
  await button(anna, "Показывать ленту в «Чатах»").dblclick();
  await button(anna, "Показывать ленту в «Чатах»").waitFor({ state: "detached" });
  // Leaves time for a wrongly opened post to appear before the heading is looked for.
  await anna.waitForTimeout(300);
  await heading(anna, "Блог-лента").waitFor();
  const again = await app.reopen(anna, "/blog");
  await button(again, "Написать пост").waitFor();
  await postLink(again, "Праздник урожая в Казани").waitFor();
  // This wait ends at once if the button isn't there, so it means something only after the two
  // waits above have shown the page loaded.
  await button(again, "Показывать ленту в «Чатах»").waitFor({ state: "detached" });
});

browserTest("a card stays under the finger that reposts it, while the repost goes on top", async (app) => {
  const maria = await app.openMember("maria", { path: "/blog" });
  await scrollTo(maria, "Хлеб на закваске");
  const repost = button(maria, "Репост · 1").filter({ visible: true }).first();
  await repost.scrollIntoViewIfNeeded();
  // Scrolling has to settle first, or the measured position would include its movement.
  await maria.waitForTimeout(500);
  const before = await repost.boundingBox();
  await repost.click();
  // The press renames the button, so the locator used for the click no longer finds it.
  const reposted = button(maria, "Репост готов");
  await reposted.waitFor();
  await maria.waitForTimeout(500);
  const after = await reposted.boundingBox();
  // A missing box fails the test as well. A shift of up to 20 pixels is allowed: from 400 to 415
  // passes, from 400 to 430 throws.
  if (!before || !after || Math.abs(after.y - before.y) > 20) {
    throw new Error(`The card went from ${before?.y} to ${after?.y}`);
  }
  await maria.mouse.move(200, 600);
  // The repost was put above the card, out of view, so the feed is wound back to its top.
  await maria.mouse.wheel(0, -10_000);
  await maria.getByText(/^Репост · Мария/).waitFor();
});

browserTest("what a member deletes on her own page has left the feed beneath it", async (app) => {
  const anna = await app.openMember("anna", { path: "/blog" });
  await scrollTo(anna, "Хлеб на закваске");
  await postLink(anna, "Хлеб на закваске").click();
  await anna.getByRole("link", { name: /^Анна .*\. Открыть блог автора$/ }).click();
  await heading(anna, /^Анна/).last().waitFor();
  // Two posts are needed here: one to delete and one, "Для своих", to show that the list is still
  // there afterwards.
  await anna.getByText("2 поста", { exact: true }).waitFor();
  await postLink(anna, "Хлеб на закваске").waitFor();

  // The newest stands first.
  await button(anna, "Удалить").filter({ visible: true }).first().click();
  await anna.getByText("Удалить пост?").waitFor();
  // The post's own button and the one in the question share a name; the question's comes last.
  await button(anna, "Удалить").filter({ visible: true }).last().click();
  await postLink(anna, "Хлеб на закваске").waitFor({ state: "detached" });
  await postLink(anna, "Для своих").waitFor();

  // The way back passes the page of the deleted post, which has to say so, and ends at the feed it
  // was opened from.
  await anna.goBack();
  await anna.getByText("Пост не найден — возможно, автор его удалил.").waitFor();
  await anna.goBack();
  await heading(anna, "Блог-лента").waitFor();
  // Another post proves that the feed is drawn before the deleted one is found missing.
  await postLink(anna, "Как мы ездили в старый сад").waitFor();
  await postLink(anna, "Хлеб на закваске").waitFor({ state: "detached" });
});

browserTest("an author without posts has a page too", async (app) => {
  const page = await app.openMember("anna", { path: "/blog/authors/oleg" });
  await page.getByText("У этого участника пока нет постов.").waitFor();
  await page.getByText("Постов пока нет").waitFor();
});
