import type { Page } from "playwright-core";

import type { TestApp } from "./test-app";

/** Anna's window, once pushes reach it. */
export async function openRegistered(app: TestApp, path = "/"): Promise<Page> {
  const page = await app.openMember("anna", { path });
  await Promise.all([
    page.waitForResponse(/demo.pushes/),
    page.waitForResponse((reply) => reply.request().method() === "POST" && /devices$/.test(reply.url())),
  ]);
  return page;
}

export const pushToAnna = (app: TestApp, title: string, url: string) =>
  app.demo("/demo/push", {
    userId: "anna",
    notification: { title, body: "Подробности внутри" },
    data: { url },
  });
