import { readFileSync } from "node:fs";
import { join } from "node:path";
import { setTimeout } from "node:timers/promises";
import { Script } from "node:vm";

import { TIMEOUT_MS } from "@/e2e/test-portal";
import { phoneCode } from "@/scripts/app-build";

import { Engine } from "./engine";
import { nativeSide } from "./native-side";
import { Network } from "./network";
import { CallInterface } from "./own-modules";
import { Scheduler } from "./scheduler";
import { Screen, textOf, type ViewNode } from "./screen";

const BUILD = join("dist", "android");
const CALM_LOOKS = 8;
const LOOK_AGAIN_MS = 20;

type Settings = { scheme: string };
type PhoneOptions = { origin: string; stored?: Readonly<Record<string, string>> };

/** The Android app itself, in a process of its own on a phone that isn't there. */
export class Phone {
  private readonly engine = new Engine();
  private readonly network = new Network(this.engine);
  private readonly screen = new Screen(this.engine);
  private readonly scheduler = new Scheduler((work) => this.engine.attempt(work));
  private readonly calls = new CallInterface();
  private readonly settings: Settings;
  /** What to do when a task has ended. */
  private readonly tasks = new Map<number, () => void>();
  private isInFront = false;
  /** What the browser shows over the app. */
  private page = "";

  /** The process has been started, by the member or by a push. Nothing is drawn yet. */
  constructor({ origin, stored = {} }: PhoneOptions) {
    const { engine, network, screen, scheduler, calls } = this;
    this.settings = settingsFor(origin);
    const native = nativeSide({
      ...{ engine, network, screen, scheduler, calls, settings: this.settings },
      stored: new Map(Object.entries(stored)),
      isInFront: () => this.isInFront,
      onTaskEnd: (id) => this.tasks.get(id)?.(),
      onPageOpened: (url) => (this.page = url),
    });
    Object.assign(engine.globals, native);
    engine.run(code());
  }

  /** The member opens the app. */
  async open(): Promise<void> {
    this.isInFront = true;
    this.engine.emit("appStateDidChange", { app_state: "active" });
    this.engine.call("AppRegistry", "runApplication", "main", { rootTag: 1, initialProps: {}, fabric: true });
    await this.rest();
  }

  /** Starts a task that needs no screen, and waits for its end. */
  async startTask(name: string, data: unknown): Promise<void> {
    const id = this.tasks.size + 1;
    await new Promise<void>((resolve) => {
      this.tasks.set(id, resolve);
      this.engine.call("AppRegistry", "startHeadlessTask", id, name, data);
    });
  }

  /** A push, as Firebase hands it over. */
  receive(message: object): void {
    if (this.isInFront) this.engine.emit("rnfb_messaging_message_received", message);
    else void this.startTask("ReactNativeFirebaseMessagingHeadlessTask", message);
  }

  /** Waits until just this call rings outside the app, or none. */
  async rings(callId: string | null): Promise<void> {
    const expected = callId === null ? [] : [callId];
    const isIt = () => String(this.calls.ringing.map((call) => call.callId)) === String(expected);
    await until(callId === null ? "silence" : `the call ${callId} to ring`, isIt);
  }

  /** Another app has handed the address over, or a notification. */
  async follow(path: string): Promise<void> {
    this.engine.emit("url", { url: `${this.settings.scheme}://${path}` });
    await this.rest();
  }

  /** The member chooses an account on the portal's sign-in page, which leads back to the app. */
  async signInAs(member: string): Promise<void> {
    const page = await until("the sign-in page", () => this.page);
    this.page = "";
    this.engine.emit("appStateDidChange", { app_state: "background" });
    const body = new URLSearchParams({ choice: member });
    const { headers } = await fetch(page, { method: "POST", body, redirect: "manual" });
    this.engine.emit("url", { url: headers.get("location") });
    this.engine.emit("appStateDidChange", { app_state: "active" });
    await this.rest();
  }

  /** Waits until the screen in front shows the text. */
  async sees(text: string): Promise<void> {
    await this.find(`the text "${text}"`, (node) => node.view === "RCTText" && textOf(node).trim() === text);
  }

  async press(name: string): Promise<void> {
    const isIt = ({ props }: ViewNode) => Boolean(props.onClick) && props.accessibilityLabel === name;
    this.screen.touch(await this.find(`the button "${name}"`, isIt));
  }

  async write(field: string, text: string): Promise<void> {
    const isIt = ({ view, props }: ViewNode) =>
      view === "AndroidTextInput" && props.accessibilityLabel === field;
    this.screen.write(await this.find(`the field "${field}"`, isIt), text);
  }

  /** What lies on top comes last. */
  private find(what: string, isIt: (node: ViewNode) => boolean): Promise<ViewNode> {
    return until(what, () => this.screen.nodes.findLast(isIt));
  }

  /** Nothing is awaited from the portal, and the screen stands still for a moment. */
  async rest(): Promise<void> {
    const { screen, network, scheduler } = this;
    let calmLooks = 0;
    let { version } = screen;
    // Looks are counted, not time: a busy machine may let the app stand still as well.
    await until("the screen to come to rest", () => {
      const isCalm = screen.version === version && network.waiting + scheduler.waiting === 0;
      version = screen.version;
      calmLooks = isCalm ? calmLooks + 1 : 0;
      return calmLooks > CALM_LOOKS;
    });
  }

  /** The file in `app/` whose screen is in front; that of all tabs is "(tabs)". */
  get route(): string {
    const ids = this.screen.nodes.flatMap(({ props: { screenId } }) =>
      typeof screenId === "string" ? [screenId] : [],
    );
    return ids.at(-1)?.replace(/-.{21}$/, "") ?? "";
  }

  get texts(): string[] {
    return this.screen.texts;
  }

  /** What went wrong since the last time. */
  takeFailures(): string[] {
    return this.engine.failures.splice(0);
  }

  close(): void {
    this.engine.stop();
    this.network.stop();
  }
}

async function until<T>(what: string, look: () => T | undefined | false): Promise<T> {
  const limit = performance.now() + TIMEOUT_MS;
  while (performance.now() < limit) {
    const found = look();
    if (found) return found;
    await setTimeout(LOOK_AGAIN_MS);
  }
  throw new Error(`Waited in vain for ${what}`);
}

let script: Script | null = null;

function code(): Script {
  return (script ??= new Script(readFileSync(phoneCode(BUILD), "utf8"), { filename: "app.js" }));
}

function settingsFor(origin: string): Settings {
  const settings = JSON.parse(readFileSync(join(BUILD, "app.config"), "utf8"));
  Object.assign(settings.extra.variant, { apiOrigin: origin, webOrigin: origin });
  return settings;
}
