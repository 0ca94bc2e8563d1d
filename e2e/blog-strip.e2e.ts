/*
 * Switches the blog strip on above the chats and checks when it appears, what it shows and when it
 * goes. Every test starts with the strip off and turns it on through the settings, which is what
 * switchOn does before returning to the chats. Requests are recorded in one test to watch the
 * strip's code being loaded, and demo rules slow or refuse its data in the other.
 */
import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { button } from "./chat-page";
import { followLink } from "./follow-link";

const heading = (page: Page) => page.getByRole("heading", { name: "Блог-лента", exact: true });
const tiles = (page: Page) => page.getByRole("link", { name: /Открыть пост$/ });
const restLink = (page: Page) => page.getByRole("link", { name: /^Вся лента/ });

/**
 * Expects the chats to be open and comes back to them, so the tests can look for the strip right
 * away.
 */
async function switchOn(page: Page): Promise<void> {
  await page.getByRole("heading", { name: "Чаты" }).waitFor();
  await followLink(page, "/settings");
  await page.getByRole("switch", { name: "Блог-лента на главной" }).click();
  await page.goBack();
}

browserTest("the strip comes with its switch, and its code no sooner", async (app) => {
  const anna = await app.openMember("anna");
  const code: string[] = [];
  // Attached before the reload, so that everything the page fetches while loading is recorded too.
  anna.on("request", (request) => void code.push(request.url()));
  await anna.reload();
  await anna.getByRole("heading", { name: "Чаты" }).waitFor();
  assert.equal(await heading(anna).count(), 0);
  await switchOn(anna);
  await anna.getByRole("link", { name: "Праздник урожая в Казани. Мария Орлова. Открыть пост" }).waitFor();
  assert.equal(code.filter((url) => url.includes("blog-home-strip")).length, 1);

  // Each press is held for 60 ms, and the second lands where the strip was.
  await button(anna, "Скрыть").dblclick({ delay: 60 });
  await heading(anna).waitFor({ state: "detached" });
  // What moved under the second press stays closed.
  assert.equal(new URL(anna.url()).pathname, "/");
});

browserTest("the strip follows what its member writes, and goes while the portal is silent", async (app) => {
  app.expectErrors(/503/);
  const anna = await app.openMember("anna");
  await switchOn(anna);
  await tiles(anna).nth(3).waitFor();
  // Takes the first run of digits in the link's text, so a text with 12 in it gives 12. Without
  // digits the result is NaN, and the comparison below fails.
  const rest = async () => Number(/\d+/.exec((await restLink(anna).textContent()) ?? "")?.[0]);
  const before = await rest();
  // Only what the app knows itself can change the strip.
  await app.demo("/demo/rules", { method: "GET", path: "/blog/home", delayMs: 5000, times: 1 });
  await button(anna, "Написать").click();
  await anna.getByRole("textbox", { name: "Текст поста" }).fill("Доброе утро!");
  await button(anna, "Опубликовать").click();
  await anna.getByRole("link", { name: "Доброе утро!. Анна Мадхави. Открыть пост" }).waitFor();
  // The strip keeps four tiles: the new post pushes one out, and the rest grows from, say, 12 to
  // 13.
  assert.deepEqual([await tiles(anna).count(), await rest()], [4, before + 1]);

  // Leaving and returning makes the strip ask again. The first return meets the 503 and the strip
  // goes; the rule is then spent, so the second brings it back.
  await app.demo("/demo/rules", { method: "GET", path: "/blog/home", status: 503, times: 1 });
  await followLink(anna, "/notifications");
  await anna.goBack();
  await heading(anna).waitFor({ state: "detached" });
  await followLink(anna, "/notifications");
  await anna.goBack();
  await tiles(anna).nth(3).waitFor();
});
