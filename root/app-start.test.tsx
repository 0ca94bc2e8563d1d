import { readdirSync } from "node:fs";
import { join } from "node:path";

import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { DeviceEventEmitter, NativeModules } from "react-native";
import "react-native-gesture-handler/jestSetup";

import type * as ExpoRouter from "expo-router";
import type * as FakeRecords from "@/chat/fake-records";
import type * as FakeRoom from "@/chat/room/fake-room";

// The whole app with its libraries, as a phone runs it. Only the native modules and the portal are played here.

jest.mock("expo-modules-core", () => jest.requireActual("expo-modules-core"));
jest.mock("react-native/Libraries/Linking/Linking", () =>
  jest.requireActual("react-native/Libraries/Linking/Linking"),
);
jest.mock("react-native-keyboard-controller", () => require("react-native-keyboard-controller/jest"));

jest.useFakeTimers();
// Every screen of the app takes its time on a busy machine.
jest.setTimeout(60_000);

const API = "https://api.test";
const { expo } = globalThis;

const phone = {
  stored: new Map<string, string>(),
  browser: "",
  tapped: null as object | null,
  receive: (_event: object): void => undefined,
};

class NativeResponse extends expo.SharedObject<{ didReceiveResponseData(bytes: Uint8Array): void }> {
  whole = "";
  get status() {
    return 200;
  }
  get _rawHeaders() {
    return this.whole ? [] : [["content-type", "text/event-stream"]];
  }
  async text() {
    return this.whole;
  }
  async startStreaming() {}
  cancelStreaming() {}
}

class NativeRequest extends expo.SharedObject {
  constructor(private readonly response: NativeResponse) {
    super();
  }
  async start(url: string, { method }: { method: string }) {
    const { response } = this;
    const reply = replies[`${method} ${url.replace(API, "")}`];
    if (reply) {
      response.whole = JSON.stringify(reply({}));
      return;
    }
    phone.receive = (event) => {
      const lines = `event: chat\ndata: ${JSON.stringify(event)}\n\n`;
      response.emit("didReceiveResponseData", new TextEncoder().encode(lines));
    };
  }
  cancel() {}
}

const variant = { contour: "ru", channel: "site", apiOrigin: API, webOrigin: "https://web.test" };
const appConfig = { scheme: "talinkora", extra: { variant } };

/** What Expo's native modules answer. */
const expoModules: Record<string, object> = {
  ExponentConstants: { executionEnvironment: "bare", manifest: JSON.stringify(appConfig) },
  ExpoAsset: { downloadAsync: async (uri: string) => uri },
  ExpoCrypto: { digestStringAsync: async () => "AAAA" },
  ExpoFetchModule: { NativeRequest, NativeResponse },
  ExpoFontLoader: { getLoadedFonts: () => [] },
  ExpoNetwork: { getNetworkStateAsync: async () => ({ isConnected: true, isInternetReachable: true }) },
  ExpoNotificationsEmitter: { getLastNotificationResponse: () => phone.tapped },
  ExpoSecureStore: {
    getValueWithKeyAsync: async (key: string) => phone.stored.get(key) ?? null,
    setValueWithKeyAsync: async (value: string, key: string) => void phone.stored.set(key, value),
  },
  ExpoWebBrowser: {
    openBrowserAsync: async (url: string) => {
      phone.browser = url;
      return { type: "opened" };
    },
  },
};

/** Optional ones that the app comes without. */
const missingModules = ["ExpoGo", "ExpoObserve", "ExpoUpdates", "NativeModulesProxy", "TalinkoraCalls"];

/** Answers nothing, and does as a class that a library extends. */
function silent(): undefined {}

/** Any other function is there as well, and answers nothing. */
function nativeModule(name: string): object {
  const known = Object.assign(new expo.NativeModule(), expoModules[name]);
  return new Proxy(known, {
    get(_, key) {
      if (key in known || key === "listeners" || typeof key === "symbol") return Reflect.get(known, key);
      return key.endsWith("Async") ? async () => undefined : silent;
    },
  });
}

const opened = new Map<string, object>();
expo.modules = new Proxy(
  {},
  {
    get(_, name: string) {
      if (missingModules.includes(name)) return undefined;
      const module = opened.get(name) ?? nativeModule(name);
      opened.set(name, module);
      return module;
    },
  },
);

