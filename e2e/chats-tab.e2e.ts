import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";

const row = (page: Page, name: string | RegExp) => page.getByRole("button", { name }).first();

browserTest("a message moves its conversation up, and reading it clears the badge", async (app) => {
  const page = await app.openMember("anna");
  await row(page, /^Мария Орлова, (?!.*непрочитанных)/).waitFor();
  await app.as("maria", "POST", "/chat/conversations/anna-maria/messages", { body: "Вы сегодня дома?" });
  await row(page, /^Мария Орлова, .*непрочитанных 1/).waitFor();
  const top = async (name: RegExp) => (await row(page, name).boundingBox())?.y ?? 0;
  assert((await top(/^Мария Орлова/)) < (await top(/^Иван Петров/)));

  // A double tap, as many members do, opens the room once.
  await row(page, /^Мария Орлова/).dblclick();
  await page.getByText("Вы сегодня дома?").last().waitFor();
  await page.goBack();
  await row(page, /^Мария Орлова, (?!.*непрочитанных)/).waitFor();
});

browserTest("a failed load says so, keeps what is shown and goes with the next try", async (app) => {
  app.expectErrors(/Failed to load resource/);
  const failOnce = { path: "/chat/conversations", status: 503, times: 1 };
  // The start asks ahead, and the tab once more.
  await app.demo("/demo/rules", { ...failOnce, times: 2 });
  const page = await app.openMember("anna");
  await page.getByText("Сервер временно недоступен. Попробуйте позже.").waitFor();
  await page.getByRole("button", { name: "Повторить" }).click();
  await row(page, /^Иван Петров/).waitFor();

  await app.demo("/demo/rules", failOnce);
  await page.getByRole("tab", { name: "Люди" }).click();
  await page.getByRole("tab", { name: "Чаты" }).click();
  await page.getByRole("alert").waitFor();
  await row(page, /^Иван Петров/).waitFor();
  await page.getByRole("button", { name: "Повторить" }).click();
  await page.getByRole("alert").waitFor({ state: "detached" });

  // Without a connection the banner over the whole app says enough.
  const failed = page.waitForEvent("requestfailed", (request) =>
    request.url().endsWith("/chat/conversations"),
  );
  await app.setOffline(page, true);
  await page.getByRole("tab", { name: "Люди" }).click();
  await page.getByRole("tab", { name: "Чаты" }).click();
  await failed;
  await page.waitForTimeout(200);
  assert.equal(await page.getByRole("alert").count(), 1);
});
