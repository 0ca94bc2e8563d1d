import assert from "node:assert/strict";
import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { field, message } from "./chat-page";

import { FULL_CONVERSATION, FULL_MESSAGE, timeAt } from "@/chat/fake-records";
import { spoiltCopies } from "@/shell/api/fake-spoilt-answers";

type Row = { [field: string]: unknown };

/** A row for each way to spoil each field of this one, but for those by which the rows are told apart. */
function spoiltRows(row: object, own: (index: number) => Row): Row[] {
  return spoiltCopies(row)
    .filter(({ path }) => !(path in own(0)))
    .map(({ copy }, index) => Object.assign({}, copy, own(index)));
}

/** From now on the server answers this to the app's requests for the path. */
async function answer(page: Page, path: string, body: unknown): Promise<void> {
  await page.route(`**${path}`, (route) =>
    route.request().resourceType() === "document"
      ? route.fallback()
      : route.fulfill(typeof body === "string" ? { body, contentType: "text/html" } : { json: body }),
  );
}

/** Goes from one end of the list to the other until each of the rows was drawn. */
async function expectEach(page: Page, name: string, rows: Row[], from: "top" | "bottom"): Promise<void> {
  const missing = new Set(rows.map((_, index) => `${name} № ${index}`));
  const drawn = page.getByText(new RegExp(`^${name} № \\d+\\s*$`));
  for (const startedAt = Date.now(); missing.size > 0; await page.waitForTimeout(30)) {
    const texts = await drawn.evaluateAll((elements, from) => {
      const ordered = elements
        .map((element) => ({ element, top: element.getBoundingClientRect().top }))
        .sort((one, other) => one.top - other.top);
      ordered.at(from === "top" ? -1 : 0)?.element.scrollIntoView();
      return elements.map(({ textContent }) => textContent.trimEnd());
    }, from);
    for (const text of texts) missing.delete(text);
    if (Date.now() - startedAt > 15_000) assert.fail(`Never drawn: ${[...missing].join(", ")}`);
  }
}

browserTest("a row is drawn whatever is spoilt in it", async (app) => {
  const page = await app.openMember("anna", { path: "/people" });
  const service = { url: "/music", status: "active", description: "Киртаны", category: "culture" };
  const services = spoiltRows(service, (id) => ({ id, slug: `s${id}`, name: `Сервис № ${id}` }));
  await answer(page, "/services", services);
  await page.getByRole("tab", { name: "Сервисы" }).click();
  await expectEach(page, "Сервис", services, "top");

  const conversations = spoiltRows(FULL_CONVERSATION, (index) => ({
    id: `c${index}`,
    title: `Беседа № ${index}`,
  }));
  await answer(page, "/chat/conversations", { conversations, requestsCount: "две" });
  await page.getByRole("tab", { name: "Чаты" }).click();
  await expectEach(page, "Беседа", conversations, "top");

  const messages = spoiltRows(FULL_MESSAGE, (index) => ({
    id: `m${index}`,
    body: `Сообщение № ${index}`,
    createdAt: timeAt(index),
  }));
  // The portal itself knows no such room, and so takes no read mark for it.
  app.expectErrors(/404/);
  const room = { ...FULL_CONVERSATION, canWrite: null, members: 7, messages };
  await answer(page, "/chat/conversations/c*", room);
  await page.getByText("Беседа № 299").click();
  await field(page).waitFor();
  await expectEach(page, "Сообщение", messages, "bottom");
});

browserTest("a page that comes in place of an answer changes nothing on the screen", async (app) => {
  const maintenance = "<html>Ведутся работы</html>";
  const page = await app.openMember("anna", { path: "/chat/anna-maria" });
  await app.as("maria", "POST", "/chat/conversations/anna-maria/messages", { body: "Вы дома?" });
  await message(page, "Вы дома?").waitFor();
  await answer(page, "/chat/conversations/anna-maria", maintenance);
  app.expectErrors(/chat\/stream/);
  await app.demo("/demo/stream", { userId: "anna", action: "break" });
  await page.waitForResponse(/anna-maria$/);
  await page.waitForTimeout(300);
  await message(page, "Вы дома?").waitFor();
  await field(page).waitFor();

  // A member whose record doesn't come isn't taken for a new one.
  await answer(page, "/users/me", maintenance);
  await page.goto(`${app.origin}/`);
  await page.getByRole("button", { name: /^Мария Орлова/ }).waitFor();
});
