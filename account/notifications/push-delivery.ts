/*
 * Decides from the collected facts whether notifications reach this phone, and puts the result
 * into words. `deliveryVerdictKind` picks one kind by going through the obstacles in a fixed
 * order, and `describeDeviceDelivery` turns it into a title, a hint and at most one button.
 * Nothing here touches the phone or the network: the facts come in as arguments, and the chosen
 * action goes back as a name for the caller to carry out.
 */
import type { DeliveryStatus } from "./push-delivery-api";

import type { ChannelState } from "@/platform/notification-settings";
import type { PushRegistrationStatus } from "@/shell/push/device-registration";

/** What is known of the way that notifications take to this phone. */
export type DeliveryFacts = {
  registration: PushRegistrationStatus;
  /**
   * Only "off" counts as an obstacle. An "unknown" channel does not hold up the verdict.
   */
  channels: { messages: ChannelState; calls: ChannelState };
  /**
   * Null before the first answer and again after a failed question. `statusFailed` tells the two
   * apart.
   */
  status: DeliveryStatus | null;
  /** The server was asked for the status and gave none. */
  statusFailed: boolean;
};

/** What the member can do about it. */
export type DeliveryAction =
  "settings" | "messages-channel-settings" | "calls-channel-settings" | "retry" | "recheck" | "none";

export type DeliveryVerdictKind =
  | "no-permission"
  | "channels-off"
  | "messages-channel-off"
  | "calls-channel-off"
  | "no-token"
  | "unknown"
  | "checking"
  | "ok"
  | "unreachable"
  | "not-this-phone";

export type DeliveryVerdict = {
  kind: DeliveryVerdictKind;
  title: string;
  hint: string;
  /**
   * "none" goes together with a null `actionLabel`, and each other action has a label. A new
   * verdict has to keep the pair in step.
   */
  action: DeliveryAction;
  /** Null: there is nothing to press. */
  actionLabel: string | null;
  /**
   * "warn" is for something that keeps notifications away, "muted" for a state that is not known
   * yet or could not be found out.
   */
  tone: "ok" | "warn" | "muted";
};

/** An answer younger than this is not asked for again, unless the member or a change on the phone wants it. */
export const DELIVERY_FRESH_MS = 60_000;

/** The member comes to the screen, comes back to the app, or wants to know. */
export type CheckReason = "focus" | "foreground" | "manual";

type RefreshQuestion = {
  reason: CheckReason;
  /** When the server last answered. */
  checkedAt: number | null;
  /**
   * In milliseconds and from the same clock as `checkedAt`, since the two are subtracted.
   */
  now: number;
};

export function shouldRefreshDelivery({ reason, checkedAt, now }: RefreshQuestion): boolean {
  // With `checkedAt` 1000, a focus at 60 999 asks nothing and one at 61 000 does. The null check
  // has to come before the subtraction.
  return reason === "manual" || checkedAt === null || now - checkedAt >= DELIVERY_FRESH_MS;
}

/** The first thing that keeps notifications away. What is further down the way matters only once it is mended. */
export function deliveryVerdictKind(facts: DeliveryFacts): DeliveryVerdictKind {
  const { registration, channels, status, statusFailed } = facts;
  // Comes before the channels and the server: without the permission neither could change the
  // outcome, and the member should be sent to mend this first.
  if (registration === "no-permission") return "no-permission";
  // Both off is a kind of its own, because a single channel's page would mend only half of it.
  // Messages off with calls "unknown" is still "messages-channel-off".
  if (channels.messages === "off") return channels.calls === "off" ? "channels-off" : "messages-channel-off";
  if (channels.calls === "off") return "calls-channel-off";
  // Stands before the status checks, so a phone without a token gets this verdict without waiting
  // for the server.
  if (registration === "no-token") return "no-token";
  // The two kinds differ in what can be done: after a failure the member may ask again, while a
  // question still open needs no button.
  if (status === null) return statusFailed ? "unknown" : "checking";
  // Unless the registration failed, a phone counted by the server is enough for "ok", even when
  // the registration is still "unknown".
  if (registration !== "failed") return status.app > 0 ? "ok" : "unreachable";
  // `app` is a count and does not say which phones it means, so after a failed registration it is
  // taken to be about others. With `app` 0 and two browsers reachable, a failed registration gives
  // "not-this-phone", while a registered phone gets "unreachable" from the line above.
  return status.app > 0 || status.reachable ? "not-this-phone" : "unreachable";
}

/**
 * Ends the hints of all verdicts that name an obstacle. Those for "ok", "checking" and "unknown"
 * do without it.
 */
const WITHOUT_PUSHES =
  "Сообщения и звонки внутри Talinkora работают и без пушей — телефон просто не сообщит о них, пока приложение закрыто.";

/**
 * `as const` keeps the literal types. Widened to string, `action` and `tone` would not fit
 * DeliveryVerdict when spread into it.
 */
const OPEN_SETTINGS = {
  action: "settings",
  actionLabel: "Открыть настройки уведомлений",
  tone: "warn",
} as const;
const REGISTER = { action: "retry", actionLabel: "Зарегистрировать заново", tone: "warn" } as const;

