import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { isRecord } from "@/demo-portal/server/exchange";

import { browserTest } from "./browser-test";
import { followLink } from "./follow-link";
import type { TestApp } from "./test-app";

const button = (page: Page, name: string | RegExp) => page.getByRole("button", { name, exact: true });
const verdict = (page: Page, name: RegExp) => page.getByRole("region", { name });
const heading = (page: Page, name: string) => page.getByRole("heading", { name });

async function openWithCamera(app: TestApp, path: string): Promise<Page> {
  const page = await app.openMember("anna", { path: "/settings" });
  await page.context().grantPermissions(["camera"], { origin: app.origin });
  await page.goto(app.origin + path);
  return page;
}

browserTest("a product that nobody knows is sent in with a photo of its label", async (app) => {
  app.expectErrors(/422/);
  const page = await openWithCamera(app, "/wellness");
  await button(page, /^Сканер состава/).click();
  await button(page, "Ввести код вручную").click();
  await page.getByRole("textbox", { name: /^Штрихкод товара/ }).fill("4600000000053");
  await button(page, "Проверить состав").click();
  await verdict(page, /^Товара пока нет в базе/).waitFor();
  await button(page, "Снять состав камерой").click();

  // The first photo doesn't show the ingredients.
  await page.waitForFunction(() => (document.querySelector("video")?.readyState ?? 0) >= 2);
  await button(page, "Снять состав").click();
  await page.getByText("Не вижу на снимке состава.").waitFor();
  await button(page, "Снять состав").click();
  await verdict(page, /^Продукт не найден в базе\. Не подходит\..* Смутило: Яйцо\.$/).waitFor();

  const send = button(page, "Отправить на проверку");
  assert.ok(await send.isDisabled());
  await page.getByRole("textbox", { name: "Название продукта с упаковки" }).fill("  Печенье «Утро» ");
  await send.click();
  await heading(page, "Отправлено на проверку").waitFor();
  const { body: sent } = await app.request("POST", "/wellness/products");
  const { body: read } = await app.request("POST", "/wellness/recognize");
  assert.ok(isRecord(sent) && isRecord(read));
  assert.equal(sent.name, "Печенье «Утро»");
  assert.equal(sent.barcode, "4600000000053");
  assert.equal(sent.labelImageDataUrl, read.imageDataUrl);

  // There is one scanner, and beneath it the section.
  await button(page, "Готово, вернуться к сканеру").click();
  await button(page, "Последние проверки").click();
  await button(page, /^Снимок состава\. Не подходит\. Проверено сегодня/)
    .first()
    .waitFor();
  await button(page, "Назад").click();
  await button(page, /^Назад/).click();
  await heading(page, "Здоровье").waitFor();
});

browserTest("no product's verdict stands under another one's code", async (app) => {
  const page = await app.openMember("anna", { path: "/wellness/result/4600000000015" });
  await verdict(page, /^Хлеб ржаной.* Подходит\./).waitFor();
  await app.demo("/demo/rules", { method: "POST", path: "/wellness/scan", delayMs: 1500 });
  await followLink(page, "/wellness/result/4600000000039?kind=manual");
  await page.getByText("Штрихкод 4600000000039").waitFor();
  assert.equal(await verdict(page, /Подходит/).count(), 0);
  await verdict(page, /^Мармелад.* Не подходит\..* Смутило: Желатин, Кармин, Яйцо\.$/).waitFor();
});

browserTest("each failure offers the ways on that fit it", async (app) => {
  app.expectErrors(/Failed to load resource/);
  const page = await app.openMember("anna", { path: "/wellness/result/4600000000091" });
  await page.getByText("База продуктов обновляется.").waitFor();
  await button(page, "Написать в поддержку").waitFor();
  await button(page, "Повторить").waitFor();

  await followLink(page, "/wellness/result/4600000000060");
  await page.getByText("Товара с таким штрихкодом пока нет в базе.").waitFor();
  assert.equal(await button(page, "Повторить").count(), 0);
  assert.equal(await button(page, "Снять состав камерой").count(), 0);

  const server = await app.cutServer(page);
  await followLink(page, "/wellness/result/4600000000015");
  await page.getByText("попробуйте у выхода").waitFor();
  assert.equal(await button(page, "Написать в поддержку").count(), 0);
  await server.mend();
  await button(page, "Повторить").click();
  await verdict(page, /^Хлеб ржаной/).waitFor();
  // Opened by a link, with nothing of the section beneath it.
  await button(page, "Проверить ещё продукт").click();
  await heading(page, "Здоровье").waitFor();
});

browserTest("an earlier check is made again from the history", async (app) => {
  app.expectErrors(/503/);
  await app.demo("/demo/rules", { path: "/wellness/history", status: 503, times: 1 });
  const page = await app.openMember("anna", { path: "/wellness/history" });
  await button(page, "Повторить").click();
  assert.ok(await button(page, /^Снимок состава\. Не подходит/).isDisabled());
  await button(page, /^Сыр «Луговой» 45%\. Сомнительно\./).click();
  await verdict(page, /^Сыр «Луговой» 45%\. Сомнительно/).waitFor();
  const { body } = await app.request("POST", "/wellness/scan");
  assert.deepEqual(body, { kind: "manual", barcode: "4600000000022" });
});
