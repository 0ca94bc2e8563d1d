import type { Page } from "playwright-core";

import { type Figure, medianOf, milliseconds } from "./figures";

import { answer, areAtRest, call, hangUp, openPhone } from "@/e2e/call-page";
import { button } from "@/e2e/chat-page";
import { TestApp } from "@/e2e/test-app";

const RUNS = 7;

export async function measure(): Promise<Figure[]> {
  const app = await TestApp.start();
  const anna = await openPhone(app, "anna", { path: "/chat/anna-ivan" });
  const ivan = await openPhone(app, "ivan");
  const pages = [anna, ivan];

  /** From the press that accepts a call until both have played the first sound of each other. */
  const connect = async () => {
    await call(anna);
    await button(ivan, "Ответить на звонок").waitFor();
    const accepted = ivan.evaluate(
      () =>
        new Promise<number>((done) =>
          addEventListener("click", () => done(Date.now()), { once: true, capture: true }),
        ),
    );
    const heard = pages.map(firstSound);
    await answer(ivan);
    const time = Math.max(...(await Promise.all(heard))) - (await accepted);
    await hangUp(anna);
    await areAtRest(...pages);
    await Promise.all(pages.map((page) => button(page, "Закрыть").click()));
    return time;
  };
  await connect();
  const time = await medianOf(RUNS, connect);
  await app.close();
  return [{ what: "From accepting a call to the first sound", value: milliseconds(time) }];
}

function firstSound(page: Page): Promise<number> {
  return page.evaluate(
    () =>
      new Promise<number>((done) => {
        const timer = setInterval(() => {
          const open = window.callConnections.find(({ connectionState }) => connectionState === "connected");
          if (!open?.getReceivers().some((receiver) => receiver.getSynchronizationSources().length > 0))
            return;
          clearInterval(timer);
          done(Date.now());
        }, 5);
      }),
  );
}
