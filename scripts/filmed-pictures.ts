/*
 * Draws pictures and a short clip in a headless browser and writes them to the media folder. Each
 * still starts as a PNG, either a member's portrait or a screenshot of the slide, is cropped and
 * encoded as WebP inside the page, and comes back to Node as base64 to be stripped to its bare
 * frame. The clip is drawn and recorded wholly within the page. One page serves all of this in
 * turn.
 */
import { mkdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";

import { chromium, type Page } from "playwright-core";

import { portrait } from "@/demo-portal/media/pictures";
import { Members } from "@/demo-portal/members";
import { Files } from "@/demo-portal/server/files";

import { requireChromium } from "./chromium";

/**
 * Writes what the demo portal's own members show in group calls, each a single frame of a film, and a clip for
 * their statuses: `node scripts/run.js filmed-pictures`.
 */

const FOLDER = "demo-portal/media/filmed";
/**
 * Each id is looked up among the members and also names its WebP file.
 */
const FILMED = ["nadezhda", "member-1", "member-3", "member-9", "member-11", "member-12"];

/**
 * The body is exactly as large as the page's viewport and the saved picture, 450 by 900, so the
 * screenshot is neither cropped nor scaled.
 */
const SLIDE = `<body style="margin:0; width:450px; height:900px; background:#fffaf2; color:#3a2a4d;
    font:600 23px/1.4 sans-serif; display:flex; flex-direction:column; gap:36px">
  <div style="padding:56px 32px 28px; background:#7a3fbf; color:#fff; font-size:34px; line-height:1.2">
    Фестиваль в парке<div style="font-size:19px; opacity:.85; margin-top:10px">Суббота, программа дня</div>
  </div>
  ${[
    ["10:00", "Встреча у главного входа"],
    ["11:00", "Киртан на траве"],
    ["12:30", "Мастер-класс: роспись камешков"],
    ["14:00", "Общий обед"],
    ["16:00", "Лекция «Дорога домой»"],
    ["18:00", "Большой концерт"],
  ]
    .map(
      ([time, what]) =>
        `<div style="padding:0 32px; display:flex; gap:20px"><b>${time}</b><span>${what}</span></div>`,
    )
    .join("")}
</body>`;

/** The part of the picture that an upright phone films, as WebP. */
function film(page: Page, png: Buffer, width: number, height: number): Promise<string> {
  // Playwright sends this function to the page as source text, so it can use nothing from the
  // scope around it; whatever it needs comes in through its one argument.
  const draw = async ({ source, width, height }: { source: string; width: number; height: number }) => {
    const image = new Image();
    image.src = `data:image/png;base64,${source}`;
    await image.decode();
    const canvas = Object.assign(document.createElement("canvas"), { width, height });
    // Width of the upright strip that has the target's proportions at the picture's full height. A
    // 600 by 600 picture for 360 by 480 gives 600 * 360 / 480 = 450, cut from x = 75 so that it
    // stays in the middle.
    const part = Math.min(image.width, (image.height * width) / height);
    canvas
      .getContext("2d", { alpha: false })
      ?.drawImage(image, (image.width - part) / 2, 0, part, image.height, 0, 0, width, height);
    // Only the base64 after the data URL's comma goes back to Node.
    return canvas.toDataURL("image/webp", 0.7).replace(/^.*,/, "");
  };
  return page.evaluate(draw, { source: png.toString("base64"), width, height });
}

/** Four seconds of sea with a low tone, as a phone would film them. */
function filmClip(page: Page): Promise<string> {
  // This too runs in the page, out of reach of Node's variables and modules.
  return page.evaluate(async () => {
    const [width, height, seconds] = [360, 640, 4];
    const canvas = Object.assign(document.createElement("canvas"), { width, height });
    const paper = canvas.getContext("2d", { alpha: false });
    const sound = new AudioContext();
    const tone = new OscillatorNode(sound, { frequency: 220 });
    const softly = new GainNode(sound, { gain: 0.1 });
    const recorded = sound.createMediaStreamDestination();
    // The tone is connected to the recording alone, not to the loudspeaker.
    tone.connect(softly).connect(recorded);
    tone.start();

    const stream = new MediaStream([...canvas.captureStream(24).getTracks(), ...recorded.stream.getTracks()]);
    const recorder = new MediaRecorder(stream, {
      mimeType: "video/mp4;codecs=avc1.42E01E,opus",
      videoBitsPerSecond: 300_000,
      audioBitsPerSecond: 24_000,
    });
    const parts: Blob[] = [];
    recorder.addEventListener("dataavailable", ({ data }) => parts.push(data));
    // The recorder hands over its last data before it fires "stop", so parts is complete once this
    // promise resolves.
    const ended = new Promise((done) => recorder.addEventListener("stop", done));
    recorder.start();
    const startedAt = performance.now();
    // The picture is drawn from the time that has passed, not from a count of frames, so a late
    // timer skips ahead and doesn't slow the film down.
    const timer = setInterval(() => {
      const time = (performance.now() - startedAt) / 1000;
      if (!paper || time > seconds) {
        clearInterval(timer);
        return recorder.stop();
      }
      const evening = paper.createLinearGradient(0, 0, 0, height);
      evening.addColorStop(0, "#6d5bd0");
      evening.addColorStop(0.6, "#f7a072");
      paper.fillStyle = evening;
      paper.fillRect(0, 0, width, height);
      paper.fillStyle = "#fff1c9";
      paper.beginPath();
      // The sun sinks from y = 250 to 350 in four seconds. Its lower edge then stands at 398,
      // behind the first wave, which is drawn after it at about 380.
      paper.arc(width / 2, 250 + time * 25, 48, 0, 2 * Math.PI);
      paper.fill();
      for (let wave = 0; wave < 5; wave += 1) {
        paper.fillStyle = `hsl(${215 + wave * 4} 55% ${50 - wave * 7}%)`;
        paper.beginPath();
        paper.moveTo(0, height);
        for (let x = 0; x <= width; x += 12) {
          // Each wave lies 50 pixels lower than the one before, from 380 to 580, and moves faster.
          // Later ones cover the earlier, so the nearest is drawn last.
          paper.lineTo(x, 380 + wave * 50 + 9 * Math.sin(x / 40 + time * (1.5 + wave * 0.4) + wave));
        }
        paper.lineTo(width, height);
        paper.fill();
      }
    }, 40);
    await ended;
    const bytes = new Uint8Array(await new Blob(parts).arrayBuffer());
    // btoa takes text whose characters stand for single bytes, hence one character for each byte.
    return btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(""));
  });
}

