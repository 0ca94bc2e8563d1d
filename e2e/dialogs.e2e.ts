import assert from "node:assert/strict";

import type { Page, Route } from "playwright-core";

import { browserTest } from "./browser-test";
import { answer, areAtRest, call, hangUp, openPhone, talk } from "./call-page";
import { button } from "./chat-page";

/** The member goes on before the answer comes. */
async function startGroup(page: Page, title: string): Promise<void> {
  await button(page, "Новая беседа").click();
  await page.getByRole("textbox", { name: "Название беседы" }).fill(title);
  await button(page, "Завести группу").click();
  await page.goBack();
}

browserTest("what failed meanwhile is told after a call, one thing after the other", async (app) => {
  app.expectErrors(/409/);
  const anna = await openPhone(app, "anna");
  const maria = await openPhone(app, "maria", { path: "/chat/anna-maria" });
  const waiting: Route[] = [];
  await anna.route("**/chat/conversations", (route) =>
    route.request().method() === "POST" ? void waiting.push(route) : route.continue(),
  );
  const groups = ["Хлеб", "Соль"];
  for (const title of groups) await startGroup(anna, title);

  await call(maria);
  await button(anna, "Ответить на звонок").waitFor();
  for (const route of waiting) {
    const { title } = route.request().postDataJSON();
    await route.fulfill({ status: 409, json: { message: `«${title}» уже есть` } });
  }
  await anna.waitForTimeout(300);
  assert.equal(await anna.getByRole("dialog").count(), 0);

  await answer(anna);
  await talk(anna, maria);
  await hangUp(anna);
  await areAtRest(anna, maria);
  // Answers that come together may change places on their way into the page.
  const first = await anna.getByText(/» уже есть$/).innerText();
  // As many members press; the next one would be gone unread.
  await button(anna, "OK").dblclick();
  const next = groups.find((title) => !first.includes(title));
  await anna.getByText(`«${next}» уже есть`).waitFor();
  await button(anna, "OK").click();
  await anna.getByRole("dialog").waitFor({ state: "detached" });
});
