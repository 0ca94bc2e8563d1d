/*
 * Turns the server's list of sign-in identities into the rows of the account screen and decides
 * what each row offers. `buildProviderRows` comes first; each of its rows then goes to
 * `providerOffer` together with facts about where the app runs. The labels and the e-mail line
 * stand apart from that path and keep no state.
 */
import { ACCOUNT_PROVIDERS, type AccountIdentities, type AccountProvider } from "./identities-api";

export type ProviderRow = { provider: AccountProvider; linked: boolean; canUnlink: boolean };

export function buildProviderRows({ identities }: AccountIdentities): ProviderRow[] {
  // Mapping the fixed list keeps order and length the same whatever the server sends; other
  // providers drop out.
  return ACCOUNT_PROVIDERS.map((provider) => {
    const identity = identities.find((candidate) => candidate.provider === provider);
    return { provider, linked: identity !== undefined, canUnlink: identity?.canUnlink ?? false };
  });
}

/**
 * Wider than the rows, because a label may be asked for any provider named in a returning address.
 */
const PROVIDER_LABELS: ReadonlyMap<string, string> = new Map([
  ["google", "Google"],
  ["yandex", "Яндекс"],
  ["telegram", "Telegram"],
  ["vk", "VK"],
  ["email", "Почта и пароль"],
]);

export function providerLabel(provider: string): string {
  return PROVIDER_LABELS.get(provider) ?? "Неизвестный способ входа";
}

/** What can be done with a way to sign in, or else why nothing can. */
export type ProviderOffer = { action: "link" | "unlink" } | { action: null; note: string };

type Build = {
  inBrowser: boolean;
  inTelegram: boolean;
  telegramBotHandle: string;
};

export function providerOffer(
  { provider, linked, canUnlink }: ProviderRow,
  { inBrowser, inTelegram, telegramBotHandle }: Build,
): ProviderOffer {
  // Comes before any look at the build: a linked way can be removed from anywhere.
  if (linked) {
    return canUnlink
      ? { action: "unlink" }
      : { action: null, note: "Последний способ входа — сначала привяжите другой." };
  }
  // Has to precede the browser check, which would otherwise offer linking outside Telegram.
  if (provider === "telegram") {
    const note = `Откройте Talinkora в Telegram через ${telegramBotHandle}, чтобы привязать Telegram.`;
    return inTelegram ? { action: "link" } : { action: null, note };
  }
  return inBrowser
    ? { action: "link" }
    : { action: null, note: "Доступно в веб-версии Talinkora в браузере." };
}

/** Null: the card has no such line. */
export function accountEmailLabel(email: string | undefined, placeholderEmail: boolean): string | null {
  if (placeholderEmail) return "Почта не указана";
  // Trimming only tests for blankness; the address itself is returned as it came.
  return email?.trim() ? email : null;
}
