import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { button, message, write } from "./chat-page";
import { pressAsItComes } from "./press-as-it-comes";

const openRequests = (page: Page) => page.getByRole("tab", { name: "Запросы" }).click();
const search = (page: Page) => page.getByRole("textbox", { name: "Поиск по справочнику людей" });
const person = (page: Page, name: string) => page.getByRole("button", { name: new RegExp(`^${name},`) });

browserTest("two members find each other, open their contacts and write to each other", async (app) => {
  const anna = await app.openMember("anna", { path: "/people" });
  const maria = await app.openMember("maria");
  await search(anna).fill("казань");
  await person(anna, "Мария Орлова").click();
  await anna.getByRole("textbox", { name: "Сообщение к запросу контакта" }).fill("Поделитесь рассадой?");
  await button(anna, "Отправить запрос контакта").click();
  await anna.getByText("Запрос отправлен, ждём ответа").waitFor();

  await maria.getByRole("button", { name: /^Уведомления/ }).click();
  await maria.getByRole("button", { name: /Анна Мадхави.*Просит открыть ваши контакты/ }).click();
  await maria.getByRole("tab", { name: "Справочник", selected: true }).waitFor();
  assert.equal(await maria.getByRole("tab", { name: "Люди", includeHidden: true }).count(), 1);
  await openRequests(maria);
  await maria.getByText("Поделитесь рассадой?").waitFor();
  // The second half of a double press must not hit the button that comes in its place.
  await button(maria, "Принять запрос контакта от Анна Мадхави").dblclick();
  await maria.getByText("@anna_hleb").waitFor();
  await button(maria, "Написать Анна Мадхави").click();
  await write(maria, "Приезжайте в субботу");

  await anna.goBack();
  await openRequests(anna);
  await anna.getByText("@masha_sad").waitFor();
  await button(anna, "Написать Мария Орлова").click();
  await message(anna, "Приезжайте в субботу").waitFor();
});

browserTest("a request that was withdrawn meanwhile says so, and offers nothing any more", async (app) => {
  app.expectErrors(/409/);
  const page = await app.openMember("anna", { path: "/people" });
  await openRequests(page);
  const decline = page.getByRole("button", { name: /^Отклонить запрос контакта от Александра/ });
  await decline.waitFor();
  await app.as("alexandra", "DELETE", "/chat/people/requests/contact-alexandra-anna");
  await decline.click();
  await decline.waitFor({ state: "detached" });
  await page.getByRole("alert").waitFor({ state: "detached" });
  await button(page, "Отозвать запрос контакта к Светлана Волкова").click();
  await button(page, "Отозвать запрос контакта к Светлана Волкова").waitFor({ state: "detached" });
});

browserTest("who looks at the requests sees a new one as soon as the notification comes", async (app) => {
  const page = await app.openMember("anna", { path: "/people" });
  await openRequests(page);
  await page.getByRole("heading", { name: "Входящие" }).waitFor();
  await app.request("POST", "/notifications/devices");
  await app.as("maria", "POST", "/chat/people/requests", { toUserId: "anna", message: "Есть рассада" });
  await page.getByText("Есть рассада").waitFor();
});

browserTest("a press meant for one request answers no other that has just taken its place", async (app) => {
  const page = await app.openMember("anna", { path: "/people" });
  await openRequests(page);
  const accept = page.getByRole("button", { name: /^Принять запрос контакта от Александра/ });
  const { pressed } = await pressAsItComes(accept, "Принять запрос контакта от Мария Орлова");
  await app.request("POST", "/notifications/devices");
  const words = "Здравствуйте! Привезу рассаду в субботу, подскажите, где вас найти.";
  await app.as("maria", "POST", "/chat/people/requests", { toUserId: "anna", message: words });
  await pressed;

  // Answers go out one after the other, and this is the second.
  await accept.click();
  await accept.waitFor({ state: "detached" });
  await page.getByRole("button", { name: "Принять запрос контакта от Мария Орлова" }).waitFor();
});

browserTest(
  "the directory goes on page by page, and is as it was after a look at the requests",
  async (app) => {
    app.expectErrors(/Failed to load resource/);
    const page = await app.openMember("anna", { path: "/people" });
    await person(page, "Иван Петров").waitFor();
    const asked = async () => (await app.request("GET", "/chat/people/search")).query;
    assert.deepEqual(await asked(), { pageSize: "20" });

    await app.demo("/demo/rules", { path: "/chat/people/search", status: 503, times: 1 });
    await page.mouse.move(200, 600);
    // The rows are drawn a few at a time.
    while (!(await page.getByRole("alert").isVisible())) {
      await page.mouse.wheel(0, 5000);
      await page.waitForTimeout(100);
    }
    await button(page, "Повторить").click();
    await page.getByRole("alert").waitFor({ state: "detached" });
    assert.deepEqual(await asked(), { page: "2", pageSize: "20" });

    const scrolledTo = async () => (await person(page, "Иван Петров").boundingBox())?.y;
    const before = await scrolledTo();
    assert(before !== undefined && before < 0);
    await openRequests(page);
    await page.getByRole("heading", { name: "Входящие" }).waitFor();
    await page.getByRole("tab", { name: "Справочник" }).click();
    assert.equal(await scrolledTo(), before);

    await search(page).fill("петров");
    await person(page, "Иван Петров").waitFor();
    await search(page).fill("нет такого");
    await page.getByText("Ничего не нашлось. Попробуйте другое имя или город.").waitFor();
    await button(page, "Очистить поиск").click();
    await person(page, "Мария Орлова").waitFor();
  },
  { members: 60 },
);
