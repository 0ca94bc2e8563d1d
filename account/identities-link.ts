import { providerLabel } from "./identities";

import { joinUrl, withQuery } from "@/shell/url";

/** Where the page that links a further way to sign in comes back to. */
export const LINK_RETURN_PATH = "/account";

/** The page on which a browser links one; it knows the member by a cookie. */
export function buildLinkUrl(
  apiOrigin: string,
  provider: string,
  returnOrigin: string,
  returnTo = LINK_RETURN_PATH,
): string {
  return withQuery(joinUrl(apiOrigin, `/auth/${provider}`), { link: 1, returnOrigin, returnTo });
}

/** How that page came back, as the address's query says. */
export type LinkQuery =
  { kind: "linked"; provider: string } | { kind: "error"; code: string } | { kind: "none" };

export function readLinkQuery(search: string): LinkQuery {
  const query = new URLSearchParams(search);
  const provider = query.get("linked");
  if (provider) return { kind: "linked", provider };
  const code = query.get("linkError");
  return code ? { kind: "error", code } : { kind: "none" };
}

export type LinkNotice = { kind: "success" | "error"; text: string };

export function linkNotice(returned: LinkQuery): LinkNotice | null {
  switch (returned.kind) {
    case "linked":
      return { kind: "success", text: linkSuccessMessage(returned.provider) };
    case "error":
      return { kind: "error", text: linkErrorMessage(returned.code) };
    case "none":
      return null;
  }
}

export function linkSuccessMessage(provider: string): string {
  return `${providerLabel(provider)} привязан к аккаунту.`;
}

export function linkErrorMessage(code: string): string {
  switch (code) {
    case "session":
      return "Сессия истекла — войдите заново и повторите привязку.";
    case "conflict":
      return "Этот способ входа уже привязан к другому аккаунту Talinkora. Отвяжите его там или войдите под тем аккаунтом.";
    default:
      return "Не удалось привязать способ входа. Попробуйте ещё раз.";
  }
}
