import * as v from "valibot";

import { createAuthApi } from "./auth-api";
import { nextRefreshBackoffMs } from "./refresh-timer";
import { createSession } from "./session";
import { memberReply } from "./session-user";
import { createTokenAuthority } from "./token-authority";

import type { AppPhase } from "@/platform/app-state";
import type { AuthSessionResult } from "@/platform/browser";
import { FormerMemberError } from "@/shell/api/api-client";
import type { HttpReply, HttpRequest } from "@/shell/api/http";
import type { Connectivity } from "@/shell/connectivity/connectivity";
import { settleWithin } from "@/shell/settle-within";

jest.mock("@/platform/build-config", () => ({
  buildConfig: () => ({ variant: { apiOrigin: "https://portal.test" } }),
}));

const mockStored = new Map<string, string>();
const mockFaults = { read: false, write: false };
jest.mock("@/platform/secure-storage", () => ({
  secureStorage: {
    getItem: async (key: string) => {
      if (mockFaults.read) throw new Error("keystore busy");
      return mockStored.get(key) ?? null;
    },
    setItem: async (key: string, value: string) => {
      if (mockFaults.write) throw new Error("keystore busy");
      mockStored.set(key, value);
    },
    deleteItem: async (key: string) => {
      if (mockFaults.write) throw new Error("keystore busy");
      mockStored.delete(key);
    },
  },
}));

const ORIGIN = "https://portal.test";
const REDIRECT = "talinkora://auth";
const MINUTE = 60_000;

beforeEach(() => {
  jest.useFakeTimers({ now: new Date("2030-01-01T12:00:00Z") });
  jest.spyOn(console, "warn").mockImplementation(() => undefined);
  mockStored.clear();
  Object.assign(mockFaults, { read: false, write: false });
});
afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

const settle = () => jest.advanceTimersByTimeAsync(0);

/** Runs out after that many minutes; the name tells one token from another. */
function token(name: string, minutes = 15): string {
  const payload = btoa(JSON.stringify({ name, exp: (Date.now() + minutes * MINUTE) / 1000 }));
  return `head.${payload}.${name}`;
}
const pair = (name: string, minutes?: number) => ({
  accessToken: token(name, minutes),
  refreshToken: `refresh-${name}`,
});
const tokens = (name: string, minutes?: number) => ({
  ...pair(name, minutes),
  expiresIn: 900,
  refreshExpiresIn: 2_592_000,
});
const member = (name: string) => ({ id: name, email: `${name}@portal.test`, name, spiritualName: " " });

function store({ accessToken, refreshToken }: ReturnType<typeof pair>) {
  mockStored.set("tk.accessToken", accessToken);
  mockStored.set("tk.refreshToken", refreshToken);
}

type Call = {
  path: string;
  method: string;
  /** The name of the token that the request carried. */
  as: string | undefined;
  body: unknown;
  /** A text is a page, anything else travels as JSON. */
  reply: (status: number, body?: unknown) => void;
  fail: () => void;
};

