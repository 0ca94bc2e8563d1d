import type { EyeLookAnswer } from "../wellness-api";
import { EyeLoop } from "./eye-loop";
import { EYE_IDLE_PHRASE, EYE_WELCOME } from "./eye-rules";

import { ApiError } from "@/shell/api/api-client";

const BUS: EyeLookAnswer = { nothing: false, speech: "Автобус 45" };
const NOTHING: EyeLookAnswer = { nothing: true, speech: "" };
const PHRASE_MS = 1_000;
const CAMERA_FAILED = "Камера не запустилась. Закройте экран и откройте снова.";
const BAD_FRAME = "Кадр не получился. Пробую снова.";

let loop: EyeLoop;
let stopWatching: () => void;
/** All that was spoken, in order, without the welcome; one that was cut short is marked. */
let spoken: string[];
let looks: { mode: string; answer: (answer: EyeLookAnswer | Error) => void; signal: AbortSignal }[];
let endPhrase: (cutShort: boolean) => void;
let takeFrame: jest.Mock<Promise<string | null>, []>;
/** What the server answers at once; null leaves each look open. */
let answer: EyeLookAnswer | Error | null;
let cameraStarts: boolean;

/** Each phrase takes a second, and one at a time is spoken. */
function say(text: string): Promise<void> {
  endPhrase(true);
  const place = spoken.push(text) - 1;
  return new Promise((resolve) => {
    const timer = setTimeout(() => endPhrase(false), PHRASE_MS);
    endPhrase = (cutShort) => {
      clearTimeout(timer);
      if (cutShort) spoken[place] = `${text} ✂`;
      endPhrase = () => undefined;
      resolve();
    };
  });
}

const pass = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const here = { granted: true, focused: true, appActive: true };

beforeEach(async () => {
  jest.useFakeTimers();
  [spoken, looks, answer, cameraStarts] = [[], [], null, true];
  endPhrase = () => undefined;
  takeFrame = jest.fn(async () => "data:image/jpeg;base64,AA");
  loop = new EyeLoop({
    say,
    hush: () => endPhrase(true),
    confirmTap: () => undefined,
    look: ({ mode }, signal) =>
      new Promise((resolve, reject) => {
        const settle = (reply: EyeLookAnswer | Error) =>
          reply instanceof Error ? reject(reply) : resolve(reply);
        looks.push({ mode, signal, answer: settle });
        if (answer) settle(answer);
      }),
  });
  let run = 0;
  stopWatching = loop.view.subscribe(() => {
    const { cameraOn, cameraRun } = loop.view.get();
    if (!cameraOn || cameraRun === run) return;
    run = cameraRun;
    if (cameraStarts) setTimeout(() => loop.cameraReady(cameraRun, takeFrame), 50);
  });
  loop.setPresence(here);
  await pass(PHRASE_MS);
  expect(spoken).toEqual([expect.stringContaining(EYE_WELCOME)]);
  expect(looks).toHaveLength(0);
  await pass(500);
  expect(looks).toHaveLength(1);
  spoken.length = 0;
});

afterEach(async () => {
  stopWatching();
  loop.setPresence({ focused: false });
  await pass(0);
  expect(jest.getTimerCount()).toBe(0);
  jest.useRealTimers();
});

describe("goes on looking after", () => {
  test.each<[string, () => void | Promise<void>]>([
    ["the chosen mode was pressed again", () => loop.switchMode("transport")],
    [
      "the app was left for a moment",
      () => {
        loop.setPresence({ appActive: false });
        loop.setPresence({ appActive: true });
      },
    ],
    [
      "another screen lay over this one",
      async () => {
        loop.setPresence({ focused: false });
        await pass(60_000);
        loop.setPresence({ focused: true });
      },
    ],
    [
      "a pause",
      async () => {
        loop.togglePause();
        await pass(5_000);
        loop.togglePause();
      },
    ],
  ])("%s", async (_case, disturb) => {
    await disturb();
    looks[0]?.answer({ nothing: false, speech: "Устарело" });
    await pass(3_000);
    expect(looks).toHaveLength(2);
    looks[1]?.answer(BUS);
    await pass(0);
    expect(spoken.at(-1)).toBe("Автобус 45");
    expect(spoken).not.toContain("Устарело");
  });
});

test("says the same phrase again only after a while, and shows what it finds all the same", async () => {
  answer = BUS;
  looks[0]?.answer(BUS);
  await pass(19_000);
  expect(spoken).toEqual(["Автобус 45"]);
  expect(looks.length).toBeGreaterThan(8);
  await pass(3_000);
  expect(spoken).toEqual(["Автобус 45", "Автобус 45"]);
});

