import { mkdirSync } from "node:fs";
import { setTimeout } from "node:timers/promises";

import { type Browser, type BrowserContext, chromium, type Page } from "playwright-core";

import { type PortalOptions, type RunningPortal, startPortal } from "@/demo-portal/portal";
import { isRecord } from "@/demo-portal/server/exchange";
import { requireChromium } from "@/scripts/chromium";

export type WindowOptions = {
  /** Where to start; the home tab by default. */
  path?: string;
  theme?: "light" | "dark";
  /** A film (.y4m) that this browser takes for its camera; a test picture by default. */
  camera?: string;
};

type SentRequest = { path: string; query: Record<string, string>; userId: string | null; body: unknown };
type Window = { who: string; page: Page };
type Method = "GET" | "POST" | "PUT" | "PATCH" | "DELETE";

const PHONE = { width: 412, height: 892 };
/** A busy machine takes its time to start a page. */
const TIMEOUT_MS = 20_000;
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
export class TestApp {
  private readonly windows: Window[] = [];
  private readonly errors: string[] = [];
  private readonly expected: RegExp[] = [];

  private constructor(private readonly portal: RunningPortal) {}

  static async start(options: PortalOptions = {}): Promise<TestApp> {
    return new TestApp(await startPortal({ app: "dist/web", ...options }));
  }

  get origin(): string {
    return this.portal.origin;
  }

  /** Someone who has never signed in here. */
  openGuest(options: WindowOptions = {}): Promise<Page> {
    return this.open("guest", {}, options);
  }

  /** A seeded member ("anna"), signed in, in a browser of their own. */
  async openMember(name: string, options: WindowOptions = {}): Promise<Page> {
    const { accessToken, refreshToken } = await this.signIn(name);
    return this.open(name, { "tk.accessToken": accessToken, "tk.refreshToken": refreshToken }, options);
  }

  /** What another member does meanwhile, without a window: a request to the portal in their name. */
  async as(name: string, method: Method, path: string, body?: unknown): Promise<unknown> {
    const { accessToken } = await this.signIn(name);
    return this.send(method, path, body, { Authorization: `Bearer ${accessToken}` });
  }

  /** The portal's switches: `demo("/demo/push", { userId: "anna", … })`. */
  demo(path: `/demo/${string}`, body: unknown = {}): Promise<unknown> {
    return this.send("POST", path, body);
  }

  /** The last request of this kind that the app has sent, once it has. */
  async request(method: Method, path: string): Promise<SentRequest> {
    const query = new URLSearchParams({ method, path });
    for (const startedAt = Date.now(); Date.now() - startedAt < TIMEOUT_MS; await setTimeout(100)) {
      const reply = await this.send("GET", `/demo/requests?${query}`);
      const sent: SentRequest[] = isRecord(reply) && Array.isArray(reply.requests) ? reply.requests : [];
      const last = sent.at(-1);
      if (last) return last;
    }
    throw new Error(`The app sent no ${method} ${path}`);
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
    await this.portal.close();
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

  private async signIn(name: string): Promise<{ accessToken: string; refreshToken: string }> {
    const body = { email: `${name}@talinkora.test`, password: "any" };
    const tokens = await this.send("POST", "/auth/app/dev-login", body);
    const text = (key: string) => (isRecord(tokens) ? String(tokens[key]) : "");
    return { accessToken: text("accessToken"), refreshToken: text("refreshToken") };
  }

  private async send(method: Method, path: string, body?: unknown, headers = {}): Promise<unknown> {
    const response = await fetch(this.origin + path, {
      method,
      headers: { Accept: "application/json", "Content-Type": "application/json", ...headers },
      body: body === undefined ? undefined : JSON.stringify(body),
    });
    const text = await response.text();
    if (!response.ok) throw new Error(`${method} ${path}: ${response.status} ${text}`);
    return text === "" ? null : JSON.parse(text);
  }
}