const emitter = { addListener: silent, removeListeners: silent };
delete NativeModules.NativeUnimoduleProxy;
Object.assign(NativeModules, {
  IntentAndroid: { getInitialURL: async () => null },
  Networking: { ...emitter, sendRequest: answer, abortRequest: silent },
  NativeRNFBTurboApp: { ...emitter, NATIVE_FIREBASE_APPS: [], FIREBASE_RAW_JSON: "{}" },
});
Object.assign(globalThis, {
  XMLHttpRequest: jest.requireActual("react-native/Libraries/Network/XMLHttpRequest").default,
});
// Lists draw no rows before they know their own size.
jest
  .requireActual("@react-native/jest-preset/jest/MockNativeMethods")
  .default.measure.mockImplementation((report: (...frame: number[]) => void) => report(0, 0, 400, 800, 0, 0));

const { ANNA, messageAt }: typeof FakeRecords = require("@/chat/fake-records");
const { detailOf }: typeof FakeRoom = require("@/chat/room/fake-room");
const conversation = detailOf([messageAt(1)]);
const owner = { ...ANNA, email: "a@b.ru", gender: "female", spiritualStage: "seeker" };
const invite = { title: "Встреча", host: { name: "Иван" }, maxParticipants: 4, seatsTaken: 1 };
const replies: Record<string, (body: { [field: string]: string }) => unknown> = {
  "POST /auth/app/token": () => ({
    accessToken: "a.b.c",
    refreshToken: "r",
    expiresIn: 900,
    refreshExpiresIn: 900,
  }),
  "GET /users/me": () => owner,
  "GET /chat/conversations": () => ({ conversations: [conversation], requestsCount: 0 }),
  "GET /chat/conversations/c1": () => conversation,
  "POST /chat/conversations/c1/messages": ({ body }) => messageAt(2, { author: ANNA, body }),
  "GET /work/join/books": () => ({ spaceName: "Переводы книг", alreadyMember: false }),
  [`GET /chat/conference/links/${"a".repeat(32)}`]: () => ({ ...invite, title: "Другая встреча" }),
  [`GET /chat/conference/links/${"b".repeat(32)}`]: () => invite,
  [`POST /chat/conference/links/${"b".repeat(32)}/join`]: () => ({ conversationId: "c1" }),
};

function answer(method: string, url: string, id: number, _headers: unknown, body: { string?: string }): void {
  const reply = replies[`${method} ${url.replace(API, "")}`];
  const text = JSON.stringify(reply ? reply(JSON.parse(body.string ?? "{}")) : { message: "Нет" });
  const tell = (event: string, ...details: unknown[]) => DeviceEventEmitter.emit(event, [id, ...details]);
  setTimeout(() => {
    tell("didReceiveNetworkResponse", reply ? 200 : 404, {}, url);
    tell("didReceiveNetworkIncrementalData", text, text.length, text.length);
    tell("didCompleteNetworkResponse", null, false);
  });
}

/** What an answer changes is drawn at the end of each step, and may ask for more. */
async function pass(): Promise<void> {
  for (let step = 0; step < 10; step++) await act(() => jest.advanceTimersByTimeAsync(100));
}

// A build without the push service's settings says so once; lists without a real screen complain too.
jest.spyOn(console, "warn").mockImplementation(silent);

// In the order of index.ts. Loading it all takes longer than a test may.
require("./background-entry");
const { ExpoRoot, router }: typeof ExpoRouter = require("expo-router");
const folder = join(process.cwd(), "app");
const files = readdirSync(folder, { recursive: true, encoding: "utf8" }).filter((file) => /tsx$/.test(file));
const screens = new Map(files.map((file) => [`./${file}`, require(join(folder, file))]));
let mended = false;
const Faulty = () => (mended ? null : fail());
const fail = (): never => {
  throw new Error("planned");
};
screens.set("./faulty.tsx", { default: Faulty });
const context = Object.assign((file: string) => screens.get(file), {
  keys: () => [...screens.keys()],
  resolve: String,
  id: "app",
});

function startApp(): Promise<void> {
  render(<ExpoRoot context={context} />);
  return pass();
}

async function followLink(path: string): Promise<void> {
  act(() => DeviceEventEmitter.emit("url", { url: `talinkora://${path}` }));
  await pass();
}

