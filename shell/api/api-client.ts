import { sendHttp, type HttpOperation } from "./http";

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

export type ApiClient = {
  /** The parsed reply. Fails with ApiError for a reply that is not 2xx, with the HTTP failure when none came. */
  request: <T = unknown>(path: string, request?: ApiRequest) => Promise<T>;
};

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

/** Failed after its member had signed out: whoever holds the phone now must not hear of it. */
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
    async request<T>(path: string, request: ApiRequest = {}) {
      const signIn = session.signInMark?.();
      try {
        // What a path answers is the portal's contract, which the calling client states.
        return (await exchange(path, request, signIn)) as T;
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
    if (reply.status === 401) {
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

    const body = parseBody(await reply.text());
    if (reply.status < 200 || reply.status > 299) {
      throw new ApiError(reply.status, errorMessage(reply.status, body), body);
    }
    return body;
  }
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

function parseBody(text: string): unknown {
  if (text === "") return undefined;
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}

function errorMessage(status: number, body: unknown): string {
  const message: unknown =
    typeof body === "object" && body !== null && "message" in body ? body.message : undefined;
  if (typeof message === "string" && message !== "") return message;
  if (Array.isArray(message) && message.length > 0) return message.join("; ");
  return `Запрос завершился с кодом ${status}`;
}
