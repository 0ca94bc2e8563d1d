import { createHash } from "node:crypto";

import {
  bytesToBase64Url,
  createPkcePair,
  msUntilRefresh,
  parseAuthRedirect,
  readJwtExpiryMs,
} from "./auth-redirect";

const jwt = (payload: string) => `head.${Buffer.from(payload).toString("base64url")}.signature`;

test.each([
  [jwt('{"exp":1700000000,"name":"Анна~~?"}'), 1_700_000_000_000],
  [jwt('{"exp":"1700000000"}'), null],
  [jwt('{"exp":1e999}'), null],
  [jwt("null"), null],
  ["head.%%%.signature", null],
  ["head.e30", null],
  ["a.e30.b.c", null],
])("%s expires at %p", (token, expiry) => {
  expect(readJwtExpiryMs(token)).toBe(expiry);
});

test("the refresh is due a minute before the token runs out", () => {
  const now = 1_700_000_000_000;
  expect(msUntilRefresh(jwt(`{"exp":${now / 1000 + 600}}`), now)).toBe(540_000);
  expect(msUntilRefresh(jwt(`{"exp":${now / 1000 - 3600}}`), now)).toBe(0);
  expect(msUntilRefresh("unreadable", now)).toBe(0);
});

const invalid = { kind: "invalid" };

test.each([
  ["talinkora://auth?code=a%2Bb", { kind: "code", code: "a+b" }],
  ["talinkora://auth/?code=c&error=x", { kind: "code", code: "c" }],
  ["talinkora://auth?error=%D0%9D%D0%B5%D1%82", { kind: "error", message: "Нет" }],
  [`talinkora://auth?error=${"x".repeat(300)}`, { kind: "error", message: "x".repeat(200) }],
  [`talinkora://auth?code=${"x".repeat(129)}`, invalid],
  ["talinkora://auth", invalid],
  ["talinkora://auth/more?code=c", invalid],
  ["talinkora-dev://auth?code=c", invalid],
  ["no address", invalid],
])("the return to %s is %p", (address, expected) => {
  expect(parseAuthRedirect(address)).toEqual(expected);
});

test("the browser build returns to a page of its own", () => {
  const page = "http://localhost:4000/auth";
  expect(parseAuthRedirect(`${page}?code=c`, page)).toEqual({ kind: "code", code: "c" });
  expect(parseAuthRedirect("http://localhost:4001/auth?code=c", page)).toEqual(invalid);
});

test("the challenge is the digest of the verifier", async () => {
  const digest = (text: string) => createHash("sha256").update(text);
  const { verifier, challenge } = await createPkcePair({
    randomBytes: (count) => new Uint8Array(count).fill(255),
    sha256Base64: (text) => digest(text).digest("base64"),
  });
  expect(verifier).toBe(Buffer.alloc(32, 255).toString("base64url"));
  expect(challenge).toBe(digest(verifier).digest("base64url"));
  expect(bytesToBase64Url(new Uint8Array([251, 240]))).toBe("-_A");
});
