import assert from "node:assert/strict";

import { browserTest } from "./browser-test";
import { openRegistered, pushToAnna } from "./registered-device";

browserTest("a tap on a push opens the screen it is about", async (app) => {
  const page = await openRegistered(app);
  await page.getByRole("tab", { name: "Чаты", selected: true }).waitFor();
  await pushToAnna(app, "Новые люди рядом", "/people");
  await page.getByRole("button", { name: "Новые люди рядом" }).click();
  await page.getByRole("tab", { name: "Люди", selected: true }).waitFor();
});

browserTest("a tap that leads to the screen in front puts no copy of it on top", async (app) => {
  const page = await openRegistered(app, "/notifications");
  const heading = page.getByRole("heading", { name: "Уведомления", includeHidden: true });
  await heading.waitFor();
  await pushToAnna(app, "Новый ответ", "/notifications");
  const loadedAgain = page.waitForRequest(/notifications.inbox/);
  await page.getByRole("button", { name: "Новый ответ" }).click();
  await loadedAgain;
  assert.equal(await heading.count(), 1);
});

browserTest(
  "a phone whose sign-in the server has ended shows no more of the member's messages",
  async (app) => {
    app.expectErrors(/401|chat.stream/);
    const page = await openRegistered(app);
    await pushToAnna(app, "Пока вы здесь", "/chat/anna-maria");
    await page.getByRole("button", { name: "Пока вы здесь" }).waitFor();
    await app.demo("/demo/tokens", { userId: "anna", action: "revoke" });
    await app.demo("/demo/stream", { userId: "anna", action: "break" });
    await page.getByRole("button", { name: "Войти через Google" }).waitFor();
    await page.getByText("Пока вы здесь").waitFor({ state: "detached" });

    await pushToAnna(app, "Только для Анны", "/chat/anna-maria");
    await page.waitForTimeout(500);
    assert.equal(await page.getByText("Только для Анны").count(), 0);
  },
);
