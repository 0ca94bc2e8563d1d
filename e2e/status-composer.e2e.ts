/*
 * Takes the status composer through publishing, refusal, failure, early closing and an incoming
 * call. The text field stands for the whole sheet: once it is detached, the sheet has closed. What
 * was really published is read from the server as another member, while drafts are read from the
 * field after the sheet is opened again. Rules given to the demo server delay or fail a request,
 * and have to be set before the press that sends it.
 */
import { readFileSync } from "node:fs";

import type { Page } from "playwright-core";

import { drawPng } from "@/demo-portal/media/png";
import { isRecord } from "@/demo-portal/server/exchange";

import { browserTest } from "./browser-test";
import { call, decline } from "./call-page";
import { button } from "./chat-page";
import type { TestApp } from "./test-app";

type ChosenFile = { name: string; mimeType: string; buffer: Buffer };

const photo: ChosenFile = {
  name: "Сад.png",
  mimeType: "image/png",
  buffer: drawPng(96, 64, (x, y) => [255 * x, 200, 255 * y]),
};
/**
 * Read when the module loads, by a path relative to the working directory, so the tests have to be
 * started from the folder that holds demo-portal.
 */
const clip: ChosenFile = {
  name: "Море.mp4",
  mimeType: "video/mp4",
  buffer: readFileSync("demo-portal/media/filmed/sea.mp4"),
};

const words = (page: Page) => page.getByRole("textbox", { name: "Текст статуса" });

async function pick(page: Page, source: string, file: ChosenFile): Promise<void> {
  // The wait starts before the click and is awaited after it. Started later, it could miss the
  // event; awaited here, it would hold up the click that causes it.
  const chosen = page.waitForEvent("filechooser");
  await button(page, source).click();
  await (await chosen).setFiles(file);
}

/** What others see of Anna's, newest last. */
async function publishedByAnna(app: TestApp): Promise<unknown[]> {
  // Ivan asks, not Anna, so a status that is visible to its author alone would be missing here.
  const author = await app.as("ivan", "GET", "/chat/statuses/users/anna");
  const statuses = isRecord(author) && Array.isArray(author.statuses) ? author.statuses : [];
  return statuses.map((status: unknown) => {
    // A malformed entry is passed on as it came, so it spoils the comparison and shows up in the
    // error's text.
    if (!isRecord(status)) return status;
    return [status.text, isRecord(status.media) ? status.media.kind : null];
  });
}

browserTest("words, a photo and a clip are published", async (app) => {
  const anna = await app.openMember("anna");
  const publish = async () => {
    await button(anna, "Опубликовать").click();
    await words(anna).waitFor({ state: "detached" });
  };

  await button(anna, "Новый статус").click();
  await words(anna).fill("  Тесто подошло ");
  // The counter takes the spaces in: 2 + 5 + 1 + 7 + 1 = 16. The published text is expected
  // without the outer ones, as 14 characters.
  await anna.getByText("16/700").waitFor();
  await publish();

  await button(anna, "Новый статус").click();
  await pick(anna, "Галерея", photo);
  await anna.getByRole("img", { name: "Выбранное фото" }).waitFor();
  await publish();

  await button(anna, "Новый статус").click();
  await pick(anna, "Видео", clip);
  await anna.getByText(/^Видео · 0:0\d$/).waitFor();
  await words(anna).fill("Море");
  await publish();

  const published = await publishedByAnna(app);
  const expected = [
    ["Тесто подошло", null],
    [null, "photo"],
    ["Море", "video"],
  ];
  // Anna may have older statuses, so the last three are compared. In JSON a missing text inside an
  // array becomes null as well, so the photo matches whether its text is null or absent.
  if (JSON.stringify(published.slice(-3)) !== JSON.stringify(expected)) {
    throw new Error(`Others see ${JSON.stringify(published)}`);
  }
});

browserTest("a refused file and a failure leave the draft as it was", async (app) => {
  const anna = await app.openMember("anna");
  await button(anna, "Новый статус").click();
  await words(anna).fill("Расписание");
  await pick(anna, "Галерея", { name: "a.gif", mimeType: "image/gif", buffer: Buffer.from("GIF89a") });
  await anna.getByRole("alert").filter({ hasText: "можно приложить фото" }).waitFor();
  // The refused file still stands in the draft and blocks publishing, even though there are words.
  // Removing it is enough to free the button.
  await anna.getByRole("button", { name: "Опубликовать", disabled: true }).waitFor();
  await button(anna, "Убрать файл").click();

  app.expectErrors(/503/);
  // One failure only: the second press, with nothing typed again, has to publish the same draft.
  await app.demo("/demo/rules", { method: "POST", path: "/chat/statuses", status: 503, times: 1 });
  await button(anna, "Опубликовать").click();
  await anna.getByText("Сервер временно недоступен. Попробуйте позже.").waitFor();
  await button(anna, "Опубликовать").click();
  await words(anna).waitFor({ state: "detached" });
});

browserTest("what ends after its sheet has closed leaves the next one alone", async (app) => {
  const anna = await app.openMember("anna");
  // Needs an open sheet and a delayed answer, or the busy button might be gone before it is seen.
  // It ends with a new sheet open while the first request is still under way.
  const publishAndLeave = async (text: string) => {
    await words(anna).fill(text);
    await button(anna, "Опубликовать").click();
    await button(anna, "Публикуем").waitFor();
    await button(anna, "Закрыть").last().click();
    await words(anna).waitFor({ state: "detached" });
    await button(anna, "Новый статус").click();
  };

  await app.demo("/demo/rules", { method: "POST", path: "/chat/statuses", delayMs: 2500, times: 1 });
  await button(anna, "Новый статус").click();
  await publishAndLeave("Первый");
  await words(anna).fill("Второй");
  // Asks the server itself, since the sheet that sent the first status is no longer there to show
  // the outcome.
  const seen = async () => JSON.stringify(await publishedByAnna(app)).includes("Первый");
  while (!(await seen())) await anna.waitForTimeout(200);
  // Gives the late answer time to reach the app, where it could wrongly clear or close the second
  // draft.
  await anna.waitForTimeout(500);
  if ((await words(anna).inputValue()) !== "Второй") throw new Error("The next draft is lost");

  app.expectErrors(/503/);
  await app.demo("/demo/rules", {
    method: "POST",
    path: "/chat/statuses",
    status: 503,
    delayMs: 1500,
    times: 1,
  });
  await publishAndLeave("Второй");
  // The failure is told although the sheet it belongs to has closed and another one is open.
  await anna.getByText("Не удалось опубликовать статус").waitFor();
});

browserTest("a call takes nothing of what was written", async (app) => {
  const anna = await app.openMember("anna");
  const ivan = await app.openMember("ivan", { path: "/chat/anna-ivan" });
  await button(anna, "Новый статус").click();
  await words(anna).fill("Рецепт на полстраницы");
  await call(ivan);
  await decline(anna);
  // The call takes the sheet away without the member closing it, so the draft has to survive.
  await words(anna).waitFor({ state: "detached" });
  await button(anna, "Новый статус").click();
  if ((await words(anna).inputValue()) !== "Рецепт на полстраницы") throw new Error("The draft is lost");
  // Here the member closes the sheet, which gives the draft up: the next one has to start empty.
  await button(anna, "Закрыть").last().click();
  await words(anna).waitFor({ state: "detached" });
  await button(anna, "Новый статус").click();
  if ((await words(anna).inputValue()) !== "") throw new Error("The member had left that draft");
});
