/*
 * Checks the requests that the chat operations send: method, escaped path, query and body. The
 * real API client runs over a fake fetch that records each request in `sent` and answers with one
 * fixed reply.
 */
import { createChatApi, type ChatApi } from "./chat-api";

import { createApiClient } from "@/shell/api/api-client";

const sent = jest.fn();

/** Over the real client, so that what reaches the server is seen. */
const chat = createChatApi(
  createApiClient({
    baseUrl: "https://portal.test",
    session: { getAccessToken: async () => "token", refresh: jest.fn() },
    // The body is recorded as fetch gets it, already a JSON string, which is why the role below is
    // expected as text.
    fetchImpl: async (url, { method, body }) => {
      sent(`${method} ${url.replace("https://portal.test", "")}`, body);
      return { status: 200, text: async () => '{"id":"c","messages":[],"items":[]}' };
    },
  }),
);

beforeEach(() => sent.mockClear());

/**
 * Each row holds the case's name, the call, the method with the path, and the body, undefined when
 * none may be sent.
 */
const requests: [string, (api: ChatApi) => Promise<unknown>, string, unknown][] = [
  [
    "an id stays one segment",
    (api) => api.accept("a/b ю"),
    "POST /chat/conversations/a%2Fb%20%D1%8E/accept",
    undefined,
  ],
  ["read marks carry no body", (api) => api.markRead("c"), "POST /chat/conversations/c/read", undefined],
  ["neither does typing", (api) => api.typing("c"), "POST /chat/conversations/c/typing", undefined],
  ["the newest page", (api) => api.detail("c", ""), "GET /chat/conversations/c", undefined],
  [
    "an older page",
    (api) => api.detail("c", "2024-03-01T10:00:00.000Z"),
    "GET /chat/conversations/c?before=2024-03-01T10%3A00%3A00.000Z",
    undefined,
  ],
  ["leaving", (api) => api.leave("c"), "DELETE /chat/conversations/c/members/me", undefined],
  [
    "a role",
    (api) => api.setMemberRole("c", "u/1", "admin"),
    "POST /chat/conversations/c/members/u%2F1/role",
    '{"role":"admin"}',
  ],
  ["everything to discover", (api) => api.discover({ communityId: "" }), "GET /chat/discover", undefined],
  [
    "discovery narrowed",
    (api) => api.discover({ q: "a&b", communityId: "1" }),
    "GET /chat/discover?communityId=1&q=a%26b",
    undefined,
  ],
];

// The whole list of calls is compared, so a second, needless request would fail the case too.
test.each(requests)("%s", async (_case, run, request, body) => {
  await run(chat);
  expect(sent.mock.calls).toEqual([[request, body]]);
});

// `rejects` needs a promise: if the bad id threw at the call, the error would escape before
// `expect` was reached.
test("an id that would address something else fails as a request does, and nothing is sent", async () => {
  await expect(chat.remove("..")).rejects.toThrow();
  await expect(chat.removeConversation("")).rejects.toThrow();
  expect(sent).not.toHaveBeenCalled();
});
