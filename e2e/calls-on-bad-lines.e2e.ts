/*
 * Puts calls through while events, signals, answers or whole pages fail, and checks that both
 * sides still hear each other. Anna calls from the room and Ivan answers in nearly the same way
 * each time; what differs is the trouble and the moment it strikes. talk proves that the call
 * really works, since it waits for the running time and for sound on both sides. areAtRest then
 * proves that hanging up has released everything.
 */
import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { answer, areAtRest, call, hangUp, openPhone, shows, talk } from "./call-page";

/** Where the portal is told of the call. A bar shows that already before the call's screen opens. */
async function pathOfCall(page: Page): Promise<string> {
  // Waits for an address that ends in a 36-character id and moves that id into the portal's path:
  // /call/<id> becomes /chat/calls/<id>.
  await page.waitForURL(/\/call\/[\da-f-]{36}$/);
  return `/chat/calls/${new URL(page.url()).pathname.split("/").at(-1)}`;
}

browserTest("a call comes about though no event of it arrives", async (app) => {
  const anna = await openPhone(app, "anna", { path: "/chat/anna-ivan" });
  const ivan = await openPhone(app, "ivan");
  app.expectErrors(/chat\/stream/);
  // Skipping far more events than one call causes keeps Ivan's stream from announcing it, so his
  // window has to learn of the call some other way.
  await app.demo("/demo/stream", { userId: "ivan", action: "skip", count: 1000 });
  await call(anna);
  await app.demo("/demo/stream", { userId: "anna", action: "silence" });
  await app.demo("/demo/stream", { userId: "ivan", action: "break" });
  await answer(ivan);
  await talk(anna, ivan);

  await app.demo("/demo/stream", { action: "resume" });
  await hangUp(anna);
  await areAtRest(anna, ivan);
});

browserTest("a call comes about though its signals are late or lost at first", async (app) => {
  const anna = await openPhone(app, "anna", { path: "/chat/anna-ivan" });
  const ivan = await openPhone(app, "ivan");
  app.expectErrors(/Failed to load resource/);
  await call(anna);
  // The rules need the call's id, so they can be set only once the call exists, and they have to
  // stand before Ivan answers.
  const callPath = await pathOfCall(anna);
  await app.demo("/demo/rules", { method: "POST", path: `${callPath}/signal`, delayMs: 500 });
  await app.demo("/demo/rules", { method: "POST", path: `${callPath}/signal`, drop: true, times: 3 });
  await answer(ivan);
  await talk(anna, ivan);
  await hangUp(ivan);
  await areAtRest(anna, ivan);
});

browserTest("an answer waits for the network", async (app) => {
  const anna = await openPhone(app, "anna", { path: "/chat/anna-ivan" });
  const ivan = await openPhone(app, "ivan");
  app.expectErrors(/Failed to load resource/);
  await call(anna);
  // Not by the portal: a browser repeats a request by itself whose connection breaks.
  const answerPath = /\/accept$/;
  await ivan.route(answerPath, (route) => route.abort("connectionrefused"));
  // Listening starts before the press, so that the refusal can't slip by unnoticed.
  const refused = ivan.waitForEvent("requestfailed", (request) => answerPath.test(request.url()));
  await answer(ivan);
  await refused;
  await shows(ivan, "Соединение…");
  // Nobody presses again: with the way open, the app has to send the answer by itself. The same
  // pattern object is passed so that the right handler is removed.
  await ivan.unroute(answerPath);
  await talk(anna, ivan);
  await hangUp(anna);
  await areAtRest(anna, ivan);
});

/** The caller first has to notice that the callee's page is another one. */
const RECONNECTION_MS = 30_000;

for (const who of ["caller", "callee"] as const) {
  browserTest(`a talk goes on after the ${who} has opened the page anew`, async (app) => {
    const anna = await openPhone(app, "anna", { path: "/chat/anna-ivan" });
    const ivan = await openPhone(app, "ivan");
    await call(anna);
    await answer(ivan);
    await talk(anna, ivan);

    const opened = who === "caller" ? anna : ivan;
    // openPhone's script runs again in the reloaded page, so its records start empty and areAtRest
    // judges what was opened since.
    await opened.reload();
    await talk(anna, ivan, RECONNECTION_MS);
    // The reloaded page has to show the call once, not a second copy of its controls.
    assert.equal(await opened.getByLabel("Завершить звонок").count(), 1);
    await hangUp(anna);
    await areAtRest(anna, ivan);
  });
}

browserTest("a window opened from the one in a call leaves the call to that one", async (app) => {
  const anna = await openPhone(app, "anna", { path: "/chat/anna-ivan" });
  const ivan = await openPhone(app, "ivan");
  await call(anna);
  await answer(ivan);
  await talk(anna, ivan);

  // The browser copies what the page has stored for itself.
  const [copy] = await Promise.all([ivan.waitForEvent("popup"), ivan.evaluate(() => void window.open("/"))]);
  await copy.getByRole("tab", { name: "Чаты" }).waitFor();
  // Gives the copy time to grab the call if it were going to; its address has to stay at the start
  // page.
  await copy.waitForTimeout(1500);
  assert.equal(new URL(copy.url()).pathname, "/");
  // Both original windows have to receive new sound, which shows that the copy didn't take the
  // call from Ivan's first one.
  await talk(anna, ivan);
  await hangUp(anna);
  await areAtRest(anna, ivan);
});
