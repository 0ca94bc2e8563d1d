/*
 * Turns an exported chart into one string of HTML with a report in Russian. The export is accepted
 * first, and its chart then goes to one builder after another, each giving back a finished
 * section, or an empty string or a short notice where the chart lacks the data. The builders hand
 * plain values to the small helpers at the end, which do the escaping, so finished markup belongs
 * only where a helper takes content. Nothing is kept between calls.
 */
import { GRAHA_NAMES, RASHI_NAMES } from "./astro";
import type { AstroChart, ChartCalculation, DashaPeriod, HouseCalculation } from "./astro-chart";
import { acceptedChartExport, INVALID_CHART_FILE, type AstroChartExport } from "./astro-chart-file";
import { ASTRO_REPORT_STYLE } from "./astro-report-style";
import { ASHTAKAVARGA_PLANETS, computeAshtakavarga } from "./ashtakavarga";
import { VARGA_CATALOG, vargaPosition, type AstroVarga } from "./varga";

type Cell = string | number | boolean | null | undefined;

export function escapeAstroReportHtml(value: Cell): string {
  // Null and undefined become an empty text, while 0 and false keep theirs, because ?? steps in
  // for those two alone. The ampersand is replaced first: done last, it would turn a fresh "&lt;"
  // into "&amp;lt;", which the reader would see as code.
  return String(value ?? "")
    .replaceAll("&", "&amp;")
    .replaceAll("<", "&lt;")
    .replaceAll(">", "&gt;")
    .replaceAll('"', "&quot;")
    .replaceAll("'", "&#39;");
}

/**
 * Inline style and script stay allowed because the page carries its stylesheet in a style element
 * and its print button in an onclick attribute. The text goes unescaped into a double-quoted
 * attribute, so it may contain single quotes but no double ones.
 */
const POLICY = "default-src 'none'; style-src 'unsafe-inline'; script-src 'unsafe-inline'; img-src data:";

/** A page that stands alone: it loads nothing, and the browser prints it or saves it as PDF. */
export function renderAstroChartReportHtml(
  document: AstroChartExport,
  vargas: readonly AstroVarga[] = ["d1", "d9"],
): string {
  const { chart, metadata, exportedAt } = acceptedChartExport(document);
  // Escaped here because it goes straight into the title element and the heading, past the
  // helpers.
  const title = escapeAstroReportHtml(metadata.title);
  // A part with nothing to show has to be an empty string, null or undefined, which join leaves
  // out; false would be printed as a word. The set drops repeated vargas and keeps the order of
  // first mention, so d9, d1, d9 gives D9 and then D1.
  return [
    '<!doctype html><html lang="ru"><head><meta charset="utf-8">',
    '<meta name="viewport" content="width=device-width,initial-scale=1">',
    `<meta http-equiv="Content-Security-Policy" content="${POLICY}">`,
    `<title>${title} — Talinkora</title><style>${ASTRO_REPORT_STYLE}</style></head><body>`,
    '<div class="toolbar"><button type="button" onclick="window.print()">Печать / сохранить PDF</button>',
    caption("В окне печати выберите «Сохранить как PDF»."),
    `</div><h1>${title}</h1>`,
    caption(`Снимок карты Talinkora · экспорт ${exportedAt}`),
    section("Исходные данные", table(["Поле", "Значение"], sourceRows(chart))),
    section(
      "Паспорт расчёта",
      table(["Параметр", "Значение"], calculationRows(chart)),
      caption(
        "Совпадение с бинарником другой программы не подтверждено. Экспорт фиксирует выбранные методы и результат.",
      ),
    ),
    houseCusps(chart),
    ...[...new Set(vargas)].map((varga) => vargaSection(chart, varga)),
    periods(chart),
    ashtakavarga(chart),
    metadata.notes && section("Заметки", paragraph(metadata.notes, "notes")),
    `<footer>Отпечаток карты: ${escapeAstroReportHtml(chart.fingerprint)}<br>`,
    "Локальный отчёт. Данные никуда не отправляются при его открытии и печати.</footer></body></html>",
  ].join("");
}

