import type { AstroToday } from "./astro-api";

import { GRAHA_NAMES, NAKSHATRA_NAMES, RASHI_NAMES } from "@/contracts/astro/astro";
import { errorText } from "@/shell/api/error-text";

export const TODAY_TITLE = "Персональный день";
export const TODAY_LOAD_ERROR = "Не удалось загрузить персональный день.";
export const SITE_LOGIN_NOTE = "Сайт откроется в браузере — там нужно войти тем же аккаунтом.";
export const NEEDS_BIRTH_DATA = {
  title: "Нужны данные рождения",
  body: "Персональный день считается по вашей карте рождения: для неё нужны дата, точное время и место рождения. Заполните их в разделе «Астрология» на сайте — и день появится здесь.",
  action: "Заполнить на сайте",
  recheck: "Проверить снова",
};
export const CHART_LINK_LABEL = "Карта рождения на сайте";
export const TODAY_DISCLAIMER =
  "Материалы сервиса — для самопознания и размышления, они не заменяют медицинскую, юридическую или финансовую консультацию.";

export const ASTRO_BIRTH_DATA_PATH = "/astro";
export const ASTRO_CHART_PATH = "/astro/chart";

export type TodayState =
  | { kind: "loading" }
  | { kind: "error"; message: string }
  | { kind: "needs-birth-data" }
  | { kind: "ready"; today: AstroToday };

type LoadOutcome = { kind: "loaded"; today: AstroToday | null } | { kind: "failed"; error: unknown };

export function todayStateOf(outcome: LoadOutcome): TodayState {
  if (outcome.kind === "failed")
    return { kind: "error", message: errorText(outcome.error, TODAY_LOAD_ERROR) };
  return outcome.today === null ? { kind: "needs-birth-data" } : { kind: "ready", today: outcome.today };
}

export type TodayDescription = {
  text: string;
  /** The recommendation is missing; the text stands in for it. */
  pending: boolean;
  facts: { label: string; value: string }[];
};

export function describeToday(today: AstroToday): TodayDescription {
  const { moonBhava: house, interpretation } = today;
  const sign = nameAt(RASHI_NAMES, today.moonRashi);
  const nakshatra = nameAt(NAKSHATRA_NAMES, today.moonNakshatra);
  const [maha, antar] = [today.currentMahadasha?.lord, today.currentAntardasha?.lord];
  const text = today.text.trim();

  const facts = [
    { label: "Луна", value: listed([sign, nakshatra, house && `${house}-я бхава`]) },
    { label: "Период", value: maha && antar ? `${GRAHA_NAMES[maha]} — ${GRAHA_NAMES[antar]}` : "" },
    {
      label: "Основа расчёта",
      value: interpretation ? "Дом от натальной лагны, целые знаки; сидерический зодиак Лахири" : "",
    },
    {
      label: "В рекомендации",
      value: interpretation && text ? recommendationBasis(interpretation.stage) : "",
    },
  ].filter(({ value }) => value !== "");
  if (text) return { text, pending: false, facts };

  const moon = listed([sign && `в знаке ${sign}`, house && `в ${house}-й бхаве`]);
  const standIn = "Текст рекомендации сейчас недоступен.";
  return { text: moon ? `Луна сегодня ${moon}. ${standIn}` : standIn, pending: true, facts };
}

function recommendationBasis(stage: string): string {
  return stage === "house_sign_nakshatra"
    ? "Дом, знак и накшатра Луны; период показан справочно"
    : "Дом и знак Луны; накшатра и период показаны справочно";
}

/** The circles are counted from 1. */
function nameAt(names: readonly string[], place: number | null | undefined): string | null {
  return place ? (names[place - 1] ?? null) : null;
}

function listed(parts: (string | number | null | undefined)[]): string {
  return parts.filter(Boolean).join(", ");
}
