import assert from "node:assert/strict";

import { browserTest } from "./browser-test";

import { DOUBLE_PRESS_MS } from "@/shell/double-press";

browserTest("a pinned service stands above every tab until it is taken off", async (app) => {
  const page = await app.openMember("anna", { path: "/services" });
  const bar = page.getByRole("toolbar", { name: "Быстрый доступ к сервисам" });
  const pin = page.getByRole("switch", { name: "Закрепить сверху: Музыка" });
  await page.getByRole("button", { name: "Настроить быстрый доступ" }).click();
  await pin.click();
  await bar.getByRole("link", { name: "Музыка" }).waitFor();

  await page.getByRole("tab", { name: "Люди" }).click();
  await bar.getByRole("link", { name: "Музыка" }).waitFor();

  const reopened = await app.reopen(page, "/services");
  const barAgain = reopened.getByRole("toolbar", { name: "Быстрый доступ к сервисам" });
  await barAgain.getByRole("link", { name: "Музыка" }).waitFor();
  await reopened.getByRole("button", { name: "Настроить быстрый доступ" }).click();
  await reopened.getByRole("switch", { name: "Закрепить сверху: Музыка" }).click();
  await barAgain.waitFor({ state: "detached" });
});

browserTest("pins come one by one, leave the list where it is, and the sixth is explained", async (app) => {
  const page = await app.openMember("anna", { path: "/services" });
  await page.getByRole("button", { name: "Настроить быстрый доступ" }).click();
  const pinned = page.getByRole("switch", { checked: true });
  const free = page.getByRole("switch", { checked: false });
  const last = free.last();
  const place = async () => (await last.boundingBox())?.y;
  await last.scrollIntoViewIfNeeded();
  const before = await place();

  for (let count = 1; count <= 5; count++) {
    await free.nth(8).dblclick();
    await pinned.nth(count - 1).waitFor();
    await page.waitForTimeout(DOUBLE_PRESS_MS);
    assert.equal(await pinned.count(), count);
  }
  assert.equal(await place(), before);

  await last.click();
  const explanation = page.getByText(/^Сверху помещается 5 сервисов/);
  await explanation.waitFor();
  await page.waitForFunction(
    (text) => {
      const top = text?.getBoundingClientRect().top ?? 0;
      return top > 50 && top < innerHeight;
    },
    await explanation.elementHandle(),
  );
});
