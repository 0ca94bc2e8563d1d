import { describeVerdict, type VerdictTone } from "./verdict-wording";
import type { ScanHistoryItem } from "./wellness-api";

import { daysAgo, formatDayAndYear, formatTime } from "@/shell/text/calendar";

export const HISTORY_EMPTY = {
  title: "Проверок пока не было",
  body: "Наведите камеру на штрихкод — проверенные продукты появятся здесь, чтобы не сравнивать их по памяти.",
};

const WAYS: Record<ScanHistoryItem["kind"], string> = {
  barcode: "штрихкод с камеры",
  manual: "код набран вручную",
  photo: "снимок состава",
};

/** Empty for a date that can't be read. */
export function describeScanTime(createdAt: string, now = new Date()): string {
  const date = new Date(createdAt);
  const days = daysAgo(date, now);
  if (Number.isNaN(days)) return "";
  if (days === 0) return `сегодня в ${formatTime(date)}`;
  return days === 1 ? `вчера в ${formatTime(date)}` : formatDayAndYear(date, now);
}

type HistoryRow = {
  title: string;
  subtitle: string;
  verdict: string;
  tone: VerdictTone;
  accessibilityLabel: string;
};

export function describeHistoryItem(item: ScanHistoryItem, now = new Date()): HistoryRow {
  const { productName, barcode, createdAt, kind } = item;
  const { title: verdict, tone } = describeVerdict(item.verdict);
  const title = productName ?? (barcode ? `Штрихкод ${barcode}` : "Снимок состава");
  const subtitle = [describeScanTime(createdAt, now), WAYS[kind]].filter(Boolean).join(" · ");
  const accessibilityLabel = `${title}. ${verdict}. Проверено ${subtitle}.`;
  return { title, subtitle, verdict, tone, accessibilityLabel };
}
