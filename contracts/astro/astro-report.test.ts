/*
 * Pins the report page by its section headings and by fragments of its HTML. Its documents come
 * from createAstroChartExport, so each chart has passed the file checks before it is rendered.
 * Headings are compared as a whole list, which catches missing, extra and misplaced sections
 * alike.
 */
import { createAstroChartExport } from "./astro-chart-file";
import { escapeAstroReportHtml, renderAstroChartReportHtml } from "./astro-report";
import { exampleChart } from "./fake-astro-chart";
import type { AstroVarga } from "./varga";

const headings = (page: string) => [...page.matchAll(/<h2>(.*?)<\/h2>/g)].map(([, heading]) => heading);

test("what the chart holds is shown, with five decimals", () => {
  // Notes of a single space are enough for the notes section; the empty default, as in the next
  // test, gives none.
  const page = renderAstroChartReportHtml(createAstroChartExport(exampleChart(), { notes: " " }));
  expect(headings(page)).toEqual([
    "Исходные данные",
    "Паспорт расчёта",
    "Куспиды домов",
    "Раши D1",
    "Навамша D9",
    "Вимшоттари-даша",
    "Аштакаварга D1",
    "Заметки",
  ]);
  expect(page).toContain("<td>Лагна</td><td>Вришабха 0.01563°</td>");
  // The Moon at 45.5° stands in the fourteenth ninth, the second sign; 15.5° × 9 = 139.5° leaves 19.5°.
  expect(page).toContain("<td>Чандра</td><td>Вришабха</td><td>19.50000</td><td></td>");
  expect(page).toContain("<td>337</td></tr></tbody>");
});

test("a chart without a time of birth has no lagna, periods or points", () => {
  const chart = { ...exampleChart(), timeAccuracy: "unknown", lagna: null, dasha: null } as const;
  // Takes both members out entirely, since the file format lets them be absent; the passport must
  // then say that it is missing.
  const { calculation, houseCusps, ...rest } = chart;
  // The empty list asks for no divisional charts, whereas leaving it out above gave D1 and D9.
  const page = renderAstroChartReportHtml(createAstroChartExport(rest), []);
  expect(headings(page)).toEqual(["Исходные данные", "Паспорт расчёта", "Даши"]);
  expect(page).toContain("<td>Лагна</td><td>Не определена</td>");
  expect(page).toContain("<td>Паспорт</td><td>В сохранённом результате отсутствует</td>");
});

test("each divisional chart is shown once, in the order asked for, and only a known one", () => {
  const document = createAstroChartExport(exampleChart());
  const page = renderAstroChartReportHtml(document, ["d9", "d1", "d9"]);
  // Skips the three sections before the divisional charts. The repeated "d9" keeps its first
  // place.
  expect(headings(page).slice(3, 5)).toEqual(["Навамша D9", "Раши D1"]);
  // The cast gets a name past the compiler that the renderer has to refuse at run time.
  const unknown = "d5" as AstroVarga;
  expect(() => renderAstroChartReportHtml(document, [unknown])).toThrow("Некорректный файл карты Talinkora");
});

test("markup in the chart shows as text", () => {
  // Holds all five characters that need escaping: angle brackets, both quotes and the ampersand.
  const markup = "<script>alert('\"&')</script>";
  const chart = exampleChart();
  const context = { latitude: 0, longitude: 0, city: markup, timeZone: markup };
  const page = renderAstroChartReportHtml(
    createAstroChartExport({ ...chart, fingerprint: markup, context }, { title: markup, notes: markup }),
  );
  expect(page).not.toContain("<script");
  // Seven pieces mean six occurrences: five members carry the markup, so one of them appears
  // twice.
  expect(page.split("&lt;script&gt;alert(&#39;&quot;&amp;&#39;)&lt;/script&gt;")).toHaveLength(7);
  // Only null and undefined become empty; false is still written out.
  expect([null, undefined, 1.5e-7, false].map(escapeAstroReportHtml)).toEqual(["", "", "1.5e-7", "false"]);
});
