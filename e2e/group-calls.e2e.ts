import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { areAtRest, openPhone, receives, shows } from "./call-page";
import { button } from "./chat-page";
import { enter, hearEachOther, leave, openGroup, person } from "./group-call-page";

const close = (page: Page) => button(page, "Закрыть").click();
const callPathOf = (page: Page) => `/chat/group-calls/${new URL(page.url()).pathname.split("/").at(-1)}`;

browserTest("three members hear each other, also when two come at once", async (app) => {
  const { anna, ivan, maria } = await openGroup(app);
  await enter(anna);
  await Promise.all([enter(ivan), enter(maria)]);
  await hearEachOther(anna, ivan, maria);
  await person(anna, /^Иван Петров, говорит$/).waitFor();
  await button(ivan, "Выключить микрофон").click();
  await person(anna, /^Иван Петров, микрофон выключен$/).waitFor();
  await button(ivan, "Включить микрофон").click();

  await leave(anna);
  await areAtRest(anna);
  await hearEachOther(ivan, maria);
  await leave(ivan);
  await leave(maria);
  await areAtRest(ivan, maria);
  await close(anna);
  await shows(anna, /^Групповой.звонок.*3.участника$/);
});

browserTest("whoever comes back is heard again, though nothing tells of it", async (app) => {
  const { anna, ivan, maria } = await openGroup(app);
  await Promise.all([enter(anna), enter(ivan), enter(maria)]);
  await app.demo("/demo/stream", { userId: "anna", action: "silence" });
  await leave(maria);
  await areAtRest(maria);
  await close(maria);
  await enter(maria);
  await hearEachOther(anna, ivan, maria);
  await app.demo("/demo/stream", { action: "resume" });
  await maria.reload();
  await hearEachOther(anna, ivan, maria);
});

browserTest("cameras and a screen are seen, as many as there are places", async (app) => {
  const { anna, ivan, maria } = await openGroup(app, "yan");
  await enter(anna);
  await Promise.all([enter(ivan), enter(maria)]);
  await Promise.all([button(anna, "Включить камеру").click(), button(ivan, "Показать экран").click()]);
  await shows(anna, "Иван Петров показывает экран");
  await Promise.all([anna, ivan, maria].map((page) => receives(page, "pictures")));

  app.expectErrors(/409/);
  await app.as("yan", "POST", `${callPathOf(anna)}/join`);
  await app.as("yan", "POST", `${callPathOf(anna)}/state`, { video: true });
  await maria.getByRole("button", { name: /^Включить камеру нельзя/ }).click();
  await shows(maria, "В групповом видео могут участвовать трое");
  await maria.getByRole("button", { name: /^Показать экран нельзя/ }).click();
  await shows(maria, "Экран показывает Иван Петров");

  await button(ivan, "Остановить показ").click();
  await button(maria, "Включить камеру").click();
  await person(anna, /^Мария Орлова(, говорит)?$/).waitFor();
  await button(anna, "Выключить камеру").click();
  await Promise.all([anna, ivan].map((page) => receives(page, "pictures")));
  await Promise.all([anna, ivan, maria].map(leave));
  await areAtRest(anna, ivan, maria);
});

browserTest("whatever ends a call, nothing of it stays on", async (app) => {
  app.expectErrors(/Failed to load resource/);
  const { anna, ivan, maria } = await openGroup(app);
  await enter(anna);
  await Promise.all([enter(ivan), enter(maria)]);
  await Promise.all([anna, ivan, maria].map((page) => button(page, "Включить камеру").click()));
  await Promise.all([anna, ivan, maria].map((page) => receives(page, "pictures")));

  // Put out by the server.
  await app.demo("/demo/state", { dropParticipant: "maria" });
  await shows(maria, "Звонок завершён");
  await areAtRest(maria);

  // Signed out: nobody waits for a ghost.
  await ivan.evaluate(() => {
    window.history.pushState(null, "", "/services");
    window.dispatchEvent(new PopStateEvent("popstate"));
  });
  await button(ivan, "Выйти").click();
  await person(anna, /^Иван Петров/).waitFor({ state: "detached" });
  await areAtRest(ivan);

  // Out of reach for too long.
  await app.demo("/demo/rules", { path: `${callPathOf(anna)}/heartbeat`, drop: true });
  for (let returns = 0; returns < 3; returns += 1) await app.leaveAndReturn(anna);
  await shows(anna, "Связь с порталом пропала — вас вывели из звонка");
  await areAtRest(anna);
  await close(anna);

  // No microphone: the place is given back.
  await maria.evaluate(() => {
    navigator.mediaDevices.getUserMedia = () => Promise.reject(new DOMException("", "NotAllowedError"));
  });
  await close(maria);
  await maria.getByRole("button", { name: /^Присоединиться к звонку/ }).click();
  await shows(maria, /^Нет доступа к микрофону/);
  await areAtRest(maria);
});

browserTest("one window is enough to try a group call", async (app) => {
  const anna = await openPhone(app, "anna", { path: "/chat/thursday" });
  await enter(anna);
  await person(anna, /^Надежда Белова, говорит$/).waitFor();
  await button(anna, "Включить камеру").click();
  await receives(anna, "pictures");
  await leave(anna);
  await areAtRest(anna);

  const ivan = await openPhone(app, "ivan", { path: "/chat/kirtan" });
  await enter(ivan);
  await Promise.all([receives(ivan), receives(ivan, "pictures")]);
  await leave(ivan);
  await areAtRest(ivan);
});

browserTest("a narrow phone has room for every button of the call", async (app) => {
  const width = 320;
  const anna = await openPhone(app, "anna", { path: "/chat/thursday" });
  await anna.setViewportSize({ width, height: 640 });
  await enter(anna);
  await button(anna, "Включить камеру").click();
  await button(anna, "Перевернуть камеру").waitFor();
  const first = await button(anna, "Выключить микрофон").boundingBox();
  const last = await button(anna, "Выйти из звонка").boundingBox();
  assert(first && first.x >= 0 && last && last.x + last.width <= width);
});
