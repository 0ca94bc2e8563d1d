/** Builds the gallery of the kit and takes its pictures: `npx tsx e2e/kit-gallery/shoot.ts /tmp/kit` */
import { cpSync, mkdirSync, mkdtempSync, readFileSync, rmSync, symlinkSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { extname, join, resolve } from "node:path";

import { chromium, type Page } from "playwright-core";

import { quietExpo } from "@/scripts/app-build";
import { requireChromium } from "@/scripts/chromium";
import { run } from "@/scripts/run-command";

const ORIGIN = "http://kit.gallery";
const CONTENT_TYPES: Readonly<Record<string, string>> = { ".html": "text/html", ".js": "text/javascript" };
const SOURCES = [
  "root/font-faces.ts",
  "shell",
  "platform",
  "contracts",
  "assets",
  "e2e/kit-gallery",
  "tsconfig.json",
  "babel.config.js",
];
const DIALOGS = ["Вопрос", "Удаление", "Удаление идёт", "Сообщение", "Три ответа", "Меню"];

/** The gallery is an app of its own, so that the real one needs no switch for it. */
async function buildGallery(project: string): Promise<string> {
  for (const source of SOURCES) cpSync(source, join(project, source), { recursive: true });
  symlinkSync(resolve("node_modules"), join(project, "node_modules"));
  const write = (name: string, value: unknown) => writeFileSync(join(project, name), JSON.stringify(value));
  write("package.json", { name: "kit-gallery", main: "expo-router/entry" });
  write("app.json", {
    expo: {
      name: "Kit gallery",
      slug: "kit-gallery",
      scheme: "kit",
      platforms: ["web"],
      web: { bundler: "metro", output: "single" },
      experiments: { reactCompiler: true },
      plugins: [["expo-router", { root: "e2e/kit-gallery/app" }]],
      extra: { variant: { webOrigin: "https://portal.example/" } },
    },
  });
  writeFileSync(
    join(project, "metro.config.js"),
    `const config = require("expo/metro-config").getDefaultConfig(__dirname);
// The folder of the routes is compiled in, and this project lies in another place each time.
module.exports = { ...config, cacheVersion: __dirname, watchFolders: [...config.watchFolders, ${JSON.stringify(resolve("node_modules"))}] };`,
  );
  await run(
    resolve("node_modules/.bin/expo"),
    ["export", "--platform", "web", "--output-dir", "dist", project],
    {
      env: quietExpo,
    },
  );
  return join(project, "dist");
}

async function takePictures(site: string, folder: string): Promise<void> {
  const browser = await chromium.launch({ executablePath: await requireChromium() });
  try {
    for (const width of [360, 412]) {
      for (const colorScheme of ["light", "dark"] as const) {
        const page = await browser.newPage({
          viewport: { width, height: 892 },
          colorScheme,
          deviceScaleFactor: 2,
        });
        await page.route(`${ORIGIN}/**`, (route) => {
          const path = new URL(route.request().url()).pathname;
          const file = path === "/" ? "/index.html" : decodeURIComponent(path);
          return route.fulfill({
            body: readFileSync(site + file),
            contentType: CONTENT_TYPES[extname(file)],
          });
        });
        page.on("pageerror", (error) => console.error(error));
        await page.goto(ORIGIN);
        await page.getByRole("heading").waitFor();
        await page.evaluate(() => document.fonts.ready);
        await shoot(page, (name) => join(folder, `${name}-${width}-${colorScheme}.png`));
        await page.close();
      }
    }
  } finally {
    await browser.close();
  }
}

async function shoot(page: Page, fileFor: (name: string) => string): Promise<void> {
  await page.screenshot({ path: fileFor("screen") });
  const phone = page.viewportSize() ?? { width: 412, height: 892 };
  await page.setViewportSize({ ...phone, height: 6000 });
  for (const part of await page.getByTestId(/^kit-/).all()) {
    const name = (await part.getAttribute("data-testid")) ?? "part";
    await part.screenshot({ path: fileFor(name), animations: "disabled" });
  }
  await page.getByRole("textbox", { name: "Имя" }).focus();
  await page.getByTestId("kit-controls").screenshot({ path: fileFor("focus"), animations: "disabled" });
  await page.setViewportSize(phone);
  for (const [index, name] of DIALOGS.entries()) {
    await page.getByRole("button", { name, exact: true }).click();
    await page.getByRole("dialog").waitFor();
    await page.waitForTimeout(400);
    await page.screenshot({ path: fileFor(`dialog-${index + 1}`) });
    await page.keyboard.press("Escape");
    await page.getByRole("dialog").waitFor({ state: "detached" });
  }
}

async function main(): Promise<void> {
  const [folder] = process.argv.slice(2);
  if (!folder) throw new Error("Name the folder for the pictures.");
  mkdirSync(folder, { recursive: true });
  const project = mkdtempSync(join(tmpdir(), "kit-gallery-"));
  try {
    await takePictures(await buildGallery(project), folder);
  } finally {
    rmSync(project, { recursive: true, force: true });
  }
}

main().catch((error: unknown) => {
  console.error(error instanceof Error ? error.message : error);
  process.exitCode = 1;
});
