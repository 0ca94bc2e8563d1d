import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { filmBarcode } from "./barcode-film";
import { browserTest } from "./browser-test";

const BREAD = "4600000000015";
const CHEESE = "4600000000022";

/** Gives the page all permissions in the list and refuses the others, as the browser's settings do. */
async function allow(page: Page, permissions: string[]): Promise<void> {
  await page.context().grantPermissions(permissions);
  await page.evaluate(() => document.dispatchEvent(new Event("visibilitychange")));
}

browserTest("a barcode before the camera leads to its product", async (app) => {
  const anna = await app.openMember("anna", { camera: filmBarcode(BREAD) });
  await allow(anna, ["camera"]);
  await anna.goto(`${app.origin}/wellness/scan`);
  await anna.getByText("Хлеб ржаной «Сад и поле»").first().waitFor();
  const { body } = await app.request("POST", "/wellness/scan");
  assert.deepEqual(body, { kind: "barcode", barcode: BREAD });

  const loaded = await anna.evaluate(() => performance.getEntriesByType("resource").map(({ name }) => name));
  const readers = loaded.filter((name) => name.endsWith(".wasm"));
  assert.equal(readers.length, 1);
  assert.ok(readers[0]?.startsWith(app.origin), "what reads the code comes from the app itself");
});

browserTest("who refuses the camera types the digits in, and may allow it after all", async (app) => {
  const anna = await app.openMember("anna");
  await allow(anna, []);
  await anna.goto(`${app.origin}/wellness/scan`);
  await anna.getByText("Камера отключена в настройках").waitFor();
  const field = anna.getByRole("textbox", { name: "Штрихкод товара, только цифры" });
  await field.fill("4600000000023");
  await anna.getByText("такой код не сходится с контрольной цифрой").waitFor();
  assert.equal(await anna.getByRole("button", { name: "Проверить состав" }).isDisabled(), true);
  await field.fill("4 600000 000022");
  await field.press("Enter");
  await anna.getByText("Сыр «Луговой» 45%").first().waitFor();
  assert.deepEqual((await app.request("POST", "/wellness/scan")).body, { kind: "manual", barcode: CHEESE });

  await anna.goBack();
  await anna.getByText("Камера отключена в настройках").waitFor();
  await allow(anna, ["camera"]);
  await anna.getByText("Наведите на штрихкод").waitFor();
});

browserTest("a camera that was taken away is said, and comes back", async (app) => {
  const anna = await app.openMember("anna");
  await allow(anna, ["camera"]);
  await anna.goto(`${app.origin}/wellness/scan`);
  await anna.getByText("Наведите на штрихкод").waitFor();
  await anna.waitForFunction(() => {
    const camera = document.querySelector("video");
    // One that only just starts, or goes on, says so after the end.
    if (!(camera?.srcObject instanceof MediaStream) || camera.currentTime < 0.5) return false;
    for (const track of camera.srcObject.getVideoTracks()) {
      track.stop();
      track.dispatchEvent(new Event("ended"));
    }
    return true;
  });
  await anna.getByText("Камера не работает").waitFor();
  await anna.getByRole("textbox", { name: "Штрихкод товара, только цифры" }).waitFor();
  await anna.getByRole("button", { name: "Включить камеру" }).click();
  await anna.getByText("Наведите на штрихкод").waitFor();

  await anna.getByRole("button", { name: "Назад, к разделу «Здоровье»" }).click();
  await anna.getByRole("heading", { name: "Здоровье" }).first().waitFor();
});
