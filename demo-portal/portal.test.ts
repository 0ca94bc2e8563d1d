/** @jest-environment node */
import { createHash, randomBytes } from "node:crypto";

import type {
  ChatConversationDetail,
  ChatConversationsReply,
  ChatMessage,
  ChatUploadResult,
} from "@/chat/records";

import { type RunningPortal, startPortal } from "./portal";
import type { AppTokens } from "./server/tokens";
import { request, type Visitor, visit } from "./visitors";

let portal: RunningPortal;

beforeAll(async () => {
  portal = await startPortal();
});
beforeEach(() => send("POST", "/demo/reset", {}));
afterAll(() => portal.close());

const withVisitors = (ids: string[], act: (...visitors: Visitor[]) => Promise<void>) =>
  visit(portal, ids, act);

function send<Body = { message: string }>(method: string, path: string, body?: unknown, headers = {}) {
  return request<Body>(portal, method, path, body, headers);
}

describe("signing in", () => {
  const verifier = randomBytes(32).toString("base64url");
  const challenge = createHash("sha256").update(verifier).digest("base64url");
  const pagePath = (redirect: string) =>
    `/auth/google?${new URLSearchParams({ app_redirect: redirect, app_challenge: challenge })}`;
  const choose = async (choice: string): Promise<URL> => {
    const reply = await send("POST", pagePath("talinkora://auth"), `choice=${choice}`);
    return new URL(reply.headers.location ?? "");
  };

  it("trades a code once, and only for its own verifier", async () => {
    const trade = (code: string | null, codeVerifier: string) =>
      send<AppTokens>("POST", "/auth/app/token", { code, codeVerifier });
    const code = (await choose("anna")).searchParams.get("code");

    const tokens = await trade(code, verifier);
    expect(tokens.status).toBe(200);
    const headers = { Authorization: `Bearer ${tokens.body.accessToken}` };
    expect((await send("GET", "/users/me", undefined, headers)).body).toMatchObject({ id: "anna" });
    expect((await trade(code, verifier)).status).toBe(400);

    const stolen = (await choose("anna")).searchParams.get("code");
    expect((await trade(stolen, "v".repeat(43))).status).toBe(400);
  });

  it("leads back to the app alone", async () => {
    expect((await choose("cancel")).searchParams.get("error")).toBe("Вход отменён");
    for (const [redirect, status] of [
      [`${portal.origin}/auth`, 200],
      ["https://elsewhere.example/auth", 400],
      [`${portal.origin}.elsewhere.example/auth`, 400],
      ["talinkora://other", 400],
    ] as const) {
      expect([redirect, (await send("GET", pagePath(redirect))).status]).toEqual([redirect, status]);
    }
  });

  it("takes each refresh token once", async () => {
    const refresh = (refreshToken: string) => send<AppTokens>("POST", "/auth/app/refresh", { refreshToken });
    const login = { email: "ivan@talinkora.test", password: "any" };
    const { body: first } = await send<AppTokens>("POST", "/auth/app/dev-login", login);

    const second = await refresh(first.refreshToken);
    expect(second.status).toBe(200);
    expect((await refresh(first.refreshToken)).status).toBe(401);

    await send("POST", "/demo/tokens", { userId: "ivan", action: "expire" });
    const headers = { Authorization: `Bearer ${second.body.accessToken}` };
    expect((await send("GET", "/users/me", undefined, headers)).status).toBe(401);
    const third = await refresh(second.body.refreshToken);
    expect(third.status).toBe(200);

    await send("POST", "/auth/app/logout", { refreshToken: third.body.refreshToken });
    expect((await refresh(third.body.refreshToken)).status).toBe(401);
  });
});

