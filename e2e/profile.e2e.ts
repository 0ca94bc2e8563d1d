import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { drawPng } from "@/demo-portal/media/png";

import { browserTest } from "./browser-test";
import { button } from "./chat-page";

const photo = {
  name: "Я.png",
  mimeType: "image/png",
  buffer: drawPng(96, 96, (x, y) => [255 * x, 120, 255 * y]),
};
const field = (page: Page, name: string) => page.getByRole("textbox", { name, exact: true });
const alert = (page: Page, text: string) => page.getByRole("alert").getByText(text, { exact: true });

async function choosePhoto(page: Page, file: typeof photo): Promise<void> {
  await page.getByRole("button", { name: /^(Добавить|Сменить) фотографию$/ }).click();
  const chosen = page.waitForEvent("filechooser");
  await button(page, "Выбрать из галереи").click();
  await (await chosen).setFiles(file);
}

browserTest("what a member changes shows on her other screens at once", async (app) => {
  const anna = await app.openMember("anna", { path: "/people/anna" });
  await button(anna, "Изменить профиль").click();
  await field(anna, "Имя").fill(" Анна Лесная ");
  await field(anna, "Духовное имя").fill("");
  await field(anna, "Статус").fill("В пути\nдо марта");
  await field(anna, "О себе").fill("Пеку хлеб");
  await button(anna, "Сохранить").dblclick();
  await alert(anna, "Профиль сохранён.").waitFor();
  const { body } = await app.request("PATCH", "/profile");
  assert.deepEqual(body, {
    name: "Анна Лесная",
    spiritualName: null,
    statusLine: "В пути до марта",
    about: "Пеку хлеб",
  });
  assert.equal(await field(anna, "Статус").inputValue(), "В пути до марта");

  await button(anna, "Сохранить").click();
  await alert(anna, "Изменений нет — сохранять нечего.").waitFor();

  await anna.goBack();
  await anna.getByText("Пеку хлеб", { exact: true }).filter({ visible: true }).waitFor();
  await anna.getByText("Анна Лесная").filter({ visible: true }).first().waitFor();
});

browserTest("photo and words are sent side by side, and neither undoes the other", async (app) => {
  const anna = await app.openMember("anna", { path: "/account" });
  await anna.getByRole("button", { name: /^Профиль, / }).click();
  await button(anna, "Сменить фотографию").click();
  await button(anna, "Убрать фото").click();
  await alert(anna, "Фотография убрана.").waitFor();

  await field(anna, "О себе").fill("Пеку хлеб");
  await app.demo("/demo/rules", { method: "POST", path: "/profile/avatar", delayMs: 1500, times: 1 });
  await choosePhoto(anna, photo);
  await anna.getByLabel("Меняем фотографию").waitFor();
  await field(anna, "Имя").fill("Анюта");
  await button(anna, "Сохранить").click();
  await alert(anna, "Профиль сохранён.").waitFor();
  await field(anna, "О себе").fill("Пеку хлеб и пироги");
  await alert(anna, "Фотография обновлена.").waitFor();
  assert.equal(await field(anna, "О себе").inputValue(), "Пеку хлеб и пироги");
  assert.equal(await field(anna, "Имя").inputValue(), "Анюта");
  await button(anna, "Сменить фотографию").waitFor();
  await button(anna, "Сохранить").click();
  await alert(anna, "Профиль сохранён.").waitFor();
  assert.deepEqual((await app.request("PATCH", "/profile")).body, { about: "Пеку хлеб и пироги" });
});