/** The real session, token authority and API client, over a portal that answers when and as a test says. */
function start({ connectivity = "online" }: { connectivity?: Connectivity } = {}) {
  const calls: Call[] = [];
  const answers = new Map<string, (call: Call) => void>();
  const http = (url: string, request: HttpRequest) =>
    new Promise<HttpReply>((resolve, reject) => {
      const call: Call = {
        path: url.slice(ORIGIN.length),
        method: request.method,
        as: request.headers.Authorization?.split(".").at(-1),
        body: typeof request.body === "string" ? JSON.parse(request.body) : request.body,
        reply: (status, body = "") =>
          resolve({ status, text: async () => (typeof body === "string" ? body : JSON.stringify(body)) }),
        fail: () => reject(new TypeError("Network request failed")),
      };
      calls.push(call);
      answers.get(call.path)?.(call);
    });

  const authApi = createAuthApi(ORIGIN, http);
  const tokenAuthority = createTokenAuthority({ authApi });
  const kept = new Map<string, string>();
  let onPhase: (phase: AppPhase) => void = () => undefined;
  let onClearedElsewhere = () => {};
  const openAuthSession = jest.fn(async (_url: string): Promise<AuthSessionResult> => ({
    kind: "dismissed",
  }));
  const session = createSession({
    apiOrigin: ORIGIN,
    authRedirect: () => REDIRECT,
    tokenAuthority,
    authApi,
    crypto: { randomBytes: (count) => new Uint8Array(count), sha256Base64: async () => "digest=" },
    tripMemory: {
      get: (key) => kept.get(key) ?? null,
      set: (key, value) => (value === null ? kept.delete(key) : kept.set(key, value)),
    },
    openAuthSession,
    probeConnectivity: async () => connectivity,
    onAppPhaseChange: (listener) => {
      onPhase = listener;
      return () => undefined;
    },
    onTokensClearedElsewhere: (listener) => {
      onClearedElsewhere = listener;
      return () => undefined;
    },
    unregisterDevice: (api, limitMs) =>
      settleWithin(api.request("/notifications/devices", { method: "DELETE" }), limitMs),
    http,
  });
  session.start();
  return {
    calls,
    count: (path: string) => calls.filter((call) => call.path === path).length,
    last: (path: string) => {
      const call = calls.findLast((candidate) => candidate.path === path);
      if (!call) throw new Error(`Nobody asked for ${path}`);
      return call;
    },
    answer: (path: string, reply: (call: Call) => void) => void answers.set(path, reply),
    openAuthSession,
    tokenAuthority,
    setPhase: (phase: AppPhase) => onPhase(phase),
    clearElsewhere: () => onClearedElsewhere(),
    get now() {
      const { status, user } = session.get();
      return { status, user: user?.id ?? null };
    },
    get displayName() {
      return session.get().user?.displayName;
    },
    session: session.get(),
  };
}

async function startSigned(name: string, minutes?: number) {
  store(pair(name, minutes));
  const app = start();
  await settle();
  app.last("/users/me").reply(200, member(name));
  await settle();
  expect(app.now).toEqual({ status: "signed", user: name });
  return app;
}

async function signIn(app: ReturnType<typeof start>, name: string) {
  app.answer("/auth/app/dev-login", (call) => call.reply(201, tokens(name)));
  const done = app.session.signInDev(`${name}@portal.test`, "");
  await settle();
  return done.catch(() => undefined);
}

describe("restore", () => {
  test("without a stored pair the member is a guest, and nothing is asked", async () => {
    const app = start();
    await settle();
    expect(app.now.status).toBe("guest");
    expect(app.calls).toHaveLength(0);
  });

  test("offline the member enters at once, and a late answer brings the record", async () => {
    store(pair("anna"));
    const app = start({ connectivity: "offline" });
    await settle();
    expect(app.now).toEqual({ status: "signed", user: null });
    app.last("/users/me").reply(200, member("anna"));
    await settle();
    expect(app.now).toEqual({ status: "signed", user: "anna" });
  });

  test("a silent server lets the member in after a while", async () => {
    store(pair("anna"));
    const app = start();
    await jest.advanceTimersByTimeAsync(7999);
    expect(app.now.status).toBe("loading");
    await jest.advanceTimersByTimeAsync(1);
    expect(app.now).toEqual({ status: "signed", user: null });
  });

  test("a sign-in refused while the record hangs ends as a guest, not in loading for ever", async () => {
    store(pair("anna", 0));
    const app = start();
    app.answer("/auth/app/refresh", (call) => call.reply(401));
    await jest.advanceTimersByTimeAsync(8000);
    expect(app.now.status).toBe("guest");
    expect(mockStored.size).toBe(0);
  });
});

