import { describeHistoryItem, describeScanTime } from "./scan-history";
import type { ScanHistoryItem } from "./wellness-api";

const newYear = new Date(2026, 0, 1, 12, 0);

test.each([
  [new Date(2026, 0, 1, 9, 5), "сегодня в 09:05"],
  [new Date(2025, 11, 31, 23, 40), "вчера в 23:40"],
  [new Date(2025, 11, 30, 9, 0), "30 декабря 2025"],
])("%s was %s", (date, wording) => {
  expect(describeScanTime(date.toISOString(), newYear)).toBe(wording);
});

test("an earlier day of this year has no year", () => {
  const march = new Date(2026, 2, 5).toISOString();
  expect(describeScanTime(march, new Date(2026, 5, 1))).toBe("5 марта");
});

test("a check is named after what is known of it", () => {
  const item: ScanHistoryItem = {
    id: "1",
    productName: "Сыр",
    barcode: "46000019",
    createdAt: newYear.toISOString(),
    kind: "manual",
    verdict: "warning",
  };
  expect(describeHistoryItem(item, newYear).accessibilityLabel).toBe(
    "Сыр. Сомнительно. Проверено сегодня в 12:00 · код набран вручную.",
  );
  expect(describeHistoryItem({ ...item, productName: null }, newYear).title).toBe("Штрихкод 46000019");
  const photo = { ...item, productName: null, barcode: null, kind: "photo", createdAt: "?" } as const;
  expect(describeHistoryItem(photo, newYear)).toMatchObject({
    title: "Снимок состава",
    subtitle: "снимок состава",
  });
});