describe("the chat", () => {
  it("tells every member of a message, each from their own side", () =>
    withVisitors(["anna", "ivan", "maria"], async (anna, ivan, maria) => {
      const sent = await anna.send<ChatMessage>("POST", "/chat/conversations/anna-ivan/messages", {
        body: " Привет ",
      });
      expect(sent.body).toMatchObject({ body: "Привет", author: { id: "anna" }, readByOthers: false });
      for (const member of [anna, ivan]) {
        expect((await member.hear("message.created")).message?.id).toBe(sent.body.id);
      }

      await ivan.send("POST", `/chat/messages/${sent.body.id}/reaction`, { emoji: "🙏" });
      expect((await ivan.hear("reaction.set")).reactions).toEqual([{ emoji: "🙏", count: 1, mine: true }]);
      expect((await anna.hear("reaction.set")).reactions).toEqual([{ emoji: "🙏", count: 1, mine: false }]);

      await ivan.send("POST", "/chat/conversations/anna-ivan/read");
      expect(await ivan.hear("read")).toMatchObject({ userId: "ivan" });
      const room = await anna.send<ChatConversationDetail>("GET", "/chat/conversations/anna-ivan");
      expect(room.body.messages.at(-1)).toMatchObject({ id: sent.body.id, readByOthers: true });
      expect(maria.events).toEqual([]);
      expect((await maria.send("GET", "/chat/conversations/anna-ivan")).status).toBe(403);
    }));

  it("gives every message of a room once, page by page", () =>
    withVisitors(["anna"], async (anna) => {
      const ids: string[] = [];
      let before = "";
      for (let hasMore = true; hasMore;) {
        const path = `/chat/conversations/festival${before && `?before=${encodeURIComponent(before)}`}`;
        const { body } = await anna.send<ChatConversationDetail>("GET", path);
        ids.unshift(...body.messages.map(({ id }) => id));
        before = body.messages[0]?.createdAt ?? "";
        hasMore = body.hasMore;
      }
      expect(ids).toEqual(ids.map((_, index) => `festival-${index + 1}`));
      expect(ids.length).toBeGreaterThan(100);
    }));

  it("lets a stranger write once until the request is accepted", () =>
    withVisitors(["tihon", "ivan"], async (tihon, ivan) => {
      const { body: room } = await tihon.send<{ id: string }>("POST", "/chat/conversations", {
        kind: "direct",
        userId: "ivan",
      });
      const path = `/chat/conversations/${room.id}`;
      const listed = async () => {
        const { body } = await ivan.send<ChatConversationsReply>("GET", "/chat/conversations");
        return [body.requestsCount, body.conversations.some(({ id }) => id === room.id)];
      };
      expect(await listed()).toEqual([0, false]);

      expect((await tihon.send("POST", `${path}/messages`, { body: "Здравствуйте" })).status).toBe(200);
      expect((await tihon.send("POST", `${path}/messages`, { body: "Вы тут?" })).status).toBe(403);
      expect(await listed()).toEqual([1, false]);
      expect((await ivan.send("GET", "/chat/requests")).body).toMatchObject({
        requests: [{ conversation: { id: room.id }, from: { id: "tihon" }, lowTrust: true }],
      });
      await ivan.send("POST", `${path}/read`);
      const unanswered = await tihon.send<ChatConversationDetail>("GET", path);
      expect(unanswered.body.messages.at(-1)?.readByOthers).toBe(false);

      await ivan.send("POST", `${path}/accept`);
      expect(await ivan.hear("conversation.upserted")).toMatchObject({ conversation: { canWrite: true } });
      expect(await listed()).toEqual([0, true]);
      expect((await tihon.send("POST", `${path}/messages`, { body: "Спасибо!" })).status).toBe(200);
    }));

  it("sends what was uploaded and nothing else", () =>
    withVisitors(["anna"], async (anna) => {
      const path = "/chat/conversations/anna-ivan";
      const form = [
        ...["--edge", 'Content-Disposition: form-data; name="file"; filename="письмо.txt"'],
        ...["Content-Type: text/plain", "", "Привет", "--", "", "--edge--", ""],
      ];
      const type = { "Content-Type": "multipart/form-data; boundary=edge" };
      const uploaded = await anna.send<ChatUploadResult>("POST", `${path}/uploads`, form.join("\r\n"), type);
      const upload = uploaded.body;
      const attach = (key: string) =>
        anna.send<ChatMessage>("POST", `${path}/messages`, {
          attachments: [{ ...upload, key, title: "письмо.txt" }],
        });

      const [attachment] = (await attach(upload.key)).body.attachments;
      expect(attachment).toMatchObject({ kind: "file", title: "письмо.txt", sizeBytes: 18 });
      const file = await send<string>("GET", attachment?.url ?? "", undefined, { Range: "bytes=12-" });
      expect([file.status, file.body]).toEqual([206, "\r\n--\r\n"]);
      expect((await attach("../../package.json")).status).toBe(400);
    }));
});

it("fails requests as a rule asks, for as often as it asks", async () => {
  const statusOf = async (path: string) => (await send("GET", path)).status;
  await send("POST", "/demo/rules", { method: "get", path: "/services", status: 503, times: 1 });
  await send("POST", "/demo/rules", { path: "/users", drop: true });

  expect([await statusOf("/services"), await statusOf("/services")]).toEqual([503, 401]);
  await expect(statusOf("/users/me")).rejects.toThrow();
  await send("DELETE", "/demo/rules");
  expect(await statusOf("/users/me")).toBe(401);
});