browserTest("a refusal leaves everything as it was typed, and leads to its field", async (app) => {
  app.expectErrors(/503|413/);
  const anna = await app.openMember("anna", { path: "/profile" });
  await choosePhoto(anna, { name: "a.gif", mimeType: "image/gif", buffer: Buffer.from("GIF89a") });
  await alert(anna, "Такое фото не подойдёт. Нужен JPEG, PNG или WebP.").waitFor();
  await app.demo("/demo/rules", { method: "POST", path: "/profile/avatar", status: 413, times: 1 });
  await choosePhoto(anna, photo);
  await alert(anna, "Фото слишком большое — до 5 МБ.").waitFor();

  await field(anna, "Имя").fill("");
  await field(anna, "Духовное имя").fill("");
  await anna.getByText("Без имени").waitFor();
  await field(anna, "О себе").fill("Пеку хлеб");
  await button(anna, "Сохранить").click();
  await alert(anna, "Имя не может быть пустым").waitFor();
  await anna.keyboard.type("Анна");
  assert.equal(await field(anna, "Имя").inputValue(), "Анна");

  await app.demo("/demo/rules", { method: "PATCH", path: "/profile", status: 503, times: 1 });
  await button(anna, "Сохранить").click();
  await alert(anna, "Сервер временно недоступен. Попробуйте позже.").waitFor();
  assert.equal(await field(anna, "О себе").inputValue(), "Пеку хлеб");
  await button(anna, "Сохранить").click();
  await alert(anna, "Профиль сохранён.").waitFor();
});

browserTest("what is saved though its answer was lost shows everywhere", async (app) => {
  const anna = await app.openMember("anna", { path: "/people/anna" });
  await button(anna, "Изменить профиль").click();
  await app.loseAnswers(anna, "PATCH", "/profile");
  await app.loseAnswers(anna, "POST", "/profile/avatar");
  await app.loseAnswers(anna, "DELETE", "/profile/avatar");
  await field(anna, "Духовное имя").fill("Анна Лесная");
  await field(anna, "О себе").fill("Пеку хлеб\nи пироги");
  await button(anna, "Сохранить").click();
  await alert(anna, "Профиль сохранён.").waitFor();
  await choosePhoto(anna, photo);
  await alert(anna, "Фотография обновлена.").waitFor();
  await button(anna, "Сменить фотографию").click();
  await button(anna, "Убрать фото").click();
  await alert(anna, "Фотография убрана.").waitFor();
  await anna.goBack();
  await anna.getByText("Анна Лесная").filter({ visible: true }).first().waitFor();
});

browserTest("a change that fails after its screen has closed is told, and waits", async (app) => {
  app.expectErrors(/503/);
  const anna = await app.openMember("anna", { path: "/account" });
  await anna.getByRole("button", { name: /^Профиль, / }).click();
  await field(anna, "О себе").fill("Пеку хлеб");
  await app.demo("/demo/rules", {
    method: "PATCH",
    path: "/profile",
    status: 503,
    delayMs: 1500,
    times: 1,
  });
  await button(anna, "Сохранить").click();
  await anna.goBack();
  await anna.getByText("Профиль не изменился").waitFor();
  await button(anna, "OK").click();
  await anna.getByRole("button", { name: /^Профиль, / }).click();
  await anna.getByText("Изменения ещё не сохранены.").waitFor();
  await button(anna, "Сохранить").click();
  await anna.getByText("Профиль сохранён.").waitFor();
  assert.equal(await field(anna, "О себе").inputValue(), "Пеку хлеб");
});

browserTest("an older change that fails late doesn't stand over a newer one", async (app) => {
  app.expectErrors(/503/);
  const anna = await app.openMember("anna", { path: "/account" });
  const open = () => anna.getByRole("button", { name: /^Профиль, / }).click();
  const about = field(anna, "О себе");
  await open();
  await about.fill("Пеку хлеб");
  let fail = () => {};
  const fails = new Promise<void>((resolve) => (fail = resolve));
  await anna.route(
    `${app.origin}/profile`,
    async (route) => {
      await fails;
      await route.fulfill({ status: 503 });
    },
    { times: 1 },
  );
  await button(anna, "Сохранить").click();
  await anna.goBack();
  await open();
  await about.fill("Пеку пироги");
  await button(anna, "Сохранить").click();
  await alert(anna, "Профиль сохранён.").waitFor();
  await anna.goBack();
  fail();
  await anna.getByText("Профиль не изменился").waitFor();
  await button(anna, "OK").click();
  await open();
  assert.equal(await about.inputValue(), "Пеку пироги");
});
