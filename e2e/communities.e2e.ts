import assert from "node:assert/strict";

import { browserTest } from "./browser-test";
import { button } from "./chat-page";

browserTest("a member joins the groups and channels of her community", async (app) => {
  const page = await app.openMember("anna", { path: "/communities" });
  await page.getByLabel("Ашрам «Ясная роща». Заявка на рассмотрении. Ашрам · Пушкин").waitFor();
  await button(page, "Сад Туласи. Ферма, го-шала · Казань · Администратор").click();
  await page.getByText("Ферма, го-шала · Казань", { exact: true }).waitFor();

  app.expectErrors(/503/);
  await app.demo("/demo/rules", { path: "/chat/conversations/recipes/subscribe", status: 503, times: 1 });
  const subscribe = button(page, "Подписаться: Рецепты без лука и чеснока");
  await subscribe.click();
  await page.getByRole("alert").getByText("Сервер временно недоступен").waitFor();
  await subscribe.click();
  await page.getByText(/^Сабджи из кабачков/).waitFor();
  await page.goBack();
  await button(page, "Открыть Рецепты без лука и чеснока").waitFor();

  const join = button(page, "Вступить: Огородники");
  await join.click();
  await button(page, "Отмена").click();
  await join.click();
  await page.getByRole("alert").getByRole("button", { name: "Вступить", exact: true }).click();
  await page.getByRole("textbox", { name: "Сообщение" }).waitFor();
});

browserTest("a member founds a community with its town and sees it among her own", async (app) => {
  const page = await app.openMember("dasha", { path: "/communities" });
  const site = page.waitForEvent("popup");
  await page.getByRole("link", { name: "Найти общину на сайте" }).click();
  assert.equal(new URL((await site).url()).pathname, "/communities");
  await (await site).close();
  await button(page, "Завести общину").click();

  // The mistake leads back to its field.
  await button(page, "Отправить на проверку").click();
  await page.getByText("Укажите название общины").waitFor();
  await page.keyboard.type(" Пушкинская ятра ");
  await page.getByRole("radio", { name: "Нама-хатта" }).click();

  // As with the keyboard open: the places found stand between it and their field.
  await page.setViewportSize({ width: 412, height: 560 });
  const city = page.getByRole("textbox", { name: "Город общины" });
  await city.click();
  await city.pressSequentially("пушкин");
  const place = button(page, "Пушкинские Горы, Псковская область, Россия");
  await place.waitFor();
  await page.waitForTimeout(500);
  const [found, footer] = await Promise.all([
    place.boundingBox(),
    button(page, "Отправить на проверку").boundingBox(),
  ]);
  assert(found && footer && found.y + found.height < footer.y);
  await place.click();
  await page.getByText("Выбрано: Пушкинские Горы, Псковская область, Россия").waitFor();
  await place.waitFor({ state: "detached" });

  await button(page, "Отправить на проверку").click();
  await page.getByText(/^«Пушкинская ятра» увидит администрация портала/).waitFor();
  const { body } = await app.request("POST", "/communities");
  assert.deepEqual(body, {
    kind: "nama_hatta",
    name: "Пушкинская ятра",
    descriptionRu: null,
    address: null,
    location: {
      city: "Пушкинские Горы",
      country: "Россия",
      lat: 57.0222,
      lon: 28.9086,
      displayName: "Пушкинские Горы, Псковская область, Россия",
    },
    joinPolicy: "request_approval",
  });
  await button(page, "Готово").dblclick();
  await button(page, "Пушкинская ятра. Нама-хатта · Пушкинские Горы · Владелец").click();
  await page.getByText(/^Открытых бесед пока нет/).waitFor();
});

browserTest("a community is founded once, whatever becomes of its form and the answer", async (app) => {
  app.expectErrors(/503/);
  const page = await app.openMember("dasha", { path: "/communities" });
  await button(page, "Завести общину").click();
  await page.getByRole("textbox", { name: "Название общины" }).fill("Минская ятра");
  await page.getByRole("textbox", { name: "Описание общины" }).fill("Собираемся по субботам");
  const rule = { method: "POST", path: "/communities", delayMs: 1500, times: 1 };
  await app.demo("/demo/rules", { ...rule, status: 503 });
  await button(page, "Отправить на проверку").click();
  await page.goBack();
  await page.getByText("Заявка не отправлена").waitFor();
  await button(page, "OK").click();

  // Nothing has to be typed again.
  await button(page, "Завести общину").click();
  await app.demo("/demo/rules", rule);
  await app.loseAnswers(page, "POST", "/communities");
  await button(page, "Отправить на проверку").click();
  await page.goBack();
  await button(page, "Минская ятра. Ятра · Владелец").waitFor();
  assert.equal(await page.getByText("Заявка не отправлена").count(), 0);
  const { body } = await app.request("POST", "/communities");
  assert.match(JSON.stringify(body), /Собираемся по субботам/);

  await button(page, "Завести общину").click();
  assert.equal(await page.getByRole("textbox", { name: "Название общины" }).inputValue(), "");
});

browserTest("communities that were shown stay when a reload fails", async (app) => {
  const page = await app.openMember("anna", { path: "/communities" });
  const garden = page.getByRole("button", { name: /^Сад Туласи/ });
  await garden.waitFor();
  const { mend } = await app.cutServer(page);
  await page.getByText("Звонки", { exact: true }).click();
  await page.getByText("Общины", { exact: true }).last().click();
  await page.getByText("Нет соединения с сервером. Проверьте интернет.").filter({ visible: true }).waitFor();
  await garden.waitFor();
  await mend();
  const retry = button(page, "Повторить").filter({ visible: true });
  await retry.click();
  await retry.waitFor({ state: "detached" });
});