test("falls silent at once when its screen is left, and says nothing afterwards", async () => {
  looks[0]?.answer(BUS);
  await pass(100);
  loop.setPresence({ focused: false });
  loop.repeat();
  await pass(60_000);
  expect(spoken).toEqual(["Автобус 45 ✂"]);
  expect(looks).toHaveLength(1);
  expect(loop.view.get().cameraOn).toBe(false);
});

test("a picture that never comes holds up nothing for long, and a camera that gives none is started anew", async () => {
  takeFrame.mockImplementation(() => new Promise(() => undefined));
  looks[0]?.answer(NOTHING);
  await pass(1_500 + 15_000);
  expect(spoken).toEqual([BAD_FRAME]);
  const { cameraRun } = loop.view.get();
  await pass(PHRASE_MS + 4_000 + 15_000);
  expect(loop.view.get().cameraRun).toBe(cameraRun + 1);
  takeFrame.mockResolvedValue("data:image/jpeg;base64,AA");
  await pass(1_000);
  expect(looks).toHaveLength(2);
  expect(spoken).toEqual([BAD_FRAME]);
});

test("a camera that is taken away is told of at once", async () => {
  loop.cameraFailed(loop.view.get().cameraRun);
  looks[0]?.answer(BUS);
  await pass(30_000);
  expect(spoken).toEqual([CAMERA_FAILED]);
});

test("a camera that doesn't start is told of, and starts again when asked", async () => {
  cameraStarts = false;
  loop.setPresence({ appActive: false });
  loop.setPresence({ appActive: true });
  await pass(10_000);
  expect(spoken).toEqual([CAMERA_FAILED]);
  cameraStarts = true;
  answer = BUS;
  loop.askNow();
  await pass(1_000);
  expect(spoken.at(-1)).toBe("Автобус 45");
});

test.each([
  [new ApiError(429, "Рано", null), "Слишком часто. Подождите немного."],
  [new ApiError(413, "Велик", null), BAD_FRAME],
  [new ApiError(503, "Занят", null), "Сервер не отвечает. Пробую снова."],
  [new Error("Network"), "Нет связи с сервером. Пробую снова."],
])("tells once of a failure that goes on: %s", async (failure, phrase) => {
  answer = failure;
  looks[0]?.answer(failure);
  await pass(30_000);
  expect(spoken).toEqual([phrase]);
  expect(looks.length).toBeGreaterThan(5);
  answer = NOTHING;
  await pass(5_000);
  answer = failure;
  await pass(5_000);
  expect(spoken).toEqual([phrase, phrase]);
  loop.setPresence({ appActive: false });
  loop.setPresence({ appActive: true });
  await pass(5_000);
  expect(spoken).toEqual([phrase, phrase, phrase]);
});

test("a server that never answers is given up on", async () => {
  await pass(15_000);
  expect(looks[0]?.signal.aborted).toBe(true);
  expect(spoken).toEqual(["Нет связи с сервером. Пробую снова."]);
});

test("an ask cuts the phrase short and is answered whatever was said before", async () => {
  answer = BUS;
  looks[0]?.answer(BUS);
  await pass(200);
  loop.askNow();
  await pass(400);
  expect(spoken).toEqual(["Автобус 45 ✂", "Автобус 45"]);
  answer = NOTHING;
  loop.askNow();
  await pass(400);
  expect(spoken.at(-1)).toBe("Транспорта не вижу.");
});

test("around the member it looks only when asked, and tries again when it says so", async () => {
  loop.switchMode("scene");
  await pass(20_000);
  expect(looks).toHaveLength(1);
  answer = new Error("Network");
  loop.askNow();
  await pass(10_000);
  expect(spoken.slice(1)).toEqual(["Нет связи с сервером. Пробую снова."]);
  answer = { nothing: false, speech: "Скамейка" };
  await pass(20_000);
  expect(spoken.slice(2)).toEqual(["Скамейка"]);
  expect(loop.view.get().looking).toBe(false);
});

test("pauses after five minutes without a find, says so, and goes on when asked", async () => {
  answer = NOTHING;
  looks[0]?.answer(NOTHING);
  await pass(10_000);
  expect(loop.view.get().phrase).toBe("Ищу транспорт…");
  await pass(295_000);
  expect(spoken).toEqual([EYE_IDLE_PHRASE]);
  expect(loop.view.get()).toMatchObject({ paused: true, cameraOn: false });
  const { length } = looks;
  await pass(60_000);
  expect(looks).toHaveLength(length);
  loop.askNow();
  await pass(3_000);
  expect(spoken).toEqual([EYE_IDLE_PHRASE, "Продолжаю."]);
  expect(looks.length).toBeGreaterThan(length);
});
