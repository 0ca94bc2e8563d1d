/*
 * Runs the real API client over a scripted HTTP function and a scripted session. Each test gives
 * open the answers in the order they are to come, makes requests, then checks the result along
 * with how often the client sent, refreshed or reported an expired session. The session has no
 * signInMark, so to the client the member stays the same throughout.
 */
import * as v from "valibot";

import { createApiClient } from "./api-client";
import type { HttpOperation } from "./http";

import type { RefreshResult } from "@/shell/session/token-authority";

type Answer = { status: number; text?: string };

function open(
  answers: Answer[],
  refreshed: RefreshResult = { kind: "refreshed", accessToken: "new" },
  held: string | null = "old",
) {
  // Each call takes the next answer off the list. Once the list is empty, the reply is a 200 with
  // no text, which the client reads as undefined.
  const http = jest.fn<ReturnType<HttpOperation>, Parameters<HttpOperation>>(async () => {
    const { status, text = "" } = answers.shift() ?? { status: 200 };
    return { status, text: async () => text };
  });
  const refresh = jest.fn(async () => refreshed);
  const onSessionExpired = jest.fn();
  const session = { getAccessToken: async () => held, refresh };
  // The two slashes at the end are deliberate: the URL expected below has just one before the
  // path, which itself comes without any.
  const api = createApiClient({ baseUrl: "https://api.test//", session, onSessionExpired, fetchImpl: http });
  return { api, http, refresh, onSessionExpired };
}

test("a request carries the token and its body as JSON", async () => {
  const { api, http } = open([{ status: 200, text: '{"ok":true}' }]);
  // The caller's Accept replaces the default, but its Authorization loses to the session's token,
  // which is spread in later.
  const headers = { Accept: "text/plain", Authorization: "mine" };
  // A null body is still a body and goes out as the JSON text "null"; only undefined means that
  // there is none.
  await expect(api.request("users/me", { method: "POST", body: null, headers })).resolves.toEqual({
    ok: true,
  });
  expect(http).toHaveBeenCalledWith("https://api.test/users/me", {
    method: "POST",
    headers: { Accept: "text/plain", Authorization: "Bearer old", "Content-Type": "application/json" },
    body: "null",
    signal: undefined,
    credentials: "omit",
  });
});

test("a reply without a body is a success", async () => {
  await expect(open([{ status: 204 }]).api.request("/x")).resolves.toBeUndefined();
});

const named = v.object({ name: v.string() });

test("a reply is read by its schema", async () => {
  // The field "new" is unknown to the schema and is dropped from the result, so a server may add
  // fields without breaking the app.
  const { api } = open([{ status: 200, text: '{"name":"Анна","new":1}' }]);
  await expect(api.request("/x", { reply: named })).resolves.toEqual({ name: "Анна" });
});

// The first case fails while the text is parsed, before the schema is looked at. The other two
// parse, the empty text as undefined, and fail against the schema. All end as the same 502,
// although the server said 200.
test.each([
  ["a page instead of JSON", "<html>Ведутся работы</html>"],
  ["another record", '{"title":"Анна"}'],
  ["nothing", ""],
])("a success with %s is a failure of the server", async (_case, text) => {
  jest.spyOn(console, "warn").mockImplementation();
  const { api } = open([{ status: 200, text }]);
  await expect(api.request("/x", { reply: named })).rejects.toMatchObject({ name: "ApiError", status: 502 });
});

test.each([
  ['{"message":["раз","два"]}', "раз; два"],
  ['{"message":"занято"}', "занято"],
  ['{"message":""}', "Запрос завершился с кодом 400"],
  ["<html>", "Запрос завершился с кодом 400"],
])("a refusal with %s fails with %p", async (text, message) => {
  await expect(open([{ status: 400, text }]).api.request("/x")).rejects.toMatchObject({
    status: 400,
    message,
  });
});

test("requests refused together share one refresh, and each goes out once more", async () => {
  // Only the two refusals are scripted, so both repeats get the default 200.
  const { api, http, refresh } = open([{ status: 401 }, { status: 401 }]);
  const form = new FormData();
  await Promise.all([api.request("/a", { method: "POST", body: form }), api.request("/b")]);
  expect(refresh).toHaveBeenCalledTimes(1);
  // The first two calls are the refused ones; what follows are the repeats.
  const again = http.mock.calls.slice(2);
  expect(again.map(([url, { headers }]) => [url.at(-1), headers.Authorization])).toEqual([
    ["a", "Bearer new"],
    ["b", "Bearer new"],
  ]);
  expect(again[0]?.[1].body).toBe(form);
  // A form goes without a Content-Type, because the platform has to write it itself with the
  // boundary between the parts.
  expect(again[0]?.[1].headers).not.toHaveProperty("Content-Type");
});

test.each<
  [string, RefreshResult, string | null, { sent: number; refreshes: number; expired: number; status: number }]
>([
  [
    "refused again",
    { kind: "refreshed", accessToken: "new" },
    "old",
    { sent: 2, refreshes: 1, expired: 1, status: 401 },
  ],
  ["refresh refused", { kind: "rejected" }, "old", { sent: 1, refreshes: 1, expired: 1, status: 401 }],
  ["refresh unreachable", { kind: "unavailable" }, "old", { sent: 1, refreshes: 1, expired: 0, status: 0 }],
  ["no token", { kind: "rejected" }, null, { sent: 1, refreshes: 0, expired: 1, status: 401 }],
])("a 401, %s", async (_case, refreshed, held, expected) => {
  // The second 401 is used only if the request is repeated. With a refreshed token that makes two
  // sends and then an expired session; an unavailable refresh ends after one send with status 0
  // and keeps the session.
  const { api, http, refresh, onSessionExpired } = open([{ status: 401 }, { status: 401 }], refreshed, held);
  await expect(api.request("/x")).rejects.toMatchObject({ name: "ApiError", status: expected.status });
  expect(http).toHaveBeenCalledTimes(expected.sent);
  expect(refresh).toHaveBeenCalledTimes(expected.refreshes);
  expect(onSessionExpired).toHaveBeenCalledTimes(expected.expired);
});