async function signOut(): Promise<void> {
  act(() => router.navigate("/services"));
  await pass();
  fireEvent.press(screen.getByRole("button", { name: "Выйти" }));
  await pass();
}

const error = jest.spyOn(console, "error");
afterEach(() => expect(error).not.toHaveBeenCalled());

test("an invitation takes a newcomer to the sign-in, the questionnaire and the conference", async () => {
  Object.assign(owner, { gender: null });
  await startApp();
  await followLink(`j/${"a".repeat(32)}`);
  await followLink(`j/${"b".repeat(32)}`);
  fireEvent.press(screen.getByRole("button", { name: "Войти и присоединиться" }));
  await pass();
  fireEvent.press(screen.getByRole("button", { name: "Войти через Google" }));
  await pass();
  await followLink("auth?code=1");
  fireEvent.press(screen.getByRole("button", { name: "Ответить позже" }));
  await pass();
  screen.getByText("текст 1");
  act(() => router.back());
  screen.getByRole("heading", { name: "Чаты" });

  await signOut();
  Object.assign(owner, { gender: "female" });
});

test("an invitation to a work space awaits a newcomer above the tabs", async () => {
  Object.assign(owner, { gender: null });
  await startApp();
  await followLink("work/join/books");
  fireEvent.press(screen.getByRole("button", { name: "Войти через Google" }));
  await pass();
  await followLink("auth?code=1");
  fireEvent.press(screen.getByRole("button", { name: "Ответить позже" }));
  await pass();
  screen.getByRole("heading", { name: "Переводы книг" });
  act(() => router.back());
  screen.getByRole("heading", { name: "Чаты" });

  await signOut();
  Object.assign(owner, { gender: "female" });
});

test("a guest signs in, finds their conversations, writes and is answered", async () => {
  await startApp();
  // A screen that `root/routes.ts` doesn't name is none for guests.
  await followLink("faulty");
  fireEvent.press(screen.getByRole("button", { name: "Войти через Google" }));
  await pass();
  expect(phone.browser).toMatch(`${API}/auth/google?app_redirect=talinkora%3A%2F%2Fauth&app_challenge=`);
  await followLink("auth?code=1");

  fireEvent.press(screen.getByRole("button", { name: /^Иван/ }));
  await pass();
  screen.getByText("текст 1");
  fireEvent.changeText(screen.getByLabelText("Сообщение"), "Привет");
  fireEvent.press(screen.getByRole("button", { name: "Отправить" }));
  await pass();
  screen.getByText("Привет");
  phone.receive({ type: "message.created", conversationId: "c1", message: messageAt(3) });
  await pass();
  screen.getByText("текст 3");
});

test("a tapped notification brings a member back to its conversation", async () => {
  const request = { identifier: "push-1", content: { data: { url: "/chat/c1" } }, trigger: { type: "push" } };
  phone.tapped = { notification: { request } };
  await startApp();
  screen.getByLabelText("Сообщение");
  act(() => router.back());
  screen.getByRole("heading", { name: "Чаты" });
});

test("a screen that fails, any that is still to come included, leaves a way on and a way home", async () => {
  error.mockImplementation(silent);
  await startApp();
  act(() => router.push("/faulty"));
  fireEvent.press(screen.getByRole("button", { name: "На главную" }));
  await pass();
  screen.getByRole("heading", { name: "Чаты" });

  act(() => router.push("/faulty"));
  mended = true;
  fireEvent.press(screen.getByRole("button", { name: "Повторить" }));
  expect(screen.queryByText("Экран не открылся")).toBeNull();
  error.mockReset();
});

/** Texts outside of a text view, which a browser puts up with and a phone doesn't. */
function looseTexts(node: ReturnType<typeof screen.toJSON>): string[] {
  if (node === null || Array.isArray(node) || node.type === "Text") return [];
  return (node.children ?? []).flatMap((child) => (typeof child === "string" ? child : looseTexts(child)));
}

test("every screen opens for a member who comes back", async () => {
  await startApp();
  for (const file of files.filter((name) => !/[_+]/.test(name))) {
    const path = file.replace(/\.tsx$|index|\(\w+\)/g, "").replace(/\[\w+\]/g, "c1");
    act(() => router.push({ pathname: join("/", path) }));
    await pass();
    expect({ file, looseTexts: looseTexts(screen.toJSON()) }).toEqual({ file, looseTexts: [] });
  }
});
