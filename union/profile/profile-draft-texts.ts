import { UNION_FIELD_LABELS, type LabelledOption } from "../labels";
import type { UnionCompleteness, UnionProfile, Visibility } from "../records";

export const FORMAT_LABELS: readonly LabelledOption<UnionProfile["format"]>[] = [
  { value: "online", label: "Только онлайн" },
  { value: "offline", label: "Только офлайн" },
  { value: "any", label: "Онлайн и офлайн" },
];

export const CONTACT_MODE_LABELS: readonly LabelledOption<UnionProfile["contactMode"]>[] = [
  { value: "requests", label: "Заявки от всех" },
  { value: "mutual_only", label: "Только взаимные лайки" },
];

/** The parts of the profile that the member can hide. */
export const PRIVACY_FIELDS: readonly LabelledOption<keyof UnionProfile["privacy"]>[] = [
  { value: "photo", label: "Фото" },
  { value: "age", label: "Возраст" },
  { value: "city", label: "Город" },
  { value: "contacts", label: "Контакты" },
];

export const PRIVACY_LABELS: readonly LabelledOption<Visibility>[] = [
  { value: "everyone", label: "Видно всем" },
  { value: "after_match", label: "После взаимного интереса" },
  { value: "hidden", label: "Скрыто" },
];

/** The colour of the theme that shows how far the profile has come. */
export function progressTone(percent: number): "cyan" | "gold" | "magenta" {
  if (percent >= 70) return "cyan";
  return percent >= 40 ? "gold" : "magenta";
}

export function progressHint({ items, next }: UnionCompleteness): string {
  if (!items.some(({ key, filled }) => key === "photos" && filled)) {
    return "Анкеты с фото показываются выше — добавьте фото ниже.";
  }
  return next === null
    ? "Анкета заполнена полностью — так вас найдут быстрее."
    : `Дальше: ${UNION_FIELD_LABELS[next]}`;
}

export function contactModeHint(contactMode: UnionProfile["contactMode"]): string {
  return contactMode === "mutual_only"
    ? "Односторонние заявки вам не приходят: общение открывается, только когда лайк взаимный."
    : "Понравившийся человек может написать вам заявку, а вы ответите взаимностью или откажете.";
}
