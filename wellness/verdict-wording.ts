/*
 * Puts the portal's answer to a scan into Russian words for the screen and for a screen reader.
 * Verdict and severity are looked up in fixed tables, and the functions join those pieces with the
 * names and texts of the answer. `describeReason` serves the sections, `describeVerdict` the
 * spoken label, so the same phrases are used throughout. Nothing here keeps state.
 */
import type { ScanReason, ScanResult, Verdict } from "./wellness-api";

import type { ThemeColors } from "@/shell/ui/theme";

/** The theme's colour of this name; a neutral one is that of the text around it. */
export type VerdictTone = "success" | "warning" | "danger" | "neutral";
type VerdictWording = { title: string; summary: string; tone: VerdictTone };
export type VerdictSection = { title: string; hint: string; lines: string[] };

/**
 * Typed as a `Record` over `Verdict`, so a verdict added to the schema doesn't compile until it
 * has its wording here.
 */
const VERDICTS: Record<Verdict, VerdictWording> = {
  clean: {
    title: "Подходит",
    summary: "В составе нет того, что вы исключили.",
    tone: "success",
  },
  warning: {
    title: "Сомнительно",
    summary: "В составе есть спорное — решайте сами, ниже написано что.",
    tone: "warning",
  },
  forbidden: {
    title: "Не подходит",
    summary: "В составе прямо названо то, что вы исключили.",
    tone: "danger",
  },
  unknown: {
    title: "Не знаем",
    summary: "Состав разобран не до конца — назвать продукт чистым нельзя.",
    tone: "neutral",
  },
};

/**
 * Fragments, not sentences: `describeReason` sets them between a dash and a colon, hence the lower
 * case and no full stop.
 */
const SEVERITIES: Record<ScanReason["severity"], string> = {
  contains: "назван в составе",
  mayContain: "может попасть следами",
  hidden: "может прятаться за этой строкой",
};

export const MISSING_PRODUCT_COPY = {
  title: "Товара пока нет в базе",
  summary:
    "Штрихкод прочитан, но состав по нему неизвестен — ни у нас, ни в Open Food Facts. Угадывать не будем.",
  hint: "Состав можно переснять или вписать на сайте — тогда ответ получит и следующий человек у этой полки.",
};

export function describeVerdict(verdict: Verdict): VerdictWording {
  return VERDICTS[verdict];
}

export function toneColor(tone: VerdictTone, colors: ThemeColors, neutral: string): string {
  // Neutral has to be sorted out first, as the caller supplies its colour; the other tones double
  // as keys of `colors`.
  return tone === "neutral" ? neutral : colors[tone];
}

export function describeReason({ ingredient, severity, matchedText }: ScanReason): string {
  // The space belongs to the note, so a null or empty one leaves nothing trailing after the full
  // stop.
  const note = ingredient.note ? ` ${ingredient.note}` : "";
  return `${ingredient.name} — ${SEVERITIES[severity]}: «${matchedText}».${note}`;
}

/** What speaks for the verdict; nothing of which there is none. */
export function verdictSections({ result }: ScanResult): VerdictSection[] {
  // The order here is the order of display, since the filter below keeps it.
  const sections: VerdictSection[] = [
    {
      title: "Что смутило",
      hint: "Эти позиции попали под ваши ограничения.",
      lines: result.reasons.map(describeReason),
    },
    {
      title: "Ничего не говорящие строки",
      hint: "За такой формулировкой может стоять что угодно — состав её не раскрывает.",
      lines: result.hidden.map(describeReason),
    },
    {
      title: "Не разобрали",
      hint: "Этих слов нет в справочнике. Мы не гадаем, что за ними.",
      lines: result.unrecognized,
    },
  ];
  return sections.filter(({ lines }) => lines.length > 0);
}

/** The whole answer in one breath, for a screen reader. */
export function verdictAccessibilityLabel(scanned: ScanResult): string {
  const { verdict, reasons } = scanned.result;
  const { title, summary } = describeVerdict(verdict);
  const label = `${scanned.product?.name ?? "Продукт не найден в базе"}. ${title}. ${summary}`;
  // Only `reasons` are named aloud; a result with nothing but `hidden` or `unrecognized` lines
  // ends with the summary.
  if (reasons.length === 0) return label;
  return `${label} Смутило: ${reasons.map(({ ingredient }) => ingredient.name).join(", ")}.`;
}

/** The portal knows nothing behind this code. */
export function isMissingProduct({ product, ingredientsRaw }: ScanResult): boolean {
  // An empty composition counts as none, so a null product with "" is missing, but with "Соль" it
  // is not.
  return !product && !ingredientsRaw;
}
