import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { drawPng } from "@/demo-portal/media/png";

import { browserTest } from "./browser-test";
import { button } from "./chat-page";
import { followLink } from "./follow-link";

const EDITOR = "/union/profile";

const photo = {
  name: "Я.png",
  mimeType: "image/png",
  buffer: drawPng(96, 128, (x, y) => [255 * x, 120, 255 * y]),
};
const film = { name: "a.gif", mimeType: "image/gif", buffer: Buffer.from("GIF89a") };
const alert = (page: Page, text: string) => page.getByRole("alert").getByText(text, { exact: true });
const photos = (page: Page) => page.getByRole("button", { name: /^Удалить фото \d+$/ });

async function choosePhotos(page: Page, files: (typeof photo)[]): Promise<void> {
  const chosen = page.waitForEvent("filechooser");
  await button(page, "Из галереи").click();
  await (await chosen).setFiles(files);
}

browserTest("photos are added, shown, put in order and deleted, and stay so", async (app) => {
  const maria = await app.openMember("maria", { path: EDITOR });
  await choosePhotos(maria, [film, photo, photo]);
  await alert(
    maria,
    "Фото загружено, но скрыто от Знакомств — откройте его кнопкой «Показывать». Фото не подошло: нужен JPEG, PNG или WebP.",
  ).waitFor();
  assert.equal(await photos(maria).count(), 2);

  await button(maria, "Показывать фото 2 в Знакомствах").dblclick({ delay: 60 });
  await button(maria, "Скрыть фото 2 от Знакомств").waitFor();
  await button(maria, "Фото 2: переставить раньше").dblclick();
  await button(maria, "Скрыть фото 1 от Знакомств").waitFor();
  await app.request("PUT", "/profile/photos/order");

  await maria.reload();
  await button(maria, "Показывать фото 2 в Знакомствах").waitFor();
  await button(maria, "Удалить фото 2").click();
  await button(maria, "Удалить").click();
  await photos(maria).nth(1).waitFor({ state: "detached" });
  await button(maria, "Скрыть фото 1 от Знакомств").waitFor();
});

browserTest("what fails is told where the member looks, and changes nothing", async (app) => {
  const anna = await app.openMember("anna", { path: EDITOR });
  await button(anna, "Удалить фото 1").click();
  const { mend } = await app.cutServer(anna);
  await button(anna, "Удалить").click();
  const dialog = anna.getByRole("dialog", { name: "Удалить фото?" });
  await dialog.getByText("Нет соединения с сервером.").waitFor();
  await button(anna, "Отмена").click();
  await dialog.waitFor({ state: "detached" });

  await button(anna, "Показывать фото 3 в Знакомствах").waitFor();
  await button(anna, "Фото 3: переставить раньше").click();
  await alert(anna, "Нет соединения с сервером.").waitFor();
  await button(anna, "Показывать фото 3 в Знакомствах").waitFor();
  await mend();
  await button(anna, "Фото 3: переставить раньше").click();
  await alert(anna, "Нет соединения с сервером.").waitFor({ state: "detached" });
  await button(anna, "Показывать фото 2 в Знакомствах").waitFor();
});

browserTest("an upload goes on while the member looks at something else", async (app) => {
  const maria = await app.openMember("maria", { path: EDITOR });
  await app.demo("/demo/rules", { method: "POST", path: "/profile/photos", delayMs: 3000, times: 1 });
  await choosePhotos(maria, [photo]);
  await followLink(maria, "/people");
  await button(maria, "Из галереи").waitFor({ state: "detached" });
  await followLink(maria, EDITOR);
  await maria.getByRole("button", { name: "Из галереи", disabled: true }).waitFor();
  await photos(maria).waitFor();
  await alert(maria, "Фото загружено, но скрыто от Знакомств — откройте его кнопкой «Показывать».").waitFor();
});
