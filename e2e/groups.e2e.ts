import assert from "node:assert/strict";

import { browserTest } from "./browser-test";
import { pressAsItComes } from "./press-as-it-comes";

browserTest("a group is started, looked after and deleted", async (app) => {
  const page = await app.openMember("anna");
  const button = (name: string | RegExp) => page.getByRole("button", { name, exact: true });
  const answer = (name: string) => page.getByRole("alert").getByRole("button", { name, exact: true }).click();

  await button("Новая беседа").click();
  await page.getByRole("checkbox", { name: "Иван Петров" }).click();
  await page.mouse.move(200, 400);
  await page.mouse.wheel(0, 2000);
  await button("Завести группу").click();
  // The mistake leads back to its field, out of sight by now.
  await page.getByText("У группы должно быть название").waitFor();
  const title = page.getByRole("textbox", { name: "Название беседы" });
  await page.keyboard.type("Печём хлеб");
  assert.equal(await title.inputValue(), "Печём хлеб");
  await button("Завести группу").click();
  await button(/^Печём хлеб/).click();

  await page.getByRole("heading", { name: "2 участника" }).waitFor();
  await page.getByRole("checkbox", { name: "Мария Орлова" }).click();
  await page.getByRole("heading", { name: "3 участника" }).waitFor();
  await button("Сделать админом: Мария Орлова").click();
  await button("Снять права: Мария Орлова").waitFor();
  await button("Исключить: Иван Петров").click();
  await answer("Исключить");
  await page.getByRole("checkbox", { name: "Иван Петров" }).waitFor();

  app.expectErrors(/409/);
  await button("Выйти из группы").click();
  await answer("Выйти");
  await page
    .getByText(/^Владелец/)
    .first()
    .waitFor();
  await button("Удалить беседу").click();
  await answer("Удалить");
  await page.getByRole("heading", { name: "Чаты" }).waitFor();
  await button(/^Печём хлеб/).waitFor({ state: "detached" });
});

browserTest("a press meant for one person calls in no other who has just taken their place", async (app) => {
  const page = await app.openMember("anna", { path: "/chat/members/festival" });
  const person = page.getByRole("checkbox");
  await person.last().scrollIntoViewIfNeeded();
  const { pressed } = await pressAsItComes(person.nth(1), "Исключить: Артём Громов");
  await page.getByRole("checkbox", { name: "Артём Громов" }).click();
  await pressed;
  await page.waitForTimeout(500);
  await page.getByRole("heading", { name: "7 участников" }).waitFor();
});

browserTest("a group and a conference whose answers were lost are made once", async (app) => {
  app.expectErrors(/Failed to load resource/);
  const page = await app.openMember("anna");
  const button = (name: string) => page.getByRole("button", { name, exact: true });
  for (const path of ["conversations", "conference"]) {
    await page.route(`${app.origin}/chat/${path}`, async (route) => {
      if (route.request().method() === "GET") return route.continue();
      await route.fetch();
      await route.abort();
    });
  }
  await button("Быстрая конференция").click();
  await button("Открыть комнату конференции").waitFor();

  await button("Новая беседа").click();
  await page.getByRole("textbox", { name: "Название беседы" }).fill("Печём хлеб");
  await page.getByRole("checkbox", { name: "Иван Петров" }).click();
  await button("Завести группу").click();
  await button("Печём хлеб, 2 участника").waitFor();
  await page.getByRole("link", { name: "Назад" }).click();
  await page.getByRole("heading", { name: "Чаты" }).waitFor();
  for (const name of [/^Печём хлеб/, /^Быстрая конференция, группа/]) {
    assert.equal(await page.getByRole("button", { name }).count(), 1);
  }
});

browserTest("an accepted request opens its chat, a hidden one shows itself when asked", async (app) => {
  const page = await app.openMember("anna", { path: "/chat/requests" });
  await page.getByRole("button", { name: "Принять запрос от Галина Кузнецова" }).click();
  await page.getByText("Можно задать пару вопросов?").last().waitFor();
  await page.getByRole("textbox").waitFor();

  await page.goBack();
  await page.getByRole("button", { name: "Показать" }).click();
  await page.getByRole("button", { name: "Отклонить запрос от Фёдор Егоров" }).click();
  await page.getByText("Фёдор Егоров").waitFor({ state: "detached" });
  await page.getByText("Даша Ким").waitFor();
  // The accepted one is in the list of chats now, on the screen beneath.
  await page.getByText("Галина Кузнецова").filter({ visible: true }).waitFor({ state: "detached" });
});

browserTest("an answer to a request counts, though the portal's own was lost", async (app) => {
  const page = await app.openMember("anna", { path: "/chat/requests" });
  await app.loseAnswers(page, "POST", "/chat/conversations/**");
  await page.getByRole("button", { name: "Отклонить запрос от Даша Ким" }).click();
  await page.getByText("Даша Ким").waitFor({ state: "detached" });
  await page.getByRole("button", { name: "Принять запрос от Галина Кузнецова" }).click();
  await page.getByRole("textbox", { name: "Сообщение" }).waitFor();
});

browserTest("what a member does in a group counts, though the portal's answer was lost", async (app) => {
  const group = { kind: "group", title: "Ягоды", memberIds: ["ivan"] };
  await app.as("anna", "POST", "/chat/conversations", group);
  const page = await app.openMember("anna");
  const button = (name: string | RegExp) => page.getByRole("button", { name, exact: true });
  const answer = (name: string) => page.getByRole("alert").getByRole("button", { name, exact: true }).click();
  await button(/^Ягоды/).click();
  await button("Ягоды, 2 участника").click();
  await app.loseAnswers(page, "POST", "/chat/conversations/**");
  await app.loseAnswers(page, "DELETE", "/chat/conversations/**");
  await page.getByRole("checkbox", { name: "Мария Орлова" }).click();
  await button("Сделать админом: Мария Орлова").click();
  await button("Снять права: Мария Орлова").waitFor();
  await button("Исключить: Иван Петров").click();
  await answer("Исключить");
  await page.getByRole("heading", { name: "2 участника" }).waitFor();
  await button("Удалить беседу").click();
  await answer("Удалить");
  await page.getByRole("heading", { name: "Чаты" }).waitFor();
});
