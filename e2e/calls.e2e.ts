import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";
import {
  answer,
  areAtRest,
  call,
  decline,
  hangUp,
  openPhone,
  receives,
  receivesSilence,
  shows,
  talk,
} from "./call-page";
import { button } from "./chat-page";
import type { TestApp } from "./test-app";

/** Anna in their room, Ivan wherever the app starts. */
const openBoth = (app: TestApp): Promise<[Page, Page]> =>
  Promise.all([openPhone(app, "anna", { path: "/chat/anna-ivan" }), openPhone(app, "ivan")]);

browserTest("two members talk, and both the chat and the list of calls tell of it", async (app) => {
  const [anna, ivan] = await openBoth(app);
  await call(anna);
  await answer(ivan);
  await talk(anna, ivan);

  await button(anna, "Выключить микрофон").click();
  await receivesSilence(ivan);
  await receives(anna);
  await button(anna, "Включить микрофон").click();
  await receives(ivan);

  await hangUp(ivan);
  await Promise.all([shows(anna, "Звонок завершён"), shows(ivan, "Звонок завершён")]);
  await areAtRest(anna, ivan);

  await shows(anna, /^Аудиозвонок · \d+ с$/);
  await ivan.getByRole("tab", { name: "Звонки" }).click();
  await shows(ivan, "входящий · завершён");
});

browserTest("two members see each other until one turns the camera off", async (app) => {
  const [anna, ivan] = await openBoth(app);
  await call(anna, "Видеозвонок");
  await answer(ivan);
  await talk(anna, ivan);
  await Promise.all([receives(anna, "pictures"), receives(ivan, "pictures")]);

  await button(ivan, "Выключить камеру").click();
  await shows(anna, "Камера выключена");
  await button(ivan, "Включить камеру").click();
  await anna.getByText("Камера выключена").waitFor({ state: "detached" });
  await receives(anna, "pictures");
  await button(anna, "Сменить камеру").click();
  await receives(ivan, "pictures");

  await hangUp(anna);
  await areAtRest(anna, ivan);
});

browserTest(
  "a call that comes to nothing says why, and leaves nothing on",
  async (app) => {
    const [anna, ivan] = await openBoth(app);
    const close = () => button(anna, "Закрыть").click();
    app.expectErrors(/409/);

    await call(anna);
    await decline(ivan);
    await shows(anna, "Собеседник отклонил звонок");
    await areAtRest(anna, ivan);
    await close();

    await call(anna);
    await button(ivan, "Ответить на звонок").waitFor();
    await hangUp(anna);
    await shows(anna, "Звонок отменён");
    await button(ivan, "Ответить на звонок").waitFor({ state: "detached" });
    await areAtRest(anna, ivan);
    await close();

    await call(anna);
    await shows(anna, "Не ответили");
    await areAtRest(anna, ivan);
    await close();

    await app.as("maria", "POST", "/chat/calls", { conversationId: "ivan-maria", kind: "audio" });
    await button(anna, "Аудиозвонок").click();
    await shows(anna, "Собеседник занят другим звонком");
    await areAtRest(anna);

    for (const outcome of ["отклонён", "отменён", "пропущен"]) await shows(anna, `Аудиозвонок · ${outcome}`);
    await ivan.getByRole("tab", { name: "Звонки" }).click();
    for (const outcome of ["отклонён", "отменён", "пропущен"]) await shows(ivan, `входящий · ${outcome}`);
  },
  { ringMs: 6000 },
);

browserTest("one window is enough to try a call", async (app) => {
  const anna = await openPhone(app, "anna", { path: "/chat/anna-nadezhda" });
  await call(anna, "Видеозвонок");
  await Promise.all([receives(anna), receives(anna, "pictures")]);
  await hangUp(anna);
  await areAtRest(anna);

  await app.demo("/demo/call", { fromUserId: "maria", toUserId: "anna", kind: "audio" });
  await answer(anna);
  await receives(anna);
  await hangUp(anna);
  await areAtRest(anna);
});