describe("late answers", () => {
  test("the record that arrives after a sign-out leaves the member signed out", async () => {
    const app = await startSigned("anna");
    const reload = expect(app.session.reloadUser()).rejects.toBeInstanceOf(FormerMemberError);
    await settle();
    const late = app.last("/users/me");
    void app.session.signOut();
    await jest.advanceTimersByTimeAsync(2000);
    expect(app.now.status).toBe("guest");
    late.reply(200, member("anna"));
    await reload;
    expect(app.now).toEqual({ status: "guest", user: null });
  });

  test("a load that was asked for before a change of the profile doesn't undo it", async () => {
    const app = await startSigned("anna");
    const reload = app.session.reloadUser();
    await settle();
    app.session.takeUser(v.parse(memberReply, { ...member("anna"), spiritualName: "Ананда" }));
    app.last("/users/me").reply(200, member("anna"));
    await reload;
    expect(app.displayName).toBe("Ананда");
    app.session.takeUser(v.parse(memberReply, member("boris")));
    expect(app.now.user).toBe("anna");
  });

  test("the former member's record is not shown to the next one", async () => {
    const app = await startSigned("anna");
    app.session.reloadUser().catch(() => undefined);
    await settle();
    const late = app.last("/users/me");
    void app.session.signOut();
    await jest.advanceTimersByTimeAsync(2000);
    void signIn(app, "boris");
    await settle();
    late.reply(200, member("anna"));
    await settle();
    expect(app.now).toEqual({ status: "signed", user: null });
    app.last("/users/me").reply(200, member("boris"));
    await settle();
    expect(app.now).toEqual({ status: "signed", user: "boris" });
  });

  test("the former member's request neither ends the new sign-in nor goes out again under it", async () => {
    const app = await startSigned("anna");
    const request = app.session.api.request("/chat/messages", { method: "POST" });
    const failure = expect(request).rejects.toMatchObject({ status: 401 });
    await settle();
    const late = app.last("/chat/messages");
    void app.session.signOut();
    await jest.advanceTimersByTimeAsync(2000);
    void signIn(app, "boris");
    await settle();
    app.answer("/auth/app/refresh", (call) => call.reply(200, tokens("boris-2")));
    late.reply(401);
    await failure;
    expect(app.now.status).toBe("signed");
    expect(app.count("/chat/messages")).toBe(1);
  });

  test("a sign-out in another window leaves this one nothing of whoever signs in there", async () => {
    const app = await startSigned("anna");
    const sent = app.session.api.request("/messages", { method: "POST", body: {} }).catch(String);
    await settle();
    store(pair("boris"));
    app.clearElsewhere();
    expect(app.now).toEqual({ status: "guest", user: null });

    app.last("/messages").reply(401);
    expect(await sent).toMatch("Сессия закончилась");
    expect([app.count("/messages"), app.count("/auth/app/refresh")]).toEqual([1, 0]);
    expect(mockStored.get("tk.refreshToken")).toBe("refresh-boris");
  });

  test.each(["signed out", "signed in anew"])(
    "a refreshed pair is thrown away once the member %s",
    async (end) => {
      const app = await startSigned("anna");
      const refresh = app.tokenAuthority.refresh();
      await settle();
      await app.tokenAuthority.drop();
      if (end === "signed in anew") await app.tokenAuthority.adopt(pair("boris"));
      app.last("/auth/app/refresh").reply(200, tokens("anna-2"));
      const result = await refresh;
      if (end === "signed out") {
        expect(result).toEqual({ kind: "rejected" });
        expect(mockStored.size).toBe(0);
      } else {
        expect(result).toMatchObject({ kind: "refreshed", accessToken: mockStored.get("tk.accessToken") });
        expect(mockStored.get("tk.refreshToken")).toBe("refresh-boris");
      }
    },
  );
});

