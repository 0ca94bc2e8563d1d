/*
 * Checks how a call's screen gets along with the screens around it: an open menu, the room, other
 * tabs and the questionnaire. Members who take part in a call are opened with openPhone, whose
 * records of tracks and connections areAtRest reads at the end. Where only one side matters, the
 * demo portal places the call in Ivan's name and no second window is opened.
 */
import { browserTest } from "./browser-test";
import { answer, areAtRest, call, hangUp, openPhone, shows, talk } from "./call-page";
import { button, message } from "./chat-page";
import { followLink } from "./follow-link";

import { isRecord } from "@/demo-portal/server/exchange";

browserTest(
  "a call closes the menu that it finds open, and its screen can be left for a while",
  async (app) => {
    const anna = await openPhone(app, "anna", { path: "/chat/anna-ivan" });
    const ivan = await openPhone(app, "ivan", { path: "/chat/anna-ivan" });
    const menu = ivan.getByRole("dialog");
    // A press held for 800 ms opens the message's menu; a short click would not do.
    await message(ivan, "Иван, вы завтра будете в храме?").click({ delay: 800 });
    await menu.waitFor();

    await call(anna);
    await menu.waitFor({ state: "detached" });
    await answer(ivan);
    await talk(anna, ivan);

    // The button's name carries the running time, so matching it also shows that the call goes on.
    const wayBack = ivan.getByRole("button", { name: /^Вернуться к звонку, 0:\d\d$/ });
    await ivan.goBack();
    await wayBack.click();
    // The button belongs to the other screens, so its going means that the call's own screen is
    // back.
    await wayBack.waitFor({ state: "detached" });
    await hangUp(ivan);
    await button(ivan, "Закрыть").click();
    await button(ivan, "Аудиозвонок").waitFor();
    await areAtRest(anna, ivan);
  },
);

browserTest("the way back into a call covers nothing else that can be pressed", async (app) => {
  const anna = await openPhone(app, "anna");
  await button(anna, "Новая беседа").waitFor();
  await app.demo("/demo/call", { fromUserId: "ivan", toUserId: "anna", kind: "audio" });
  await answer(anna);
  await button(anna, "Завершить звонок").waitFor();
  await anna.goBack();
  await anna.getByRole("button", { name: /^Вернуться к звонку/ }).waitFor();
  // A trial does every check of a click, including that nothing covers the button, but doesn't
  // press it.
  await button(anna, "Новая беседа").click({ trial: true });
  await followLink(anna, "/union/connections");
  await anna.getByRole("tab", { name: "Подборки" }).click({ trial: true });
  await anna.getByRole("button", { name: /^Вернуться к звонку/ }).click();
  await hangUp(anna);
});

browserTest("whoever still owes the questionnaire can end the call they answered", async (app) => {
  // Oleg has to have accepted a conversation with Ivan before the call, so the room, its first
  // message and the acceptance are made through the portal.
  const room = await app.as("ivan", "POST", "/chat/conversations", { kind: "direct", userId: "oleg" });
  const id = isRecord(room) ? String(room.id) : "";
  await app.as("ivan", "POST", `/chat/conversations/${id}/messages`, { body: "Добрый день" });
  await app.as("oleg", "POST", `/chat/conversations/${id}/accept`);

  const oleg = await openPhone(app, "oleg");
  await shows(oleg, "Немного о вас");
  await app.demo("/demo/call", { fromUserId: "ivan", toUserId: "oleg", kind: "audio" });
  await answer(oleg);
  await hangUp(oleg);
  await button(oleg, "Закрыть").click();
  // Ending the call brings Oleg back to the questionnaire, which he still hasn't filled in.
  await shows(oleg, "Немного о вас");
  await areAtRest(oleg);
});

// Registers one test for /call/over and one for /group-call/over.
for (const screen of ["call", "group-call"]) {
  browserTest(`the page of a ${screen} that is over gives way to the questionnaire`, async (app) => {
    const oleg = await app.openMember("oleg", { path: `/${screen}/over` });
    await shows(oleg, "Немного о вас");
  });
}
