import type { Page } from "playwright-core";

import { button } from "./chat-page";
import type { TestApp, WindowOptions } from "./test-app";

/** The browser's own microphone, a stand-in, beeps once a second. */
const LONGER_THAN_A_BEEP_MS = 1300;
/** More comes within a second of whoever speaks. */
export const INAUDIBLE = 0.001;
const ARRIVAL_LIMIT_MS = 10_000;

declare global {
  interface Window {
    /** Everything that calls have opened in this page. */
    callTracks: MediaStreamTrack[];
    callConnections: RTCPeerConnection[];
  }
}

/** Runs inside the page. */
function watchCalls(): void {
  window.callTracks = [];
  window.callConnections = [];
  const { mediaDevices } = navigator;
  for (const source of ["getUserMedia", "getDisplayMedia"] as const) {
    const capture = mediaDevices[source].bind(mediaDevices);
    mediaDevices[source] = async (wish) => {
      const stream = await capture(wish);
      window.callTracks.push(...stream.getTracks());
      return stream;
    };
  }
  window.RTCPeerConnection = new Proxy(RTCPeerConnection, {
    construct(target, [configuration]) {
      const connection = new target(configuration);
      window.callConnections.push(connection);
      return connection;
    },
  });
}

/** A member's window that remembers the microphones, cameras, screens and connections it has opened. */
export async function openPhone(app: TestApp, name: string, options?: WindowOptions): Promise<Page> {
  const page = await app.openMember(name, options);
  await page.addInitScript(watchCalls);
  await page.evaluate(watchCalls);
  return page;
}

/** Presses the button in the header of the room. */
export async function call(page: Page, kind: "Аудиозвонок" | "Видеозвонок" = "Аудиозвонок"): Promise<void> {
  await button(page, kind).click();
  await shows(page, "Вызов…");
}

export const answer = (page: Page) => button(page, "Ответить на звонок").click();
export const decline = (page: Page) => button(page, "Отклонить звонок").click();
export const hangUp = (page: Page) => button(page, "Завершить звонок").click();

/** The screens beneath keep their texts. */
export const shows = (page: Page, text: string | RegExp, timeout?: number) =>
  page.getByText(text).filter({ visible: true }).first().waitFor({ timeout });

/** How much sound of the other side the page has played so far, or how many of its pictures it has drawn. */
function received(page: Page, what: "sound" | "pictures"): Promise<number> {
  return page.evaluate(async (wanted) => {
    let sum = 0;
    for (const connection of window.callConnections) {
      (await connection.getStats()).forEach((entry) => {
        if (entry.type !== "inbound-rtp") return;
        sum += (wanted === "sound" ? entry.totalAudioEnergy : entry.framesDecoded) ?? 0;
      });
    }
    return sum;
  }, what);
}

/** Waits until more of it comes than has come so far. */
export async function receives(page: Page, what: "sound" | "pictures" = "sound"): Promise<void> {
  const before = await received(page, what);
  for (const startedAt = Date.now(); (await received(page, what)) <= before; await page.waitForTimeout(100)) {
    if (Date.now() - startedAt > ARRIVAL_LIMIT_MS)
      throw new Error(`No more ${what} came from the other side`);
  }
}

/** Waits until the other side can't be heard any more. */
export async function receivesSilence(page: Page): Promise<void> {
  for (let before = NaN, tries = 0; ; tries += 1) {
    const now = await received(page, "sound");
    if (now - before < INAUDIBLE) return;
    if (tries > 5) throw new Error("The other side can still be heard");
    before = now;
    await page.waitForTimeout(LONGER_THAN_A_BEEP_MS);
  }
}

/** Both talk, and each hears the other. */
export async function talk(one: Page, other: Page, timeout?: number): Promise<void> {
  await Promise.all([one, other].map((page) => shows(page, /^0:\d\d$/, timeout)));
  await Promise.all([receives(one), receives(other)]);
}

/** Waits until no microphone, camera or screen is on, no connection open, and nothing plays. */
export async function areAtRest(...pages: Page[]): Promise<void> {
  const isAtRest = () =>
    window.callTracks.every(({ readyState }) => readyState === "ended") &&
    window.callConnections.every(({ connectionState }) => connectionState === "closed") &&
    Array.from(document.querySelectorAll<HTMLMediaElement>("audio, video")).every(
      (player) => player.srcObject === null,
    );
  await Promise.all(pages.map((page) => page.waitForFunction(isAtRest)));
}
