import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";
import { button } from "./chat-page";
import type { TestApp } from "./test-app";

declare global {
  interface Window {
    /** The speed of each sound that was heard to its end. */
    heardAt: number[];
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
    HTMLMediaElement.prototype.play = function () {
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
  await anna.getByText("0:01").waitFor();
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