/** The frame alone: the browser adds colour profiles. */
function withFrameOnly(webp: Buffer): Buffer {
  // A chunk is a four-letter name, a little-endian length of four bytes, and then the data, which
  // is why 8 is added to the length. The space belongs to the name.
  const from = webp.indexOf("VP8 ");
  const frame = webp.subarray(from, from + 8 + webp.readUInt32LE(from + 4));
  const header = Buffer.from("RIFF....WEBP", "latin1");
  // The RIFF length counts what follows it: the four letters WEBP and the frame. For 1000 bytes of
  // picture data the frame is 1008 long and this says 1012.
  header.writeUInt32LE(frame.length + 4, 4);
  return Buffer.concat([header, frame]);
}

async function write(): Promise<void> {
  const members = new Members(new Files());
  members.reset(0);
  // Without this flag Chromium keeps an AudioContext suspended until somebody touches the page,
  // and the clip's tone would not play.
  const browser = await chromium.launch({
    executablePath: await requireChromium(),
    args: ["--autoplay-policy=no-user-gesture-required"],
  });
  const page = await browser.newPage({ viewport: { width: 450, height: 900 } });
  const save = async (name: string, png: Buffer, width: number, height: number) => {
    const webp = Buffer.from(await film(page, png, width, height), "base64");
    writeFileSync(join(FOLDER, `${name}.webp`), withFrameOnly(webp));
  };
  mkdirSync(FOLDER, { recursive: true });
  for (const id of FILMED) await save(id, portrait(id, members.get(id).gender === "female"), 360, 480);
  await page.setContent(SLIDE);
  await save("screen", await page.screenshot(), 450, 900);
  writeFileSync(join(FOLDER, "sea.mp4"), Buffer.from(await filmClip(page), "base64"));
  await browser.close();
}

write().catch((error: unknown) => {
  console.error(error);
  process.exitCode = 1;
});