describe("refresh", () => {
  test("storage that fails for a moment costs nobody the sign-in", async () => {
    const app = await startSigned("anna");
    mockFaults.read = true;
    mockFaults.write = true;
    app.answer("/auth/app/refresh", (call) => call.reply(200, tokens("anna-2")));
    expect(await app.tokenAuthority.refresh()).toMatchObject({ kind: "refreshed" });
    expect(app.now.status).toBe("signed");

    Object.assign(mockFaults, { read: false, write: false });
    app.answer("/auth/app/refresh", (call) => call.reply(200, tokens("anna-3")));
    await app.tokenAuthority.refresh();
    // The pair left in storage was spent by then.
    expect(app.last("/auth/app/refresh").body).toEqual({ refreshToken: "refresh-anna-2" });
    expect(mockStored.get("tk.refreshToken")).toBe("refresh-anna-3");
  });

  test("a pair that storage would not take is saved with the next request", async () => {
    const app = await startSigned("anna");
    mockFaults.write = true;
    app.answer("/auth/app/refresh", (call) => call.reply(200, tokens("anna-2")));
    await app.tokenAuthority.refresh();
    mockFaults.write = false;
    void app.session.api.request("/chat/conversations");
    await settle();
    expect(mockStored.get("tk.refreshToken")).toBe("refresh-anna-2");
  });

  test("after a refusal another pair in storage is taken; without one the member is signed out", async () => {
    const app = await startSigned("anna");
    const refresh = app.tokenAuthority.refresh();
    await settle();
    store(pair("elsewhere"));
    app.last("/auth/app/refresh").reply(401);
    expect(await refresh).toMatchObject({ kind: "refreshed", accessToken: token("elsewhere") });
    expect(app.now.status).toBe("signed");

    app.answer("/auth/app/refresh", (call) => call.reply(403));
    expect(await app.tokenAuthority.refresh()).toEqual({ kind: "rejected" });
    expect(app.now).toEqual({ status: "guest", user: null });
    expect(mockStored.size).toBe(0);
  });

  test("a page of some filter on the way costs nobody the sign-in", async () => {
    const app = await startSigned("anna");
    app.answer("/auth/app/refresh", (call) => call.reply(403, "<html>Доступ ограничен</html>"));
    expect(await app.tokenAuthority.refresh()).toEqual({ kind: "unavailable" });
    expect(app.now.status).toBe("signed");
  });

  test("an unreachable server is asked again ever later, and at once when the app comes back", async () => {
    const app = await startSigned("anna", 2);
    const asked = () => app.count("/auth/app/refresh");
    app.answer("/auth/app/refresh", (call) => call.fail());
    await jest.advanceTimersByTimeAsync(MINUTE);
    expect(asked()).toBe(1);
    for (const [index, delay] of [5000, 15_000, 45_000, 135_000, 300_000, 300_000].entries()) {
      await jest.advanceTimersByTimeAsync(delay - 1);
      expect(asked()).toBe(index + 1);
      await jest.advanceTimersByTimeAsync(1);
      expect(asked()).toBe(index + 2);
    }
    app.setPhase("background");
    await jest.advanceTimersByTimeAsync(10 * MINUTE);
    expect(asked()).toBe(7);
    app.setPhase("active");
    expect(app.now.status).toBe("signed");
    await settle();
    expect(asked()).toBe(8);
  });

  test("with the phone's clock ahead, tokens that are due as they come are not refreshed without pause", async () => {
    const app = await startSigned("anna", -60);
    app.answer("/auth/app/refresh", (call) => call.reply(200, tokens("anna", -60)));
    await jest.advanceTimersByTimeAsync(60 * MINUTE);
    expect(app.count("/auth/app/refresh")).toBeLessThan(17);
  });

  test("a token that lasts for months is not refreshed at once", async () => {
    const app = await startSigned("anna", 100 * 24 * 60);
    await jest.advanceTimersByTimeAsync(24 * 60 * MINUTE);
    expect(app.count("/auth/app/refresh")).toBe(0);
  });

  test.each([
    [0, 5000],
    [1.9, 15_000],
    [4, 300_000],
    [1e9, 300_000],
    [-1, 5000],
    [NaN, 5000],
  ])("after %p failures the next try waits %p ms", (count, delay) => {
    expect(nextRefreshBackoffMs(count)).toBe(delay);
  });
});

