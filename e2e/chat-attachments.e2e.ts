import type { Page } from "playwright-core";

import { drawPng } from "@/demo-portal/media/png";

import { browserTest } from "./browser-test";
import { button, message, write } from "./chat-page";

const ROOM = "/chat/anna-ivan";

type ChosenFile = { name: string; mimeType: string; buffer: Buffer };

const photo = (name: string): ChosenFile => ({
  name,
  mimeType: "image/png",
  buffer: drawPng(64, 48, (x, y) => [255 * x, 255 * y, 128]),
});
const timetable: ChosenFile = {
  name: "Расписание.txt",
  mimeType: "text/plain",
  buffer: Buffer.from("Суббота, 10:00"),
};

async function attach(page: Page, source: string, files: ChosenFile[]): Promise<void> {
  await button(page, "Вложение").click();
  const chosen = page.waitForEvent("filechooser");
  await button(page, source).click();
  await (await chosen).setFiles(files);
}

browserTest("photos and a document arrive together, after a second try too", async (app) => {
  const anna = await app.openMember("anna", { path: ROOM });
  const ivan = await app.openMember("ivan", { path: ROOM });

  await attach(anna, "Фото из галереи", [photo("a.png"), photo("b.png")]);
  await button(anna, "Убрать вложение").nth(1).waitFor();

  app.expectErrors(/503/);
  await app.demo("/demo/rules", { path: "/chat/conversations/anna-ivan/uploads", status: 503, times: 1 });
  await attach(anna, "Файл", [timetable]);
  await anna.getByText("Файл не загрузился").waitFor();
  await button(anna, "Повторить загрузку").click();
  await anna.getByText(timetable.name).waitFor();

  await write(anna, "Вот снимки и расписание");
  for (const page of [anna, ivan]) {
    await message(page, "Вот снимки и расписание").waitFor();
    await page.getByText(timetable.name).waitFor();
    await page.getByRole("img", { name: "Фото" }).nth(1).waitFor();
  }
  await ivan.waitForFunction(() =>
    Array.from(document.querySelectorAll<HTMLImageElement>("[aria-label=Фото] img, img[alt=Фото]")).every(
      ({ naturalWidth }) => naturalWidth === 64,
    ),
  );
  await button(anna, "Убрать вложение").waitFor({ state: "detached" });
});
