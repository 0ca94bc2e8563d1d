import * as v from "valibot";

import { sendHttp, type HttpOperation } from "./http";
import type { Schema } from "./schema";

import type { RefreshResult } from "@/shell/session/token-authority";
import { singleFlight } from "@/shell/single-flight";
import { joinUrl } from "@/shell/url";

export type ApiRequest = {
  method?: string;
  headers?: Record<string, string>;
  /** A multipart form, or anything with a JSON form. */
  body?: unknown;
  signal?: AbortSignal;
};

/**
 * The parsed reply, checked by the schema in `reply`. Fails with ApiError for a reply that is not 2xx and for one
 * that makes no sense, with the HTTP failure when none came.
 */
export type ApiOperation = {
  <T>(path: string, request: ApiRequest & { reply: Schema<T> }): Promise<T>;
  (path: string, request?: ApiRequest): Promise<unknown>;
};

export type ApiClient = { request: ApiOperation };

export class ApiError extends Error {
  override readonly name = "ApiError";

  constructor(
    /** The HTTP status; 0 when the server couldn't be reached to renew the sign-in. */
    readonly status: number,
    message: string,
    readonly body: unknown,
  ) {
    super(message);
  }
}

/** Ended after its member had signed out: whoever holds the phone now must not hear of it. */
export class FormerMemberError extends ApiError {
  constructor() {
    super(401, "Сессия закончилась. Войдите снова.", undefined);
  }
}

export type RefreshDecision =
  | { action: "retry"; accessToken: string }
  | { action: "session-expired" }
  | { action: "network-unavailable" };

export function decideAfterRefresh(result: RefreshResult): RefreshDecision {
  switch (result.kind) {
    case "refreshed":
      return { action: "retry", accessToken: result.accessToken };
    case "rejected":
      return { action: "session-expired" };
    case "unavailable":
      return { action: "network-unavailable" };
  }
}

type Options = {
  baseUrl: string;
  session: {
    getAccessToken: () => Promise<string | null>;
    refresh: () => Promise<RefreshResult>;
    /** Changes with every sign-in and sign-out. A request is never repeated for another member than its own. */
    signInMark?: () => unknown;
  };
  onSessionExpired?: () => void;
  /** Requests carry the platform's cookies, so a 401 is worth a refresh without a bearer token too. */
  cookieSession?: boolean;
  fetchImpl?: HttpOperation;
};

export function createApiClient(options: Options): ApiClient {
  const { baseUrl, session, onSessionExpired, cookieSession = false, fetchImpl = sendHttp } = options;
  const sharedRefresh = singleFlight(session.refresh);

  return {
    async request(path: string, { reply, ...request }: ApiRequest & { reply?: Schema<unknown> } = {}) {
      const signIn = session.signInMark?.();
      try {
        const body = await exchange(path, request, signIn);
        return reply ? checkReply(path, reply, body) : body;
      } catch (error) {
        throw session.signInMark?.() === signIn ? error : new FormerMemberError();
      }
    },
  };

  async function exchange(path: string, request: ApiRequest, signIn: unknown): Promise<unknown> {
    const url = joinUrl(baseUrl, path);
    const send = (accessToken: string | null) =>
      fetchImpl(url, { ...encode(request, accessToken), credentials: cookieSession ? "include" : "omit" });
    const expire = () => {
      if (session.signInMark?.() === signIn) onSessionExpired?.();
    };

    const accessToken = await session.getAccessToken();
    let reply = await send(accessToken);
    // After a sign-out the tokens are the next member's.
    if (reply.status === 401 && session.signInMark?.() === signIn) {
      if (accessToken === null && !cookieSession) {
        expire();
      } else {
        const decision = decideAfterRefresh(await sharedRefresh());
        if (decision.action === "network-unavailable") {
          throw new ApiError(0, "Нет связи с сервером. Проверьте интернет и повторите.", undefined);
        }
        if (decision.action === "session-expired") {
          expire();
        } else if (session.signInMark?.() === signIn) {
          reply = await send(decision.accessToken);
          if (reply.status === 401) expire();
        }
      }
    }

    const { body, isJson } = parseBody(await reply.text());
    if (reply.status < 200 || reply.status > 299) {
      throw new ApiError(reply.status, errorMessage(reply.status, body), body);
    }
    // Text that is no JSON comes from something in between: a maintenance page, a network's sign-in.
    if (!isJson) throw nonsense(body);
    // Whatever was to follow from it would be done in the next member's name.
    if (accessToken !== null && session.signInMark?.() !== signIn) throw new FormerMemberError();
    return body;
  }
}

function checkReply(path: string, schema: Schema<unknown>, body: unknown): unknown {
  const result = v.safeParse(schema, body);
  if (result.success) return result.output;
  const [issue] = result.issues;
  console.warn("[api] unexpected reply", path.split("?")[0], v.getDotPath(issue) ?? "", issue.expected);
  throw nonsense(body);
}

/** A reply that came as a success and isn't one: for the member, the server is in trouble. */
function nonsense(body: unknown): ApiError {
  return new ApiError(502, "Сервер вернул неожиданный ответ", body);
}

function encode({ method = "GET", headers, body, signal }: ApiRequest, accessToken: string | null) {
  const isForm = body instanceof FormData;
  return {
    method,
    headers: {
      Accept: "application/json",
      ...headers,
      ...(accessToken !== null && { Authorization: `Bearer ${accessToken}` }),
      ...(body !== undefined && !isForm && { "Content-Type": "application/json" }),
    },
    body: isForm || body === undefined ? body : JSON.stringify(body),
    signal,
  };
}

function parseBody(text: string): { body: unknown; isJson: boolean } {
  if (text === "") return { body: undefined, isJson: true };
  try {
    return { body: JSON.parse(text), isJson: true };
  } catch {
    return { body: text, isJson: false };
  }
}

function errorMessage(status: number, body: unknown): string {
  const message: unknown =
    typeof body === "object" && body !== null && "message" in body ? body.message : undefined;
  if (typeof message === "string" && message !== "") return message;
  if (Array.isArray(message) && message.length > 0) return message.join("; ");
  return `Запрос завершился с кодом ${status}`;
}
