/*
 * Checks the wording of a verdict against scan results built in memory, with no request made. The
 * two reasons differ in severity and in having a note, and `scanned` wraps them in a full answer,
 * so that each test spells out just the fields it is about.
 */
import {
  describeReason,
  isMissingProduct,
  verdictAccessibilityLabel,
  verdictSections,
} from "./verdict-wording";
import type { ScanReason, ScanResult, ScanVerdict } from "./wellness-api";

const gelatin: ScanReason = {
  ingredient: { name: "Желатин", note: "Варят из костей." },
  severity: "contains",
  matchedText: "желатин",
};
/**
 * The null note covers the sentence that must end right after the quoted text.
 */
const egg: ScanReason = {
  ingredient: { name: "Яйцо", note: null },
  severity: "mayContain",
  matchedText: "следы яйца",
};

/**
 * `result` is laid over a forbidden verdict with empty lists, while `rest` replaces whole
 * top-level fields, so it can set `product` to null.
 */
function scanned(result: Partial<ScanVerdict>, rest: Partial<ScanResult> = {}): ScanResult {
  return {
    product: { name: "Мармелад", brand: null, source: "portal" },
    ingredientsRaw: null,
    result: { verdict: "forbidden", reasons: [], hidden: [], unrecognized: [], ...result },
    ...rest,
  };
}

test("a reason names the ingredient, how it is in the product and what gave it away", () => {
  expect(describeReason(gelatin)).toBe("Желатин — назван в составе: «желатин». Варят из костей.");
  expect(describeReason(egg)).toBe("Яйцо — может попасть следами: «следы яйца».");
});

test("only what there is to say makes sections", () => {
  // One entry in each list gives all three titles, in the order in which they are shown.
  const full = scanned({ reasons: [egg], hidden: [gelatin], unrecognized: ["Е904"] });
  expect(verdictSections(full).map(({ title }) => title)).toEqual([
    "Что смутило",
    "Ничего не говорящие строки",
    "Не разобрали",
  ]);
  expect(verdictSections(scanned({ unrecognized: ["Е904"] }))).toHaveLength(1);
});

test("a screen reader hears product, verdict and what speaks against it", () => {
  const summary = "Не подходит. В составе прямо названо то, что вы исключили.";
  expect(verdictAccessibilityLabel(scanned({ reasons: [gelatin, egg] }))).toBe(
    `Мармелад. ${summary} Смутило: Желатин, Яйцо.`,
  );
  // Without reasons the label stops after the summary, and the missing name gets its own phrase.
  expect(verdictAccessibilityLabel(scanned({}, { product: null }))).toBe(
    `Продукт не найден в базе. ${summary}`,
  );
});

test("a product is missing only when nothing is known of what it contains", () => {
  expect(isMissingProduct(scanned({}, { product: null }))).toBe(true);
  // A known composition is enough, even without a product.
  expect(isMissingProduct(scanned({}, { product: null, ingredientsRaw: "Соль" }))).toBe(false);
  expect(isMissingProduct(scanned({}))).toBe(false);
});
