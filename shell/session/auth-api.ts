import { sendUnredirected } from "@/platform/unredirected-http";
import type { HttpOperation } from "@/shell/api/http";
import { joinUrl } from "@/shell/url";

/** The token reply of the sign-in endpoints. */
export type AppTokens = {
  accessToken: string;
  refreshToken: string;
  expiresIn: number;
  refreshExpiresIn: number;
};

/** The sign-in endpoints, which need no bearer token. They fail with AuthRequestError. */
export type AuthApi = {
  exchangeCode: (code: string, codeVerifier: string) => Promise<AppTokens>;
  refresh: (refreshToken: string) => Promise<AppTokens>;
  devLogin: (email: string, password: string) => Promise<AppTokens>;
  logout: (refreshToken: string) => Promise<void>;
  loginWithTelegram: (initData: string) => Promise<AppTokens>;
};

export class AuthRequestError extends Error {
  override readonly name = "AuthRequestError";

  constructor(
    /** The HTTP status; 0 when the server couldn't be reached, 502 when its reply made no sense. */
    readonly status: number,
    message: string,
  ) {
    super(message);
  }
}

export function isAppTokens(value: unknown): value is AppTokens {
  return (
    typeof value === "object" &&
    value !== null &&
    "accessToken" in value &&
    isFilledText(value.accessToken) &&
    "refreshToken" in value &&
    isFilledText(value.refreshToken) &&
    "expiresIn" in value &&
    typeof value.expiresIn === "number" &&
    "refreshExpiresIn" in value &&
    typeof value.refreshExpiresIn === "number"
  );
}

const isFilledText = (value: unknown) => typeof value === "string" && value !== "";

export function createAuthApi(apiOrigin: string, http: HttpOperation = sendUnredirected): AuthApi {
  async function post(path: string, body: Record<string, string>): Promise<unknown> {
    const reply = await http(joinUrl(apiOrigin, path), {
      method: "POST",
      headers: { Accept: "application/json", "Content-Type": "application/json" },
      body: JSON.stringify(body),
      credentials: "omit",
    }).catch(() => {
      throw new AuthRequestError(0, "Нет связи с сервером. Проверьте интернет.");
    });
    const text = await reply.text();
    const answer = parseJson(text);
    if (reply.status >= 200 && reply.status <= 299) return answer;
    const message: unknown =
      typeof answer === "object" && answer !== null && "message" in answer ? answer.message : undefined;
    // A page comes from something in between: a network's filter has no say in anybody's sign-in.
    const isPage = text.trimStart().startsWith("<");
    throw new AuthRequestError(
      isPage ? 502 : reply.status,
      typeof message === "string" ? message : `Сервер ответил кодом ${reply.status}`,
    );
  }

  async function postForTokens(path: string, body: Record<string, string>): Promise<AppTokens> {
    const answer = await post(path, body);
    if (!isAppTokens(answer)) throw new AuthRequestError(502, "Сервер вернул неожиданный ответ");
    return answer;
  }

  return {
    exchangeCode: (code, codeVerifier) => postForTokens("/auth/app/token", { code, codeVerifier }),
    refresh: (refreshToken) => postForTokens("/auth/app/refresh", { refreshToken }),
    devLogin: (email, password) => postForTokens("/auth/app/dev-login", { email, password }),
    async logout(refreshToken) {
      await post("/auth/app/logout", { refreshToken });
    },
    loginWithTelegram: (initData) => postForTokens("/auth/telegram/webapp", { initData, mode: "token" }),
  };
}

function parseJson(text: string): unknown {
  try {
    return text === "" ? undefined : JSON.parse(text);
  } catch {
    return undefined;
  }
}