describe("web sign-in", () => {
  const returned = `${REDIRECT}?code=c1`;

  test("one return is exchanged once, though the browser and the return screen both bring it", async () => {
    const app = start();
    await settle();
    app.openAuthSession.mockResolvedValue({ kind: "returned", url: returned });
    app.answer("/users/me", (call) => call.reply(200, member("anna")));
    const done = app.session.signIn("yandex");
    await settle();
    await app.session.completeSignIn(returned);
    app.last("/auth/app/token").reply(201, tokens("anna"));
    await done;
    expect(app.openAuthSession.mock.calls[0]?.[0]).toBe(
      `${ORIGIN}/auth/yandex?app_redirect=talinkora%3A%2F%2Fauth&app_challenge=digest`,
    );
    expect(app.count("/auth/app/token")).toBe(1);
    expect(app.now).toEqual({ status: "signed", user: "anna" });
    expect(mockStored.get("tk.refreshToken")).toBe("refresh-anna");
  });

  test("storage that fails for a moment does not spoil it", async () => {
    const app = start();
    await settle();
    mockFaults.write = true;
    app.answer("/users/me", (call) => call.reply(200, member("anna")));
    await signIn(app, "anna");
    expect(app.now).toEqual({ status: "signed", user: "anna" });
    mockFaults.write = false;
    await app.session.reloadUser();
    expect(mockStored.get("tk.refreshToken")).toBe("refresh-anna");
  });

  test("on a phone without a browser it says what is missing", async () => {
    const app = start();
    await settle();
    app.openAuthSession.mockRejectedValue(new Error("No matching browser activity found"));
    await expect(app.session.signIn("google")).rejects.toThrow("Браузер не открылся");
  });

  test("a closed browser and a foreign address leave the way open; an error ends it", async () => {
    const app = start();
    await settle();
    await app.session.signIn("google");
    await app.session.completeSignIn("https://elsewhere.test/auth?code=c1");
    expect(app.now.status).toBe("guest");
    await expect(app.session.completeSignIn(`${REDIRECT}?error=Отменено`)).rejects.toThrow("Отменено");
    await app.session.completeSignIn(returned);
    expect(app.count("/auth/app/token")).toBe(0);
  });
});

describe("sign-out", () => {
  test("neither a hook nor the server can hold it up", async () => {
    const app = await startSigned("anna");
    app.session.registerBeforeSignOut(() => new Promise(() => undefined));
    const done = jest.fn();
    void app.session.signOut().then(done);
    await jest.advanceTimersByTimeAsync(4000);
    expect(done).toHaveBeenCalled();
    expect(app.now).toEqual({ status: "guest", user: null });
    expect(mockStored.size).toBe(0);
  });

  test("it ends the pair that is valid by then", async () => {
    const app = await startSigned("anna");
    app.answer("/auth/app/refresh", (call) => call.reply(200, tokens("anna-2")));
    app.answer("/notifications/devices", (call) => call.reply(call.as === "anna" ? 401 : 200));
    await app.session.signOut();
    expect(app.last("/auth/app/logout").body).toEqual({ refreshToken: "refresh-anna-2" });
  });

  test("storage that would not clear is cleared on the second try", async () => {
    const app = await startSigned("anna");
    app.answer("/notifications/devices", (call) => call.reply(200));
    mockFaults.write = true;
    const done = app.session.signOut();
    await settle();
    mockFaults.write = false;
    await done;
    await app.tokenAuthority.hydrate();
    await settle();
    expect(app.now.status).toBe("guest");
    expect(mockStored.size).toBe(0);
  });
});