/** `appDownloadPage`: where to get a build that can have notifications. */
export function describeDeviceDelivery(facts: DeliveryFacts, appDownloadPage: string): DeliveryVerdict {
  const kind = deliveryVerdictKind(facts);
  // There is no default on purpose of the types: under strict null checks a new kind without a
  // case fails to compile, since the function could then end without a verdict.
  switch (kind) {
    case "no-permission":
      return {
        kind,
        title: "Уведомления запрещены в настройках телефона",
        hint: `Android не разрешил Talinkora показывать уведомления, поэтому ни сообщения, ни звонки телефон не покажет. Откройте настройки уведомлений Talinkora и включите их. ${WITHOUT_PUSHES}`,
        ...OPEN_SETTINGS,
      };
    // Opens the settings of the whole app, where both categories can be switched on in one visit.
    case "channels-off":
      return {
        kind,
        title: "Категории «Сообщения» и «Звонки» выключены",
        hint: `Само приложение уведомления показывать может, но обе его категории в настройках телефона выключили — а сервер шлёт именно в них, так что вы не увидите ни сообщений, ни звонков. Включите категории «Сообщения» и «Звонки» в настройках уведомлений Talinkora. ${WITHOUT_PUSHES}`,
        ...OPEN_SETTINGS,
      };
    case "messages-channel-off":
      return {
        kind,
        title: "Категория «Сообщения» выключена",
        hint: `Сообщения телефон показывать не будет: их категорию в настройках выключили. Звонки при этом продолжат звонить — у них своя категория, и она включена. Чтобы вернуть сообщения, включите категорию «Сообщения» в настройках уведомлений Talinkora. ${WITHOUT_PUSHES}`,
        action: "messages-channel-settings",
        actionLabel: "Открыть категорию «Сообщения»",
        tone: "warn",
      };
    case "calls-channel-off":
      return {
        kind,
        title: "Категория «Звонки» выключена",
        hint: `О входящем звонке телефон молчит: категорию «Звонки» в настройках выключили. Сообщения при этом приходят — у них своя категория, и она включена. Чтобы снова слышать вызовы, включите категорию «Звонки» в настройках уведомлений Talinkora. ${WITHOUT_PUSHES}`,
        action: "calls-channel-settings",
        actionLabel: "Открыть категорию «Звонки»",
        tone: "warn",
      };
    // The only verdict with a "warn" tone and no button, as nothing on this phone can mend it. It
    // is also the only one that uses `appDownloadPage`.
    case "no-token":
      return {
        kind,
        title: "Эта сборка приложения не умеет получать уведомления",
        hint: `В ней нет ключей службы доставки Firebase, поэтому телефону некуда присылать пуши. Поставьте Talinkora из RuStore или с сайта ${appDownloadPage} — в тех сборках уведомления есть. Ещё один путь: уведомления в Telegram, раздел ниже. ${WITHOUT_PUSHES}`,
        action: "none",
        actionLabel: null,
        tone: "warn",
      };
    case "unknown":
      return {
        kind,
        title: "Не удалось проверить доставку",
        hint: "Сервер не ответил на запрос о состоянии уведомлений. Похоже, нет связи — проверьте её и попробуйте ещё раз.",
        action: "recheck",
        actionLabel: "Проверить снова",
        tone: "muted",
      };
    case "checking":
      return {
        kind,
        title: "Проверяем доставку…",
        hint: "Спрашиваем сервер, дойдут ли уведомления до этого телефона.",
        action: "none",
        actionLabel: null,
        tone: "muted",
      };
    // The server's count does not identify this phone, so the hint calls it registered only when
    // its own registration says so.
    case "ok":
      return {
        kind,
        title: "Уведомления доходят до телефона",
        hint:
          facts.registration === "registered"
            ? "Этот телефон зарегистрирован точкой доставки: сообщения и звонки придут, даже когда Talinkora закрыт."
            : "Сервер видит телефон с приложением Talinkora и доставляет уведомления на него.",
        action: "none",
        actionLabel: null,
        tone: "ok",
      };
    case "unreachable":
      return {
        kind,
        title: "Уведомления включены, но доставлять их некуда",
        hint: registrationHint(facts),
        ...REGISTER,
      };
    case "not-this-phone":
      return {
        kind,
        title: "Этот телефон уведомления не получит",
        hint: registrationHint(facts),
        ...REGISTER,
      };
  }
}

/** What became of this phone's registration, where notifications go instead, and what helps. */
function registrationHint({ registration, status }: DeliveryFacts): string {
  // The kinds that lead here are chosen after the null check on the status, so the guards mainly
  // satisfy the type. Phones are named only after a failed registration, because in the other
  // cases that get here `app` is 0.
  const otherPlaces = [
    status && status.app > 0 && "на другие ваши устройства",
    status && status.web > 0 && "в браузер",
    status && status.telegram > 0 && "в Telegram",
  ].filter(Boolean);
  // Parts that don't apply are false and fall out before joining. For a registered phone with
  // `app` 0, `web` 2, `telegram` 1 and `stale` 1 all five sentences remain; with every count at 0
  // the second and third go.
  const sentences = [
    registrationSentence(registration),
    otherPlaces.length > 0 && `Уведомления приходят ${otherPlaces.join(" и ")}, но не на этот телефон.`,
    status &&
      status.stale > 0 &&
      "Прежние подписки браузера сервер пометил мёртвыми: месяц без единого принятого пуша.",
    "Нажмите «Зарегистрировать заново» — телефон отправит ключ доставки ещё раз.",
    WITHOUT_PUSHES,
  ];
  return sentences.filter(Boolean).join(" ");
}

function registrationSentence(registration: PushRegistrationStatus): string {
  if (registration === "failed") {
    return "Телефон получил ключ доставки, но отправить его на сервер не вышло — похоже, в тот момент не было связи.";
  }
  // "registered" with no phone on the server's side means the key was sent but is not counted.
  // Other states that get this far, such as "unknown", are told as a key that never arrived.
  return registration === "registered"
    ? "Телефон отправил ключ доставки, но сервер пока не числит его живой точкой."
    : "Сервер не числит этот телефон точкой доставки: ключ доставки до него не дошёл.";
}
