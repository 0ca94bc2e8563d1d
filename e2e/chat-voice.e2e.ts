import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { button } from "./chat-page";
import type { TestApp } from "./test-app";

declare global {
  interface Window {
    /** The speed of each sound that was heard to its end. */
    heardAt: number[];
    sounds: HTMLMediaElement[];
    microphones: MediaStreamTrack[];
    microphonePrompt: "allowed" | "denied" | "open";
    /** Closes an open prompt with a yes. */
    allowMicrophone?: () => void;
  }
}

/** A page that remembers every microphone it has opened and every sound it has played to the end. */
async function openPage(app: TestApp, name: string, path = "/"): Promise<Page> {
  const page = await app.openMember(name, { path });
  await page.waitForLoadState();
  await page.evaluate(() => {
    const { mediaDevices } = navigator;
    const open = mediaDevices.getUserMedia.bind(mediaDevices);
    window.microphones = [];
    window.microphonePrompt = "allowed";
    mediaDevices.getUserMedia = async (constraints) => {
      if (window.microphonePrompt === "denied") throw new DOMException("Denied", "NotAllowedError");
      if (window.microphonePrompt === "open") {
        await new Promise<void>((resolve) => (window.allowMicrophone = resolve));
      }
      const stream = await open(constraints);
      window.microphones.push(...stream.getTracks());
      return stream;
    };
    const { play } = HTMLMediaElement.prototype;
    window.heardAt = [];
    window.sounds = [];
    HTMLMediaElement.prototype.play = function () {
      window.sounds.push(this);
      this.onended = () => window.heardAt.push(this.playbackRate);
      return play.call(this);
    };
  });
  return page;
}

const record = (page: Page) => button(page, "Записать голосовое");
const microphoneIsOn = (page: Page) =>
  page.waitForFunction(() => window.microphones.at(-1)?.readyState === "live");
const microphoneIsOff = (page: Page) =>
  page.waitForFunction(() => window.microphones.every(({ readyState }) => readyState === "ended"));

browserTest("a voice message is recorded, sent and played at three speeds", async (app) => {
  const anna = await openPage(app, "anna", "/chat/anna-maria");
  const maria = await openPage(app, "maria", "/chat/anna-maria");

  await record(anna).dblclick();
  await anna.getByText("0:01", { exact: true }).waitFor();
  await microphoneIsOn(anna);
  await button(anna, "Остановить и отправить запись").click();
  await button(maria, "Слушать").waitFor();
  await microphoneIsOff(anna);

  for (const rate of [1, 1.5, 2]) {
    await button(maria, "Слушать").click();
    await maria.waitForFunction((speed) => window.heardAt.at(-1) === speed, rate);
    await button(maria, `Скорость ${rate}×, сменить`).click();
  }
});

browserTest("the microphone is off wherever the member goes, and nothing is sent", async (app) => {
  const page = await openPage(app, "anna");
  const openRoom = () => page.getByRole("button", { name: /^Чтение вслух/ }).click();
  const answerPrompt = (answer: Window["microphonePrompt"]) =>
    page.evaluate((prompt) => void (window.microphonePrompt = prompt), answer);
  const startRecording = async () => {
    await record(page).click();
    await button(page, "Отменить запись").waitFor();
    await microphoneIsOn(page);
  };

  await openRoom();
  await answerPrompt("open");
  await record(page).click();
  await page.waitForFunction(() => window.allowMicrophone);
  await page.goBack();
  await answerPrompt("allowed");
  await page.evaluate(() => window.allowMicrophone?.());
  await page.waitForFunction(() => window.microphones.length > 0);
  await microphoneIsOff(page);

  await openRoom();
  await startRecording();
  await page.goBack();
  await microphoneIsOff(page);

  await openRoom();
  await startRecording();
  await button(page, "Чтение вслух, 2 участника").click();
  await microphoneIsOff(page);
  await page.goBack();

  await startRecording();
  await setHidden(page, true);
  await microphoneIsOff(page);
  await setHidden(page, false);
  await page.getByText("Запись остановлена — приложение сворачивали").waitFor();

  await answerPrompt("denied");
  await record(page).click();
  await page.getByText("Нет доступа к микрофону").waitFor();
  await page.getByText("Сообщений пока нет. Напишите первым.").waitFor();
  await microphoneIsOff(page);
});

/** As when the member turns to another app. */
async function setHidden(page: Page, hidden: boolean): Promise<void> {
  await page.evaluate(
    (state) => {
      Object.defineProperty(document, "visibilityState", { configurable: true, value: state });
      document.dispatchEvent(new Event("visibilitychange"));
    },
    hidden ? "hidden" : "visible",
  );
}

browserTest("a call ends a recording, and a voice message falls silent for it", async (app) => {
  const anna = await openPage(app, "anna", "/chat/anna-maria");
  const maria = await openPage(app, "maria", "/chat/anna-maria");
  await record(anna).click();
  await anna.getByText("0:06", { exact: true }).waitFor();
  await button(anna, "Остановить и отправить запись").click();

  await record(maria).click();
  await microphoneIsOn(maria);
  await button(anna, "Аудиозвонок").click();
  await button(maria, "Отклонить звонок").waitFor();
  await microphoneIsOff(maria);
  await button(maria, "Отменить запись").waitFor({ state: "detached" });
  await button(maria, "Отклонить звонок").click();

  await button(anna, "Закрыть").click();
  await button(maria, "Слушать").click();
  await maria.waitForFunction(() => window.sounds.at(-1)?.paused === false);
  const voice = await maria.evaluateHandle(() => window.sounds.at(-1));
  await button(anna, "Аудиозвонок").click();
  await button(maria, "Ответить на звонок").waitFor();
  await maria.waitForFunction((sound) => sound?.paused && !sound.ended, voice);
  await button(maria, "Ответить на звонок").click();
  await microphoneIsOn(maria);
  await button(maria, "Завершить звонок").click();
  await microphoneIsOff(maria);
  await microphoneIsOff(anna);
});

browserTest("a finger that scrolls over a voice message leaves it silent, a touch starts it", async (app) => {
  const page = await openPage(app, "anna", "/chat/anna-ivan");
  const box = await button(page, "Слушать").last().boundingBox();
  assert(box);
  const bars = { x: box.x + 120, y: box.y + 12 };
  const touch = await page.context().newCDPSession(page);
  const send = (type: "touchStart" | "touchMove" | "touchEnd", y?: number) =>
    touch.send("Input.dispatchTouchEvent", { type, touchPoints: y === undefined ? [] : [{ x: bars.x, y }] });
  await send("touchStart", bars.y);
  for (let way = 5; way <= 50; way += 5) await send("touchMove", bars.y + way);
  await send("touchEnd");
  await page.waitForTimeout(300);
  assert.equal(await page.evaluate(() => window.sounds.length), 0);
  await page.touchscreen.tap(bars.x, bars.y);
  await page.waitForFunction(() => (window.sounds.at(-1)?.currentTime ?? 0) > 1);
});

browserTest("who hears the own voice message while it is being sent hears it to the end", async (app) => {
  const page = await openPage(app, "anna", "/chat/anna-maria");
  await record(page).click();
  await page.getByText("0:04", { exact: true }).waitFor();
  const path = "/chat/conversations/anna-maria/messages";
  await app.demo("/demo/rules", { method: "POST", path, delayMs: 1500 });
  await button(page, "Остановить и отправить запись").click();
  await button(page, "Слушать").click();
  await page.getByText(/отправляется/).waitFor({ state: "detached" });
  await page.waitForFunction(() => window.heardAt.length === 1);
});
