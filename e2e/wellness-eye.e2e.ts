import assert from "node:assert/strict";

import type { Page } from "playwright-core";

import { browserTest } from "./browser-test";
import type { TestApp } from "./test-app";

/**
 * Chromium has no voices here. This one takes a moment for each phrase, and writes down what was heard to its end.
 */
async function giveVoice(page: Page, languages: string[] = ["ru-RU"]): Promise<void> {
  await page.context().addInitScript((langs) => {
    const spoken: string[] = [];
    const voice = {
      saying: null as { utterance: SpeechSynthesisUtterance; timer: number } | null,
      end(kind: "end" | "error") {
        const ended = this.saying;
        this.saying = null;
        if (!ended) return;
        clearTimeout(ended.timer);
        if (kind === "end") spoken.push(ended.utterance.text);
        ended.utterance.dispatchEvent(new Event(kind));
      },
      getVoices() {
        return langs.map((lang) => ({ lang }));
      },
      cancel() {
        this.end("error");
      },
      speak(utterance: SpeechSynthesisUtterance) {
        if (this.saying) spoken.push("две фразы сразу");
        this.saying = { utterance, timer: window.setTimeout(() => this.end("end"), 300) };
      },
    };
    Object.defineProperty(window, "speechSynthesis", { value: voice });
    Object.defineProperty(window, "spokenPhrases", { value: spoken });
  }, languages);
}

const heard = (page: Page): Promise<string[]> =>
  page.evaluate(() => {
    const spoken: unknown = Reflect.get(window, "spokenPhrases");
    return Array.isArray(spoken) ? spoken.map(String) : [];
  });

/** Waits for a phrase that is spoken after the first `from` ones; gives their number then. */
async function hear(page: Page, phrase: string, from = 0): Promise<number> {
  await page.waitForFunction(
    ({ phrase, from }) => {
      const spoken: unknown = Reflect.get(window, "spokenPhrases");
      return Array.isArray(spoken) && spoken.slice(from).some((text) => String(text).includes(phrase));
    },
    { phrase, from },
  );
  return (await heard(page)).length;
}

async function openReader(app: TestApp, languages?: string[]): Promise<Page> {
  const page = await app.openMember("anna", { path: "/settings" });
  await giveVoice(page, languages);
  await page.context().grantPermissions(["camera"], { origin: app.origin });
  await page.goto(`${app.origin}/wellness/eye`);
  await hear(page, "Третий глаз включён");
  return page;
}

browserTest("the reader is used by ear and by the names of its controls alone", async (app) => {
  const page = await openReader(app);
  const button = (name: string) => page.getByRole("button", { name, exact: true });
  const mode = (name: string) => page.getByRole("radio", { name: `Режим ${name}`, exact: true });
  await hear(page, "Автобус");

  let count = (await heard(page)).length;
  await mode("Магазин").press("Enter");
  count = await hear(page, "Магазин. Поднесите товар", count);
  await mode("Магазин")
    .and(page.getByRole("radio", { checked: true }))
    .waitFor();
  await app.request("POST", "/wellness/eye/look");

  // The chosen mode once more: announced again, and it goes on looking.
  await mode("Магазин").press("Enter");
  count = await hear(page, "Магазин. Поднесите товар", count);
  await button("Спросить сейчас").press("Enter");
  count = await hear(page, "", count);

  // Away for a moment, as for a look at the time.
  await app.leaveAndReturn(page);
  count = await hear(page, "", count);

  await button("Пауза").press("Enter");
  count = await hear(page, "Пауза.", count);
  await button("Темп").press("Enter");
  count = await hear(page, "Быстрая речь", count);
  await button("Продолжить").press("Enter");
  count = await hear(page, "Продолжаю.", count);

  await mode("Вокруг").press("Enter");
  count = await hear(page, "Вокруг. Нажмите большую кнопку", count);
  await button("Что вокруг?").press("Enter");
  await hear(page, "", count);

  await button("Назад").press("Enter");
  await button("Спросить сейчас").waitFor({ state: "hidden" });
  const all = await heard(page);
  assert.ok(!all.includes("две фразы сразу"), all.join("\n"));
});

browserTest("the reader falls silent while the phone rings", async (app) => {
  const page = await openReader(app);
  await hear(page, "Автобус");
  await app.demo("/demo/call", { fromUserId: "ivan", toUserId: "anna", kind: "audio" });
  const decline = page.getByRole("button", { name: /^Отклонить/ });
  await decline.waitFor();
  const { length: count } = await heard(page);
  await page.waitForTimeout(5000);
  assert.equal((await heard(page)).length, count);
  await decline.click();
  await hear(page, "", count);
});

browserTest("a server that fails is told of, and a missing voice is shown", async (app) => {
  app.expectErrors(/Failed to load resource/);
  const page = await openReader(app, ["en-US"]);
  await page.getByText("На телефоне нет русского голоса").waitFor();
  await app.demo("/demo/rules", { path: "/wellness/eye/look", status: 503 });
  await hear(page, "Сервер не отвечает. Пробую снова.");
});
