import { mkdirSync } from "node:fs";

import { type Browser, type BrowserContext, chromium, type Page } from "playwright-core";

import { type PortalOptions, startPortal } from "@/demo-portal/portal";
import { requireChromium } from "@/scripts/chromium";

import { type Method, TestPortal, TIMEOUT_MS } from "./test-portal";

export type WindowOptions = {
  /** Where to start; the home tab by default. */
  path?: string;
  theme?: "light" | "dark";
  /** A film (.y4m) that this browser takes for its camera; a test picture by default. */
  camera?: string;
};

type Window = { who: string; page: Page };

const PHONE = { width: 412, height: 892 };
const PICTURES = ".cache/browser-tests";

/** One for all windows, and one more for each film that is played as a camera. */
const browsers = new Map<string, Promise<Browser>>();

function sharedBrowser(camera = ""): Promise<Browser> {
  const running = browsers.get(camera);
  if (running) return running;
  const started = requireChromium().then((executablePath) =>
    chromium.launch({
      executablePath,
      args: [
        "--disable-quic",
        // As on a phone. Finer text than that would take a layer of its own on each picture that moves.
        "--disable-lcd-text",
        "--autoplay-policy=no-user-gesture-required",
        "--use-fake-device-for-media-stream",
        "--use-fake-ui-for-media-stream",
        ...(camera === "" ? [] : [`--use-file-for-fake-video-capture=${camera}`]),
      ],
    }),
  );
  browsers.set(camera, started);
  return started;
}

export async function closeBrowser(): Promise<void> {
  const running = [...browsers.values()];
  browsers.clear();
  await Promise.all(running.map(async (browser) => (await browser).close()));
}

/** A portal of its own with the app on it, and as many members' browsers as a test needs. */
export class TestApp extends TestPortal {
  private readonly windows: Window[] = [];
  private readonly errors: string[] = [];
  private readonly expected: RegExp[] = [];

  static async start(options: PortalOptions = {}): Promise<TestApp> {
    return new TestApp(await startPortal({ app: "dist/web", ...options }));
  }

  /** Someone who has never signed in here. */
  openGuest(options: WindowOptions = {}): Promise<Page> {
    return this.open("guest", {}, options);
  }

  /** A seeded member ("anna"), signed in, in a browser of their own. */
  async openMember(name: string, options: WindowOptions = {}): Promise<Page> {
    return this.open(name, await this.signIn(name), options);
  }

  /** The app's files still arrive, but the server answers nothing: for this browser, until `mend`. */
  async cutServer(page: Page): Promise<{ mend: () => Promise<void> }> {
    this.expectErrors(/Failed to load resource/);
    const isRequest = /fetch|xhr|eventsource/;
    const pattern = `${this.origin}/**`;
    await page
      .context()
      .route(pattern, (route) =>
        isRequest.test(route.request().resourceType()) ? route.abort("connectionrefused") : route.continue(),
      );
    return { mend: () => page.context().unroute(pattern) };
  }

  /** The server hears these requests, and the app hears nothing of its answers. */
  async loseAnswers(page: Page, method: Method, path: string): Promise<void> {
    this.expectErrors(/Failed to load resource/);
    await page.route(this.origin + path, async (route) => {
      if (route.request().method() !== method) return route.fallback();
      await route.fetch();
      await route.abort("connectionreset");
    });
  }

  async setOffline(page: Page, offline: boolean): Promise<void> {
    this.expectErrors(/Failed to load resource/);
    await page.context().setOffline(offline);
  }

  /** The member looks at something else for a moment, as at another tab. */
  leaveAndReturn(page: Page): Promise<void> {
    return page.evaluate(async () => {
      for (const value of ["hidden", "visible"]) {
        Object.defineProperty(document, "visibilityState", { value, configurable: true });
        document.dispatchEvent(new Event("visibilitychange"));
        await new Promise((done) => window.setTimeout(done, 100));
      }
    });
  }

  /** Errors in a browser's console fail the test, except those that it brings about on purpose. */
  expectErrors(...patterns: RegExp[]): void {
    this.expected.push(...patterns);
  }

  checkConsoles(): void {
    const unexpected = this.errors.filter((error) => !this.expected.some((pattern) => pattern.test(error)));
    if (unexpected.length > 0) throw new Error(`Errors in the console:\n${unexpected.join("\n")}`);
  }

  /** What each window shows, as text and as a picture in a file. */
  async describeWindows(name: string): Promise<string> {
    mkdirSync(PICTURES, { recursive: true });
    const open = this.windows.filter(({ page }) => !page.isClosed());
    const parts = open.map(async ({ who, page }, index) => {
      const path = `${PICTURES}/${name.replace(/[^\p{L}\d]+/gu, "-")}-${index + 1}.png`;
      const text = page.screenshot({ path }).then(() => page.locator("body").innerText());
      // A page that hangs can't be drawn or read; the test's own failure matters more.
      return `— ${who} at ${page.url()}, ${path}\n${await text.catch(String)}`;
    });
    return (await Promise.all(parts)).concat(this.errors).join("\n\n");
  }

  async close(): Promise<void> {
    await Promise.all(this.windows.map(({ page }) => page.context().close()));
    await super.close();
  }

  private async open(who: string, stored: Record<string, string>, options: WindowOptions): Promise<Page> {
    const localStorage = Object.entries(stored).map(([name, value]) => ({ name, value }));
    const context = await (
      await sharedBrowser(options.camera)
    ).newContext({
      viewport: PHONE,
      hasTouch: true,
      locale: "ru-RU",
      timezoneId: "Europe/Moscow",
      colorScheme: options.theme ?? "light",
      storageState: { cookies: [], origins: [{ origin: this.origin, localStorage }] },
    });
    context.setDefaultTimeout(TIMEOUT_MS);
    return this.openPage(context, who, options.path);
  }

  /** One more window of the same browser, as after closing the app and opening it again. */
  async reopen(page: Page, path = "/"): Promise<Page> {
    const who = this.windows.find((window) => window.page === page)?.who ?? "guest";
    const context = page.context();
    await page.close();
    return this.openPage(context, who, path);
  }

  private async openPage(context: BrowserContext, who: string, path = "/"): Promise<Page> {
    const page = await context.newPage();
    this.windows.push({ who, page });
    page.on("pageerror", (error) => this.errors.push(`${who}: ${error.stack ?? error.message}`));
    page.on("console", (message) => {
      if (message.type() === "error") this.errors.push(`${who}: ${message.text()} ${message.location().url}`);
    });
    // While a page is only just arriving, a route that a test sets up may miss some of its requests.
    await page.goto(this.origin + path, { waitUntil: "domcontentloaded" });
    return page;
  }
}
