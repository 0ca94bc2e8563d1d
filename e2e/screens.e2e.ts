import assert from "node:assert/strict";

import { browserTest } from "./browser-test";
import { followLink } from "./follow-link";

for (const { who, start } of [
  { who: "guest", start: "Войти через Google" },
  { who: "oleg", start: "Ответить позже" },
  { who: "anna", start: "Новая беседа" },
]) {
  browserTest(`a link to a screen that the app lacks takes ${who} to the start`, async (app) => {
    const options = { path: "/_sitemap" };
    const page = who === "guest" ? await app.openGuest(options) : await app.openMember(who, options);
    const screen = page.getByRole("button", { name: start, includeHidden: true });
    await screen.waitFor();
    await followLink(page, "/another/one");
    await page.waitForURL((url) => url.pathname !== "/another/one");
    await screen.waitFor();
    assert.equal(await screen.count(), 1);
  });
}

browserTest("a tab pressed while the code that screens share is on the way opens", async (app) => {
  const page = await app.openMember("anna");
  await page.route("**/_expo/static/js/web/__common-*.js", async (route) => {
    await page.waitForTimeout(2000);
    await route.continue();
  });
  const shared = page.waitForRequest(/__common-/);
  await page.reload({ waitUntil: "domcontentloaded" });
  await shared;
  await page.waitForTimeout(1000);
  await page.getByRole("tab", { name: "Звонки" }).click();
  await page.getByRole("heading", { name: "Звонки" }).waitFor();
});

browserTest("a screen whose code is held up by the connection opens as soon as that is back", async (app) => {
  app.expectErrors(/ERR_FAILED/);
  const page = await app.openGuest();
  await page.getByRole("button", { name: "Войти через Google" }).waitFor();
  const code = "**/_expo/static/js/web/notifications-*.js";
  await page.route(code, (route) => route.abort());
  await page.getByRole("button", { name: "Войти через Google" }).click();
  await page.getByRole("button", { name: "Анна Мадхави" }).click();
  await page.getByRole("button", { name: /^Уведомления/ }).click();
  await page.waitForRequest(/notifications-/);
  await page.unroute(code);
  await page.getByRole("heading", { name: "Уведомления" }).waitFor();
});

browserTest("who comes back to the app finds today's lists", async (app) => {
  const page = await app.openMember("anna", { path: "/people" });
  await page.getByRole("heading", { name: "Люди" }).waitFor();
  for (const [screen, list] of [
    ["/", "/notifications/unread-count"],
    ["/calls", "/chat/calls/history"],
    ["/communities", "/communities/me"],
    ["/services", "/services"],
    ["/notifications", "/notifications/inbox"],
    ["/chat/requests", "/chat/requests"],
    ["/support", "/support/my/tickets"],
    ["/communities/lotus", "/chat/discover"],
    ["/union/likes", "/union/connection-requests"],
  ] as const) {
    const answer = () =>
      page.waitForResponse((response) => {
        const isRequest = response.request().resourceType() !== "document";
        return isRequest && new URL(response.url()).pathname === list;
      });
    await Promise.all([answer(), followLink(page, screen)]);
    await Promise.all([answer(), app.leaveAndReturn(page)]);
  }
});

browserTest("signing out doesn't stand where a service is about to come", async (app) => {
  const page = await app.openMember("anna");
  await app.demo("/demo/rules", { path: "/services", delayMs: 2000 });
  await page.getByRole("tab", { name: "Сервисы" }).click();
  await page.getByRole("progressbar", { name: "Загружаем сервисы" }).waitFor();
  const place = await page.getByRole("button", { name: "Выйти" }).boundingBox();
  assert(place && place.y > (await page.evaluate(() => innerHeight)));
});
