/*
 * Issues and checks sign-in credentials, with all state in the memory of one instance. A sign-in
 * runs from `createCode` to `redeemCode`, which ends in `issue`, and `refresh` trades a refresh
 * token for a new pair through the same method. Codes and refresh tokens are looked up in maps,
 * while access tokens aren't stored: their signature, expiry and running number decide.
 */
import { createHash, createHmac, randomBytes, timingSafeEqual } from "node:crypto";

import { isRecord } from "./exchange";

export type AppTokens = {
  accessToken: string;
  refreshToken: string;
  expiresIn: number;
  refreshExpiresIn: number;
};

const ACCESS_SECONDS = 15 * 60;
const REFRESH_SECONDS = 30 * 24 * 60 * 60;
const CODE_MS = 5 * 60 * 1000;

/** Who is signed in where: sign-in codes, access tokens and refresh tokens that each work once. */
export class Tokens {
  /**
   * Made anew for each instance, so access tokens signed by another one fail in `memberOf`.
   */
  private readonly key = randomBytes(32);
  private readonly codes = new Map<string, { userId: string; challenge: string; expiresAt: number }>();
  private readonly refreshTokens = new Map<string, { userId: string; expiresAt: number }>();
  /**
   * The highest refused token number, by user id or under EVERYONE.
   */
  private readonly expiredUpTo = new Map<string, number>();
  private issued = 0;

  constructor(private readonly now: () => number = Date.now) {}

  createCode(userId: string, challenge: string): string {
    const code = randomBytes(24).toString("base64url");
    this.codes.set(code, { userId, challenge, expiresAt: this.now() + CODE_MS });
    return code;
  }

  /** Null for a code that is unknown, spent, too old, or made for another verifier. */
  redeemCode(code: string, verifier: string): AppTokens | null {
    const grant = this.codes.get(code);
    // Deleted before the checks, so an attempt with the wrong verifier spends the code as well.
    this.codes.delete(code);
    if (!grant || grant.expiresAt < this.now()) return null;
    const challenge = createHash("sha256").update(verifier).digest("base64url");
    return challenge === grant.challenge ? this.issue(grant.userId) : null;
  }

  issue(userId: string): AppTokens {
    const refreshToken = randomBytes(32).toString("base64url");
    this.refreshTokens.set(refreshToken, { userId, expiresAt: this.now() + REFRESH_SECONDS * 1000 });
    // The token's times are in whole seconds, while `now` gives milliseconds.
    const seconds = Math.floor(this.now() / 1000);
    this.issued += 1;
    const payload = { sub: userId, iat: seconds, exp: seconds + ACCESS_SECONDS, number: this.issued };
    const unsigned = `${encode({ alg: "HS256", typ: "JWT" })}.${encode(payload)}`;
    return {
      accessToken: `${unsigned}.${this.sign(unsigned)}`,
      refreshToken,
      expiresIn: ACCESS_SECONDS,
      refreshExpiresIn: REFRESH_SECONDS,
    };
  }

  refresh(refreshToken: string): AppTokens | null {
    const grant = this.refreshTokens.get(refreshToken);
    this.refreshTokens.delete(refreshToken);
    return grant && grant.expiresAt >= this.now() ? this.issue(grant.userId) : null;
  }

  revoke(refreshToken: string): void {
    this.refreshTokens.delete(refreshToken);
  }

  /** The member an access token stands for; null for a forged or expired one. */
  memberOf(accessToken: string): string | null {
    const [header, payload, signature, ...rest] = accessToken.split(".");
    if (!header || !payload || !signature || rest.length > 0) return null;
    const expected = Buffer.from(this.sign(`${header}.${payload}`));
    const given = Buffer.from(signature);
    // `timingSafeEqual` throws on buffers of different lengths, so the lengths are compared first.
    if (expected.length !== given.length || !timingSafeEqual(expected, given)) return null;
    // Parsed only after the signature has matched, so text that wasn't signed with this key never
    // reaches JSON.parse.
    const claims: unknown = JSON.parse(Buffer.from(payload, "base64url").toString("utf8"));
    if (!isRecord(claims)) return null;
    const { sub, exp, number } = claims;
    if (typeof sub !== "string" || typeof exp !== "number" || typeof number !== "number") return null;
    // If three tokens were issued before `expireAccess`, the mark is 3: numbers 1 to 3 are refused
    // and 4 passes, even when it was issued within the same second.
    const expired = Math.max(this.expiredUpTo.get(sub) ?? 0, this.expiredUpTo.get(EVERYONE) ?? 0);
    return exp * 1000 > this.now() && number > expired ? sub : null;
  }

  /** The access tokens given out so far are refused from now on. */
  expireAccess(userId = EVERYONE): void {
    this.expiredUpTo.set(userId, this.issued);
  }

  revokeAll(userId = EVERYONE): void {
    this.expireAccess(userId);
    for (const [token, grant] of this.refreshTokens) {
      if (userId === EVERYONE || grant.userId === userId) this.refreshTokens.delete(token);
    }
  }

  private sign(text: string): string {
    return createHmac("sha256", this.key).update(text).digest("base64url");
  }
}

/**
 * Declared below the class but read only when a method runs, after the module has loaded.
 */
const EVERYONE = "*";

function encode(value: unknown): string {
  return Buffer.from(JSON.stringify(value)).toString("base64url");
}
