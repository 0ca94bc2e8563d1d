import { randomBytes } from "node:crypto";

import { resolveDisplayName } from "@/contracts/catalogue";

import type { StoredMember } from "../members";
import type { Portal } from "../portal";
import { type Exchange, page, redirect, type Reply } from "../server/exchange";
import { PortalError } from "../server/portal-error";
import { escapeHtml, htmlPage } from "../server/html";
import { readText } from "../server/input";

const PROVIDERS = { google: "Google", yandex: "Яндекс", telegram: "Telegram" } as const;
type Provider = keyof typeof PROVIDERS;
type WebProvider = "google" | "yandex";

const APP_REDIRECTS = ["talinkora://auth", "talinkora-dev://auth"];
const COOKIE = "talinkora_demo_member";

/** Where the sign-in page leads when it is done. */
type Purpose =
  { kind: "sign-in"; redirect: string; challenge: string } | { kind: "link"; returnTo: string } | null;

export function signInArea(portal: Portal): {
  signedInByCookie: (exchange: Exchange) => StoredMember | null;
} {
  const { routes, tokens, members } = portal;
  const cookies = new Map<string, string>();
  let identities = new Map<string, Provider[]>();

  portal.onSeed(() => {
    identities = new Map([
      ["anna", ["google", "yandex", "telegram"]],
      ["ivan", ["yandex"]],
      ["artem", ["telegram"]],
    ]);
  });

  const identitiesOf = (userId: string): Provider[] => identities.get(userId) ?? ["google"];

  function signedInByCookie(exchange: Exchange): StoredMember | null {
    const key = new RegExp(`(?:^|; )${COOKIE}=([^;]+)`).exec(exchange.headers.cookie ?? "")?.[1];
    return members.find(cookies.get(key ?? "") ?? "");
  }

  function finishSignIn(userId: string, target: { redirect: string; challenge: string }): Reply {
    const key = randomBytes(16).toString("hex");
    cookies.set(key, userId);
    const code = tokens.createCode(userId, target.challenge);
    return redirect(withQuery(target.redirect, { code }), {
      "Set-Cookie": `${COOKIE}=${key}; Path=/; HttpOnly; SameSite=Lax`,
    });
  }

  function link(member: StoredMember | null, provider: WebProvider, account: string): Record<string, string> {
    if (!member) return { linkError: "session" };
    if (account !== "new") return { linkError: "conflict" };
    const linked = identitiesOf(member.id);
    if (!linked.includes(provider)) identities.set(member.id, [...linked, provider]);
    return { linked: provider };
  }

  for (const provider of ["google", "yandex"] as const) {
    routes.page(`GET /auth/${provider}`, (exchange) => {
      const purpose = purposeOf(exchange);
      if (!purpose) return page(REFUSED, 400);
      if (purpose.kind === "sign-in") return page(signInPage(portal, provider));
      if (!signedInByCookie(exchange)) {
        return redirect(withQuery(purpose.returnTo, { linkError: "session" }));
      }
      return page(linkPage(provider));
    });

    routes.page(`POST /auth/${provider}`, (exchange) => {
      const purpose = purposeOf(exchange);
      if (!purpose) return page(REFUSED, 400);
      const choice = new URLSearchParams(exchange.body.toString("utf8")).get("choice") ?? "";
      if (purpose.kind === "link") {
        const outcome =
          choice === "cancel"
            ? { linkError: "cancelled" }
            : link(signedInByCookie(exchange), provider, choice);
        return redirect(withQuery(purpose.returnTo, outcome));
      }
      const member = members.find(choice);
      if (!member) return redirect(withQuery(purpose.redirect, { error: "Вход отменён" }));
      return finishSignIn(member.id, purpose);
    });
  }

  routes.guest("POST /auth/app/token", (exchange) => {
    const { code, codeVerifier } = exchange.json();
    const pair = tokens.redeemCode(readText(code, "code", 128), readText(codeVerifier, "codeVerifier", 128));
    if (!pair) throw new PortalError(400, "Код входа не подошёл или устарел. Войдите ещё раз.");
    return pair;
  });

  routes.guest("POST /auth/app/refresh", (exchange) => {
    const pair = tokens.refresh(String(exchange.json().refreshToken));
    if (!pair) throw new PortalError(401, "Вход устарел. Войдите ещё раз.");
    return pair;
  });

  routes.guest("POST /auth/app/logout", (exchange) => tokens.revoke(String(exchange.json().refreshToken)));

  routes.guest("POST /auth/app/dev-login", (exchange) => {
    const member = members.findByEmail(String(exchange.json().email));
    if (!member) throw new PortalError(400, "Участника с такой почтой нет");
    return tokens.issue(member.id);
  });

  routes.guest("POST /auth/telegram/webapp", (exchange) => {
    const member = members.findByLaunchText(String(exchange.json().initData));
    if (!member) throw new PortalError(400, "Telegram не назвал участника портала");
    return tokens.issue(member.id);
  });

  routes.member("POST /auth/telegram/link", (exchange, member) => {
    const named = members.findByLaunchText(String(exchange.json().initData));
    if (named && named.id !== member.id) {
      throw new PortalError(409, "Этот Telegram привязан к другому аккаунту");
    }
    const linked = identitiesOf(member.id);
    if (!linked.includes("telegram")) identities.set(member.id, [...linked, "telegram"]);
  });

  routes.member("GET /auth/identities", (_exchange, member) => {
    const linked = identitiesOf(member.id);
    return {
      identities: linked.map((provider) => ({ provider, canUnlink: linked.length > 1 })),
      placeholderEmail: member.email.includes("@placeholder."),
    };
  });

  routes.member("DELETE /auth/identities/{provider}", (exchange, member) => {
    const linked = identitiesOf(member.id);
    const rest = linked.filter((provider) => provider !== exchange.param("provider"));
    if (rest.length === linked.length) throw new PortalError(404, "Этот способ входа не привязан");
    if (rest.length === 0) {
      throw new PortalError(409, "Это последний способ входа — сначала привяжите другой.");
    }
    identities.set(member.id, rest);
  });

  return { signedInByCookie };
}

