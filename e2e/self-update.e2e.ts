import assert from "node:assert/strict";
import { readFile } from "node:fs/promises";

import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { button } from "./chat-page";
import { openRegistered, pushToAnna } from "./registered-device";
import type { TestApp } from "./test-app";

import { DOUBLE_PRESS_MS } from "@/shell/double-press";

const offer = (page: Page) => page.getByText("Доступно обновление 1.1.0");
const progress = (page: Page) => page.getByRole("progressbar", { name: "Скачивание обновления" });

async function openWithRelease(app: TestApp, release: string): Promise<Page> {
  await app.demo("/demo/state", { release });
  return app.openMember("anna", { path: "/services" });
}

browserTest(
  "a member downloads the new version, cancels, tries again and comes to the installer",
  async (app) => {
    const anna = await openWithRelease(app, "slow");
    await offer(anna).waitFor();
    await anna.getByText("3,0 МБ · собрано 2 марта 2026 г.").waitFor();
    // The second press hits what stands there next.
    await button(anna, "Скачать").dblclick({ delay: 60 });
    await anna.getByText(/^Скачано [1-9]/).waitFor();
    assert.ok(Number(await progress(anna).getAttribute("aria-valuenow")) > 0);
    await button(anna, "Отмена").click();
    await anna.getByText("Скачивание отменено.").waitFor();

    await app.demo("/demo/state", { release: "newer" });
    await button(anna, "Проверить обновление").click();
    await anna.getByText("Скачивание отменено.").waitFor({ state: "detached" });
    await button(anna, "Скачать").click();
    await anna.getByText("Файл проверен, готов к установке.").waitFor();
    const handedOver = anna.waitForEvent("download");
    await button(anna, "Установить").click();
    const file = await handedOver;
    assert.equal((await readFile(await file.path())).length, 3 * 1024 * 1024);
    assert.equal((await app.request("GET", "/releases")).userId, null);
  },
);

browserTest("a file that isn't the published one is refused", async (app) => {
  const anna = await openWithRelease(app, "changed");
  await button(anna, "Скачать").click();
  await anna.getByText("Файл повреждён при скачивании, попробуйте ещё раз").waitFor();
  assert.equal(await button(anna, "Установить").count(), 0);
  for (const release of ["cut", "oversized"]) {
    await app.demo("/demo/state", { release });
    await button(anna, "Проверить обновление").click();
    await button(anna, "Скачать").click();
    await anna.getByText("Файл повреждён при скачивании, попробуйте ещё раз").waitFor();
  }
});

browserTest("an offer put off stays away until it is asked for", async (app) => {
  const anna = await openWithRelease(app, "newer");
  await button(anna, "Не сейчас").dblclick({ delay: 60 });
  await anna.waitForTimeout(DOUBLE_PRESS_MS);
  await anna.getByText("Обновление 1.1.0 отложено. Можно проверить ещё раз.").waitFor();
  const reopened = await app.reopen(anna, "/services");
  const check = button(reopened, "Проверить обновление");
  await Promise.all([reopened.waitForResponse(/latest.json/), check.waitFor()]);
  assert.equal(await offer(reopened).count(), 0);
  await check.click();
  await offer(reopened).waitFor();

  app.expectErrors(/404|503/);
  await app.demo("/demo/state", { release: "none" });
  await check.click();
  await reopened.getByText("Для этой сборки на сервере пока нет опубликованной версии.").waitFor();
  await app.demo("/demo/state", { release: "same" });
  const path = "/notifications/app-release/ru-site/latest.json";
  await app.demo("/demo/rules", { method: "GET", path, delayMs: 1000, times: 1 });
  // While the app looks, the rows below move up to where the button was.
  await button(reopened, "Повторить").dblclick({ delay: 60 });
  await reopened.getByText("Установлена последняя версия.").waitFor();
  assert.equal(new URL(reopened.url()).pathname, "/services");
});

browserTest(
  "the news of a new version leads to its offer, long after the app has looked by itself",
  async (app) => {
    const anna = await openRegistered(app, "/services");
    const check = button(anna, "Проверить обновление");
    await check.waitFor();
    await anna.getByRole("tab", { name: "Чаты" }).click();
    await app.demo("/demo/state", { release: "newer" });
    await pushToAnna(app, "Вышла новая версия", "/app");
    await anna.getByRole("button", { name: "Вышла новая версия" }).click();
    await offer(anna).waitFor();
    // It stands at the end of a long tab.
    const download = await button(anna, "Скачать").elementHandle();
    await anna.waitForFunction(
      (one) => one !== null && one.getBoundingClientRect().bottom < window.innerHeight,
      download,
    );
  },
);