// Sections

function sourceRows({ bornAtUtc, timeAccuracy, context, lagna }: AstroChart): Cell[][] {
  // A missing context or lagna changes the text of its rows but not their number. The remainder by
  // 30 is the degree within the sign: a lagna at 131.2 prints as 11.20000.
  return [
    ["Момент UTC", bornAtUtc],
    ["Точность времени", timeAccuracy],
    ["Город", context?.city ?? "Не указан"],
    ["Часовой пояс", context?.timeZone ?? "Не указан"],
    ["Широта / долгота", context ? `${context.latitude} / ${context.longitude}` : "Нет данных"],
    ["Лагна", lagna ? `${rashiName(lagna.rashi)} ${degrees(lagna.longitude % 30)}°` : "Не определена"],
  ];
}

/**
 * The satisfies clause makes a new ayanamsha in the options a compile error until it has a note
 * here.
 */
const AYANAMSHA_NOTES = {
  lahiri: "Читрапакша: видимая Спика на 180°; отличается от табличной ICRC/IAE",
  custom: "Постоянная пользовательская поправка",
  tropical: "Тропический зодиак",
} as const satisfies Record<ChartCalculation["options"]["ayanamsha"], string>;

const HOUSES = {
  "whole-sign": "Целые знаки",
  equal: "Равные дома",
  placidus: "Плацидус",
} as const satisfies Record<ChartCalculation["options"]["houses"], string>;

function calculationRows({ calculation, engineVersion, ayanamsa }: AstroChart): Cell[][] {
  // Without a stored calculation, only the engine and the ayanamsa that the chart itself carries
  // can be shown.
  if (!calculation) {
    return [
      ["Движок", engineVersion],
      ["Аянамша, °", degrees(ayanamsa)],
      ["Паспорт", "В сохранённом результате отсутствует"],
    ];
  }
  const { options, houseCalculation } = calculation;
  // The row about the calculation of houses is optional: spreading an empty list adds nothing to
  // the table.
  return [
    ["Версия паспорта", calculation.version],
    ["Движок", calculation.ephemerisVersion],
    ["Аянамша", options.ayanamsha],
    ["Аянамша, °", degrees(calculation.ayanamshaDegrees)],
    ["Определение аянамши", AYANAMSHA_NOTES[options.ayanamsha]],
    ["Узлы", options.nodes === "mean" ? "Средние" : "Истинные"],
    ["Дома", HOUSES[options.houses]],
    ...(houseCalculation ? [["Расчёт домов", houseCalculationText(houseCalculation)]] : []),
    ["Год даш, суток", options.dashaYearDays],
    ["Восход", "Геометрический центр Солнца"],
    ["Шадбала", calculation.strengthConvention],
  ];
}

function houseCalculationText(houses: HouseCalculation): string {
  if (houses.status === "available") return "Вычислены";
  if (houses.reason === "polar-latitude") return "Недоступны: полярная широта";
  if (houses.reason === "time-unknown") return "Недоступны: время неизвестно";
  // A reason without wording of its own is printed as it stands, so a new one still reaches the
  // reader.
  return `Недоступны: ${houses.reason}`;
}

function houseCusps({ houseCusps: cusps }: AstroChart): string {
  if (!cusps) return "";
  // The place in the list gives the house. A cusp at 254 falls in sign floor(254 / 30) + 1 = 9, at
  // 14 degrees. Cusps are expected from 0 to below 360, since a sign number of 13 has no name.
  const rows = cusps.map((cusp, index) => [
    index + 1,
    rashiName(Math.floor(cusp / 30) + 1),
    degrees(cusp % 30),
  ]);
  return section("Куспиды домов", table(["Дом", "Знак", "Градусы в знаке"], rows));
}

