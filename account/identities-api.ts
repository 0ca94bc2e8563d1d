import * as v from "valibot";

import { ApiError, type ApiClient } from "@/shell/api/api-client";
import { statusText } from "@/shell/api/error-text";
import { flag, id, shownRows } from "@/shell/api/schema";

/** The ways to sign in that the account screen shows, in its order. */
export const ACCOUNT_PROVIDERS = ["google", "yandex", "telegram"] as const;
export type AccountProvider = (typeof ACCOUNT_PROVIDERS)[number];

const accountIdentitiesSchema = v.object({
  identities: shownRows(v.object({ provider: id, canUnlink: flag })),
  /** The account has no real e-mail address. */
  placeholderEmail: flag,
});

/** The ways in which the member can sign in. */
export type AccountIdentities = v.InferOutput<typeof accountIdentitiesSchema>;

export type IdentitiesApi = {
  list(): Promise<AccountIdentities>;
  unlink(provider: AccountProvider): Promise<unknown>;
  linkTelegram(initData: string): Promise<unknown>;
};

export function createIdentitiesApi(api: ApiClient): IdentitiesApi {
  return {
    list: () => api.request("/auth/identities", { reply: accountIdentitiesSchema }),
    unlink: (provider) => api.request(`/auth/identities/${provider}`, { method: "DELETE" }),
    linkTelegram: (initData) => api.request("/auth/telegram/link", { method: "POST", body: { initData } }),
  };
}

/** How the account screen and its sections word any failure. */
export function describeIdentitiesError(error: unknown): string {
  if (!(error instanceof ApiError)) return "Нет соединения с сервером.";
  return statusText(error.status) ?? (error.message || "Не удалось выполнить действие.");
}
