import type { Page } from "playwright-core";

import { type Figure, medianOf, milliseconds } from "./figures";

import { answer, areAtRest, call, hangUp, openPhone } from "@/e2e/call-page";
import { button } from "@/e2e/chat-page";
import { enter, joinButton, leave, openGroup } from "@/e2e/group-call-page";
import { TestApp } from "@/e2e/test-app";

const RUNS = 7;

export async function measure(): Promise<Figure[]> {
  const [accepting, [two, four]] = [await acceptingTime(), await joiningTimes()];
  return [
    { what: "From accepting a call to the first sound", value: milliseconds(accepting) },
    {
      what: "From joining a group call to hearing all",
      value: `${milliseconds(two)} of 2, ${milliseconds(four)} of 4`,
    },
  ];
}

/** From the press that accepts a call until both have played the first sound of each other. */
async function acceptingTime(): Promise<number> {
  const app = await TestApp.start();
  const anna = await openPhone(app, "anna", { path: "/chat/anna-ivan" });
  const ivan = await openPhone(app, "ivan");
  const pages = [anna, ivan];
  const connect = async () => {
    await call(anna);
    await button(ivan, "Ответить на звонок").waitFor();
    const accepted = nextPress(ivan);
    const heard = pages.map((page) => firstSound(page));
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
  return time;
}

/** From the press that joins a group call until the member has played the first sound of each of the others. */
async function joiningTimes(): Promise<[two: number, four: number]> {
  const app = await TestApp.start();
  const { id, anna, ivan, maria } = await openGroup(app, "yan");
  const yan = await openPhone(app, "yan", { path: `/chat/${id}` });
  const join = async (others: number) => {
    await joinButton(yan).waitFor();
    const joined = nextPress(yan);
    const heard = firstSound(yan, others);
    await enter(yan);
    const time = (await heard) - (await joined);
    await leave(yan);
    await areAtRest(yan);
    await button(yan, "Закрыть").click();
    return time;
  };
  await enter(anna);
  await join(1);
  const two = await medianOf(RUNS, () => join(1));
  await Promise.all([enter(ivan), enter(maria)]);
  const four = await medianOf(RUNS, () => join(3));
  await app.close();
  return [two, four];
}

function nextPress(page: Page): Promise<number> {
  return page.evaluate(
    () =>
      new Promise<number>((done) =>
        addEventListener("click", () => done(Date.now()), { once: true, capture: true }),
      ),
  );
}

/** When so many others can be heard. */
function firstSound(page: Page, others = 1): Promise<number> {
  return page.evaluate(
    (wanted) =>
      new Promise<number>((done) => {
        const timer = setInterval(() => {
          const heard = window.callConnections.filter(
            (connection) =>
              connection.connectionState === "connected" &&
              connection.getReceivers().some((receiver) => receiver.getSynchronizationSources().length > 0),
          );
          if (heard.length < wanted) return;
          clearInterval(timer);
          done(Date.now());
        }, 5);
      }),
    others,
  );
}