function purposeOf(exchange: Exchange): Purpose {
  const { query } = exchange;
  if (query.get("link") === "1") {
    const origin = query.get("returnOrigin") ?? "";
    if (!isOwnOrigin(origin, exchange) || query.get("returnTo") !== "/account") return null;
    return { kind: "link", returnTo: `${origin}/account` };
  }
  const target = query.get("app_redirect") ?? "";
  const challenge = query.get("app_challenge") ?? "";
  const isAppPage = target.endsWith("/auth") && isOwnOrigin(target.slice(0, -"/auth".length), exchange);
  if (!isAppPage && !APP_REDIRECTS.includes(target)) return null;
  return /^[\w-]{43}$/.test(challenge) ? { kind: "sign-in", redirect: target, challenge } : null;
}

/** The app is served by the portal itself or, while it is being worked on, from another port of this machine. */
function isOwnOrigin(origin: string, exchange: Exchange): boolean {
  return origin === exchange.origin || /^http:\/\/(localhost|127\.0\.0\.1)(:\d{1,5})?$/.test(origin);
}

function withQuery(address: string, query: Record<string, string>): string {
  return `${address}?${new URLSearchParams(query)}`;
}

const REFUSED = htmlPage(
  "Вход не открыт",
  "<h1>Вход не открыт</h1><p>Эта ссылка ведёт не в приложение Talinkora. Вернитесь в приложение и начните вход заново.</p>",
);

const CANCEL = '<button class="plain" name="choice" value="cancel">Отмена</button>';

function signInPage({ members }: Portal, provider: WebProvider): string {
  const buttons = members.all().flatMap((member) => {
    if (member.purpose === null) return [];
    const avatar = member.avatar
      ? `<img src="/files/${member.avatar}" alt="">`
      : `<i aria-hidden="true">${escapeHtml(member.name.slice(0, 1))}</i>`;
    const name = escapeHtml(resolveDisplayName(member));
    const purpose = escapeHtml(member.purpose);
    return `<button name="choice" value="${member.id}">${avatar}<span><bdi>${name}</bdi><small>${purpose}</small></span></button>`;
  });
  return htmlPage(
    "Вход в Talinkora",
    `<h1>Вход в Talinkora</h1><p>${PROVIDERS[provider]} · учебный портал. Кем войти?</p>
<form method="post">${buttons.join("\n")}${CANCEL}</form>`,
  );
}

function linkPage(provider: WebProvider): string {
  const name = PROVIDERS[provider];
  return htmlPage(
    `Привязать ${name}`,
    `<h1>Привязать ${name}</h1><p>Какой аккаунт ${name} привязать?</p>
<form method="post">
<button name="choice" value="new"><span>Свободный аккаунт<small>Привяжется к вам</small></span></button>
<button name="choice" value="taken"><span>Чужой аккаунт<small>Уже привязан к другому участнику</small></span></button>
${CANCEL}</form>`,
  );
}
