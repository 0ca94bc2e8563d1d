/*
 * Drives the background decline and end requests against fake tokens and a fake HTTP function. A
 * setup helper builds the action for a test, answers its requests with the listed statuses in
 * order and records what was sent. The tests then compare the boolean result, the tokens used and
 * the number of refreshes, which shows when a refused token leads to a second try.
 */
import { createBackgroundCallAction } from "./background-call-actions";

import type { HttpRequest } from "@/shell/api/http";
import type { RefreshResult } from "@/shell/session/token-authority";

// The module builds a default action while it loads, so this import must resolve; an empty object
// is enough because the tests pass their own tokens.
jest.mock("@/shell/session/token-authority", () => ({ tokenAuthority: {} }));
jest.mock("@/shell/variant/app-variant", () => ({ appVariant: () => ({ apiOrigin: "https://api.test/" }) }));

type Setup = { stored?: string | null; reread?: string | null; refresh?: RefreshResult; statuses?: number[] };

function setUp({
  stored = "one",
  reread = stored,
  refresh = { kind: "unavailable" },
  statuses = [200],
}: Setup) {
  const sent: [url: string, request: HttpRequest][] = [];
  // Copied because shift() empties the list, which belongs to the caller.
  const answers = [...statuses];
  const refreshes = jest.fn(async () => refresh);
  const act = createBackgroundCallAction({
    tokenAuthority: {
      getAccessToken: async () => stored,
      rereadAccessToken: async () => reread,
      refresh: refreshes,
    },
    async fetchImpl(url, request) {
      // Recorded before the answer is chosen, so a request that fails still shows up with its
      // token.
      sent.push([url, request]);
      const status = answers.shift();
      // An empty status list thus plays a lost connection, which the action must turn into false.
      if (status === undefined) throw new TypeError("Network request failed");
      return { status, text: async () => "" };
    },
  });
  return { act, sent, refreshes, tokens: () => sent.map(([, { headers }]) => headers.Authorization) };
}

test("declines and ends with the stored sign-in", async () => {
  const { act, sent } = setUp({ statuses: [204, 204] });
  await expect(act("a/b", "decline")).resolves.toBe(true);
  await expect(act("7", "end")).resolves.toBe(true);
  expect(sent).toEqual([
    [
      "https://api.test/chat/calls/a%2Fb/decline",
      { method: "POST", headers: { Authorization: "Bearer one" }, credentials: "omit" },
    ],
    [
      "https://api.test/chat/calls/7/end",
      {
        method: "POST",
        headers: { Authorization: "Bearer one", "Content-Type": "application/json" },
        body: '{"reason":"hangup"}',
        credentials: "omit",
      },
    ],
  ]);
});

const refreshed: RefreshResult = { kind: "refreshed", accessToken: "two" };
// An unused status matters too: when the refresh fails, the 200 stays in the list, since one token
// proves that no second request went out.
test.each<[string, Setup, { done: boolean; tokens: string[]; refreshes: number }]>([
  ["no sign-in", { stored: null }, { done: false, tokens: [], refreshes: 0 }],
  ["no connection", { statuses: [] }, { done: false, tokens: ["one"], refreshes: 0 }],
  ["a refusal", { statuses: [409] }, { done: false, tokens: ["one"], refreshes: 0 }],
  [
    "a token that the app renewed meanwhile",
    { reread: "new", statuses: [401, 200] },
    { done: true, tokens: ["one", "new"], refreshes: 0 },
  ],
  [
    "a token that has to be renewed",
    { refresh: refreshed, statuses: [401, 200] },
    { done: true, tokens: ["one", "two"], refreshes: 1 },
  ],
  [
    "a renewed token that is refused as well",
    { refresh: refreshed, statuses: [401, 401] },
    { done: false, tokens: ["one", "two"], refreshes: 1 },
  ],
  ["a refresh that fails", { statuses: [401, 200] }, { done: false, tokens: ["one"], refreshes: 1 }],
])("%s", async (_, setup, expected) => {
  const { act, tokens, refreshes } = setUp(setup);
  await expect(act("7", "decline")).resolves.toBe(expected.done);
  expect(tokens()).toEqual(expected.tokens.map((token) => `Bearer ${token}`));
  expect(refreshes).toHaveBeenCalledTimes(expected.refreshes);
});

test("an id that would address another resource sends nothing", async () => {
  const { act, sent } = setUp({});
  // The default setup has a token and a 200 ready, so false can come only from building the URL.
  await expect(act("..", "decline")).resolves.toBe(false);
  expect(sent).toEqual([]);
});