function vargaSection({ lagna, grahas }: AstroChart, id: AstroVarga): string {
  const varga = VARGA_CATALOG.find((entry) => entry.id === id);
  // An id that the catalog lacks stops the whole report instead of leaving out one table.
  if (!varga) throw new Error(INVALID_CHART_FILE);
  // The lagna and the grahas share this conversion, so all rows of a table are places in the same
  // varga. The mark is a parameter because the lagna has no retrograde motion.
  const row = (name: string, longitude: number, mark: string) => {
    const { rashi, degreeInRashi } = vargaPosition(longitude, id);
    return [name, rashiName(rashi), degrees(degreeInRashi), mark];
  };
  return section(
    `${varga.name} D${varga.factor}`,
    table(
      ["Планета", "Знак", "Градусы", "Ретроградность"],
      [
        ...(lagna ? [row("Лагна", lagna.longitude, "")] : []),
        ...grahas.map(({ graha, longitude, retrograde }) =>
          row(GRAHA_NAMES[graha], longitude, retrograde ? "R" : ""),
        ),
      ],
    ),
  );
}

function periods({ dasha }: AstroChart): string {
  if (!dasha) return section("Даши", paragraph("В сохранённой карте расчёт даш отсутствует."));
  const rows = (list: DashaPeriod[]) =>
    list.map(({ lord, startsAt, endsAt }) => [GRAHA_NAMES[lord], startsAt, endsAt]);
  // The h3 line is passed as finished content, which section puts in unchanged.
  return section(
    "Вимшоттари-даша",
    paragraph(
      "Даты начала и окончания — UTC. Текущие периоды соответствуют моменту расчёта сохранённой карты.",
    ),
    table(["Махадаша", "Начало", "Окончание"], rows(dasha.mahadashas)),
    "<h3>Антардаши сохранённой текущей махадаши</h3>",
    table(["Антардаша", "Начало", "Окончание"], rows(dasha.antardashas)),
  );
}

function ashtakavarga(chart: AstroChart): string {
  const points = computeAshtakavarga(chart);
  if (points.status !== "available") return "";
  // Each row needs one number per sign in the order of RASHI_NAMES, as the header is built from
  // those names. The sum of a planet is added up here, while the SAV row brings its own total.
  const rows = ASHTAKAVARGA_PLANETS.map((planet) => {
    const row = points.bav[planet];
    return [GRAHA_NAMES[planet], ...row, row.reduce((sum, value) => sum + value, 0)];
  });
  return section(
    "Аштакаварга D1",
    paragraph("Парашара, исходные BAV/SAV до шодханы. Раху и Кету не участвуют."),
    table(["Планета", ...RASHI_NAMES, "Сумма"], [...rows, ["SAV", ...points.sav, points.total]]),
  );
}

// Parts of the page: they escape every text they are given, but for finished content.

function section(heading: string, ...content: string[]): string {
  // Escapes the heading alone. The content must already be HTML, such as the result of table or
  // paragraph.
  return `<section><h2>${escapeAstroReportHtml(heading)}</h2>${content.join("")}</section>`;
}

function paragraph(text: string, className?: string): string {
  // The class name is not escaped, so it has to be a constant from the code and not text from a
  // chart.
  const attribute = className ? ` class="${className}"` : "";
  return `<p${attribute}>${escapeAstroReportHtml(text)}</p>`;
}

function caption(text: string): string {
  return paragraph(text, "caption");
}

function table(columns: readonly string[], rows: readonly (readonly Cell[])[]): string {
  // Header and body rows differ only in their tag, so both get their escaping here.
  const line = (tag: string, cells: readonly Cell[]) =>
    `<tr>${cells.map((cell) => `<${tag}>${escapeAstroReportHtml(cell)}</${tag}>`).join("")}</tr>`;
  const body = rows.map((row) => line("td", row)).join("");
  return `<table><thead>${line("th", columns)}</thead><tbody>${body}</tbody></table>`;
}

function rashiName(rashi: number): string {
  // Signs count from 1 and the list from 0. A number outside 1 to 12 gives an empty cell.
  return RASHI_NAMES[rashi - 1] ?? "";
}

function degrees(value: number): string {
  // Rounds instead of cutting off: 29.999999 prints as 30.00000, still beside the sign it was
  // found in.
  return value.toFixed(5);
}
