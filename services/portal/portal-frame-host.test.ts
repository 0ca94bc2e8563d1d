/*
 * Runs the real host with a fake session and a fake frame window, and checks when the portal is
 * given the sign-in and when the frame is hidden, loaded anew or taken away. `setUp` opens a host,
 * and `say` and `ready` play the portal's messages. The tests settle the renewals and reloads by
 * hand, so something can happen between a question and its answer; `settled` then lets the host go
 * on before the result is checked.
 */
import { createPortalFrameHost } from "./portal-frame-host";

const PORTAL = "https://talinkora.example";
const NOW = Date.parse("2026-03-01T12:00:00Z");

/** A token that is valid for so many more seconds. */
function tokenFor(seconds: number): string {
  // `exp` of a JWT counts in seconds, hence the division. The host reads nothing but this middle
  // part.
  return `h.${btoa(JSON.stringify({ exp: NOW / 1000 + seconds }))}.s`;
}

/** Promises that the test settles itself. */
function questions<T>() {
  const asked: { resolve: (value: T) => void; reject: (error: Error) => void }[] = [];
  // Call number n leaves its settlers at `asked[n]`, counted from 0, so a test can answer calls in
  // an order of its choice or not at all.
  const ask = jest.fn(() => new Promise<T>((resolve, reject) => asked.push({ resolve, reject })));
  return { ask, asked };
}

/**
 * Lets chains of promises run on for five microtask turns. Waiting for a `setTimeout` would hang,
 * since the timers are faked.
 */
const settled = async () => {
  for (let turn = 0; turn < 5; turn += 1) await Promise.resolve();
};

/**
 * 900 seconds are well above the 60 that the host asks for, so by default no renewal gets in the
 * way.
 */
function setUp({ cookieSession = false, token = tokenFor(900) as string | null } = {}) {
  const held = { token };
  const refresh = questions<{ kind: "unavailable" }>();
  const reload = questions<void>();
  const signOutHooks: (() => unknown)[] = [];
  const signOut = jest.fn(async () => undefined);
  const leave = jest.fn();
  const host = createPortalFrameHost({
    portalOrigin: PORTAL,
    leave,
    session: {
      cookieSession,
      getAccessToken: () => held.token,
      refreshAccessToken: refresh.ask,
      reloadUser: reload.ask,
      signOut,
      registerBeforeSignOut(hook) {
        signOutHooks.push(hook);
        // The host calls this when it is closed, and an empty `signOutHooks` then shows that no
        // hook was left behind.
        return () => signOutHooks.splice(signOutHooks.indexOf(hook), 1);
      },
    },
  });
  const frame = { postMessage: jest.fn() };
  // The window is set and the host opened before the first message, because `receive` drops
  // whatever comes earlier.
  host.setWindow(frame);
  const close = host.open();
  const say = (data: unknown) => host.receive({ origin: PORTAL, source: frame, data }, "dark");
  const ready = (nonce: unknown) => say({ type: "tk:mini-app:ready", nonce });
  return { host, held, refresh, reload, signOutHooks, signOut, leave, frame, close, say, ready };
}

// `queueMicrotask` stays real, so what is queued with it runs although the clock stands still.
beforeEach(() => jest.useFakeTimers({ now: NOW, doNotFake: ["queueMicrotask"] }));
afterEach(() => jest.useRealTimers());

test("the portal gets the sign-in once for each time it asks, and nobody else may read it", async () => {
  const { held, frame, host, ready } = setUp();
  ready("one");
  // The same nonce again gets no second answer, a nonce that is a number fails the schema, and
  // another origin is refused.
  ready("one");
  ready(7);
  host.receive(
    { origin: "https://evil.example", source: frame, data: { type: "tk:mini-app:ready" } },
    "dark",
  );
  await settled();
  const session = { type: "tk:mini-app:session", accessToken: held.token, expiresAt: NOW + 900_000 };
  // The origin goes along as the second argument, so the browser delivers the token to no page of
  // another site.
  expect(frame.postMessage.mock.calls).toEqual([[{ ...session, nonce: "one", theme: "dark" }, PORTAL]]);
  ready("two");
  await settled();
  expect(frame.postMessage).toHaveBeenCalledTimes(2);
});

