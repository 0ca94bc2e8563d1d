/*
 * Opens single posts from the feed to copy, repost and delete them, and checks that the feed
 * beneath agrees on return. Refusals and failures come from demo rules set before the press
 * concerned, while one deletion is held back in the browser to make it end late. The first press
 * on a freshly opened post goes through pressSettled, because the app ignores presses that come
 * too soon after a screen opens. Counts are taken without waiting, so each follows a wait that
 * shows the screen is ready.
 */
import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { button } from "./chat-page";

import { DOUBLE_PRESS_MS } from "@/shell/double-press";

const shown = (page: Page, text: string | RegExp) =>
  page.getByText(text, { exact: true }).filter({ visible: true });
const openLink = (page: Page, title: string) =>
  page.getByRole("link", { name: `Открыть пост: ${title}`, exact: true }).filter({ visible: true });
const question = (page: Page) => page.getByRole("dialog", { name: "Удалить пост?" });

/** Right after a screen has opened a press counts as the second half of the one that led there. */
async function pressSettled(page: Page, name: string): Promise<void> {
  // The pause has to start when the button is there, not when the link was pressed, or a slow
  // screen would use it up.
  await button(page, name).waitFor();
  await page.waitForTimeout(DOUBLE_PRESS_MS);
  await button(page, name).click();
}

browserTest("a post is read, copied and reposted once, and the feed beneath follows", async (app) => {
  const maria = await app.openMember("maria", { path: "/blog" });
  await openLink(maria, "Хлеб на закваске").last().click();
  await maria.getByRole("heading", { name: "Хлеб на закваске" }).waitFor();
  await maria.getByRole("img", { name: "Хлеб на закваске. Фотография", exact: true }).last().waitFor();
  await maria.getByRole("link", { name: "Анна Мадхави. Открыть блог автора" }).waitFor();
  // Maria may not delete Anna's post. The waits above make sure that the page is complete before
  // this count.
  assert.equal(await button(maria, "Удалить").count(), 0);

  app.expectErrors(/400/);
  // Refuses one repost with a daily limit, so the next press succeeds and has to clear the
  // message.
  await app.demo("/demo/rules", {
    method: "POST",
    path: "/blog/posts/bread/repost",
    status: 400,
    message: "daily_limit_reached",
    times: 1,
  });
  await pressSettled(maria, "Репост · 1");
  const refusal = shown(maria, "На сегодня постов достаточно — продолжите завтра.");
  await refusal.waitFor();
  // No pause is needed here, as the screen has been open for a while.
  await button(maria, "Репост · 1").click();
  await maria.getByRole("button", { name: "Репост готов", disabled: true }).waitFor();
  assert.equal(await refusal.count(), 0);
  // Without the permission the page could not read the clipboard back for the comparison below.
  await maria.context().grantPermissions(["clipboard-read", "clipboard-write"]);
  await button(maria, "Копировать").click();
  await button(maria, "Скопировано").waitFor();
  // The confirmation gives way to the count, now one higher than before.
  await button(maria, "Репост · 2").waitFor();
  assert.equal(
    await maria.evaluate(() => navigator.clipboard.readText()),
    "Анна Мадхави\nХлеб на закваске\n" +
      "Наконец получился таким, как у бабушки. Рецепт: мука, вода, соль и терпение.\n\n" +
      `${app.origin}/blog?post=bread`,
  );

  await maria.goBack();
  await shown(maria, /^Репост · Мария/).waitFor();
});

browserTest("a post that is gone goes from the feed as well", async (app) => {
  app.expectErrors(/404/);
  const maria = await app.openMember("maria", { path: "/blog" });
  await openLink(maria, "Хлеб на закваске").last().waitFor();
  // Anna deletes through the portal directly, so Maria's open feed still offers the post and can
  // lead her to a page that no longer exists.
  await app.as("anna", "DELETE", "/blog/posts/bread");
  await openLink(maria, "Хлеб на закваске").last().click();
  await shown(maria, "Пост не найден — возможно, автор его удалил.").waitFor();
  await maria.goBack();
  // Any remaining post will do; it only shows that the feed is back before the count below.
  await openLink(maria, "Наш сад")
    .or(maria.getByRole("link", { name: /^Открыть пост/ }))
    .first()
    .waitFor();
  assert.equal(await openLink(maria, "Хлеб на закваске").count(), 0);
});

browserTest("a failed deletion is told in its question, a done one leads back", async (app) => {
  app.expectErrors(/503/);
  // Two requests are refused, yet the second press is expected to succeed, so the first press has
  // to use up both.
  await app.demo("/demo/rules", { method: "DELETE", path: "/blog/posts/bread", status: 503, times: 2 });
  const anna = await app.openMember("anna", { path: "/blog" });
  await openLink(anna, "Хлеб на закваске").last().click();
  await pressSettled(anna, "Удалить");
  // Looked for inside the question, since the post beneath has a button of the same name.
  const confirm = question(anna).getByRole("button", { name: "Удалить", exact: true });
  await confirm.click();
  await question(anna).getByText("Сервер временно недоступен. Попробуйте позже.").waitFor();
  await confirm.click();
  await anna.waitForURL("**/blog");
  await openLink(anna, "Как мы ездили в старый сад").first().waitFor();
  assert.equal(await openLink(anna, "Хлеб на закваске").count(), 0);
});

browserTest("a deletion that ends late leaves the screen alone that lies over the post", async (app) => {
  // Only the app itself may speak in a notice.
  const anna = await app.openMember("anna", { path: "/blog/post/bread?notice=Введите пароль" });
  await pressSettled(anna, "Удалить");
  assert.equal(await anna.getByText("Введите пароль").count(), 0);
  // The promise runs its function at once, so by the next statement this variable holds the
  // resolver and calling it releases the request.
  let answer = () => undefined as void;
  const answered = new Promise<void>((resolve) => (answer = resolve));
  // Holds the deletion in the browser until answer() is called, which leaves time to close the
  // question and open another screen.
  await anna.route("**/blog/posts/bread", async (route) => {
    await answered;
    await route.continue();
  });
  await question(anna).getByRole("button", { name: "Удалить", exact: true }).click();
  await anna.keyboard.press("Escape");
  await question(anna).waitFor({ state: "hidden" });
  await anna.getByRole("link", { name: "Анна Мадхави. Открыть блог автора" }).click();
  await openLink(anna, "Хлеб на закваске").first().waitFor();

  // Only now does the deletion reach the portal. The author's page has to lose the post yet stay
  // open, instead of being led back as after a deletion watched to its end.
  answer();
  await openLink(anna, "Хлеб на закваске").first().waitFor({ state: "hidden" });
  await openLink(anna, "Для своих").waitFor();
  assert.equal(new URL(anna.url()).pathname, "/blog/authors/anna");

  await anna.goBack();
  await shown(anna, "Пост не найден — возможно, автор его удалил.").waitFor();
  await pressSettled(anna, "К ленте");
  await openLink(anna, "Как мы ездили в старый сад").first().waitFor();
});