// The limit itself is enough: 60 seconds left are handed over as they are, 59 are renewed. The
// second `ready` adds no renewal, as the nonce is noted before the wait.
test.each([
  [60, 0],
  [59, 1],
])("a token that is valid for %d more seconds is renewed %d times first", async (seconds, renewals) => {
  const { held, refresh, frame, ready } = setUp({ token: tokenFor(seconds) });
  ready("one");
  ready("one");
  await settled();
  expect(refresh.ask).toHaveBeenCalledTimes(renewals);
  // Without a connection the old one stays.
  refresh.asked[0]?.resolve({ kind: "unavailable" });
  await settled();
  expect(frame.postMessage).toHaveBeenCalledTimes(1);
  expect(frame.postMessage.mock.lastCall?.[0]).toMatchObject({ accessToken: held.token });
});

test("without any token the page says so, unless it has been left", async () => {
  for (const left of [false, true]) {
    const { host, refresh, frame, ready, close } = setUp({ token: null });
    ready("one");
    // Leaving while the renewal is pending makes the host drop the answer, so the phase stays
    // "open" and no failure is set.
    if (left) close();
    refresh.asked[0]?.resolve({ kind: "unavailable" });
    await settled();
    expect(host.get().phase).toBe(left ? "open" : "failed");
    expect(frame.postMessage).not.toHaveBeenCalled();
  }
});

test("a sign-out, in the app or in the portal, takes the frame away first", async () => {
  // Ten seconds are too few, so a renewal is pending when the hooks run. Its late answer must not
  // send the token to a closed frame.
  const inApp = setUp({ token: tokenFor(10) });
  inApp.ready("one");
  for (const hook of inApp.signOutHooks) hook();
  expect(inApp.host.get().phase).toBe("closed");
  inApp.refresh.asked[0]?.resolve({ kind: "unavailable" });
  await settled();
  expect(inApp.frame.postMessage).not.toHaveBeenCalled();
  inApp.close();
  expect(inApp.signOutHooks).toEqual([]);

  const inPortal = setUp();
  // This message counts for a cookie session only, so the frame stays open here.
  inPortal.say({ type: "tk:cookie-portal:session-ended" });
  expect(inPortal.host.get().phase).toBe("open");
  inPortal.say({ type: "tk:mini-app:logout" });
  // Closed at once, before the sign-out has finished; `leave` follows after it.
  expect(inPortal.host.get().phase).toBe("closed");
  await settled();
  expect(inPortal.signOut).toHaveBeenCalledTimes(1);
  expect(inPortal.leave).toHaveBeenCalledTimes(1);
});

describe("a portal that knows the member by a cookie", () => {
  test("is heard only when its sign-in has ended", async () => {
    const { host, reload, say, ready, frame, signOut, leave } = setUp({ cookieSession: true });
    // With a cookie session the host hands over no token and takes no sign-out from the portal, so
    // both messages go unanswered.
    ready("one");
    say({ type: "tk:mini-app:logout" });
    await settled();
    expect([frame.postMessage, signOut].map(({ mock }) => mock.calls.length)).toEqual([0, 0]);
    say({ type: "tk:cookie-portal:session-ended" });
    expect(host.get().phase).toBe("closed");
    // A failed reload is swallowed, and the host leaves all the same.
    reload.asked[0]?.reject(new Error("401"));
    await settled();
    expect(leave).toHaveBeenCalledTimes(1);
  });

  test("hides while the app makes sure of the member, and then loads anew", async () => {
    const { host, reload } = setUp({ cookieSession: true });
    host.pageHidden();
    expect(host.get().visible).toBe(false);
    host.pageShown();
    // A second check overtakes the first, whose rejection is then ignored instead of ending in
    // "failed".
    host.pageShown();
    reload.asked[0]?.reject(new Error("overtaken"));
    // A page that finishes loading during a check stays hidden until the member is known.
    host.loaded();
    await settled();
    expect(host.get()).toEqual({ phase: "open", visible: false, frame: 0 });
    reload.asked[1]?.resolve();
    await settled();
    // The new number loads the page anew, and it stays hidden until `loaded` is called for it.
    expect(host.get()).toEqual({ phase: "open", visible: false, frame: 1 });
    host.loaded();
    expect(host.get().visible).toBe(true);
  });

  test("gives way when the member can't be made sure of", async () => {
    const { host, reload } = setUp({ cookieSession: true });
    host.pageShown();
    // The host doesn't look at why the reload failed: being offline ends in "failed" just as a
    // lost sign-in would.
    reload.asked[0]?.reject(new Error("offline"));
    await settled();
    expect(host.get().phase).toBe("failed");
  });
});
