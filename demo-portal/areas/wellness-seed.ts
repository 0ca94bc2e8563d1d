/*
 * Supplies the products and the scan history that the wellness area starts with, along with the
 * builders for reasons and products. `product` fills in empty lists and a default source, so an
 * entry states only what differs. The collections are built anew on each call, so changes made to
 * one set do not reach the next seeding.
 */
import type { ScanHistoryItem, ScanReason, ScanResult } from "@/wellness/wellness-api";

type Product = ScanResult;

const HOUR_MS = 60 * 60 * 1000;

/** By barcode. */
export function seedProducts(): Map<string, Product> {
  // Keys are text and are matched exactly by the scan route, so the eight-digit code is a key of
  // its own and not a short form of a longer one.
  return new Map([
    [
      "4600000000015",
      product("Хлеб ржаной «Сад и поле»", "Сад и поле", "clean", {
        ingredientsRaw: "Мука ржаная, вода, закваска, соль, кориандр.",
      }),
    ],
    [
      "4600000000022",
      product("Сыр «Луговой» 45%", "Ферма у реки", "warning", {
        ingredientsRaw: "Молоко, соль, закваска, молокосвёртывающий фермент.",
        hidden: [
          reason("Сычужный фермент", "hidden", "молокосвёртывающий фермент", "Бывает животным и микробным."),
        ],
      }),
    ],
    [
      "4600000000039",
      product(
        "Мармелад «Казанский» со вкусом вишни, яблока и чёрной смородины, в сахарной обсыпке",
        "Сладкий двор",
        "forbidden",
        {
          ingredientsRaw:
            "Сахар, патока крахмальная, желатин, сок яблочный концентрированный, регулятор кислотности лимонная кислота, краситель кармин, ароматизатор, глазирователь Е904. Может содержать следы молока и яйца.",
          reasons: [
            reason("Желатин", "contains", "желатин", "Варят из костей и шкур."),
            reason("Кармин", "contains", "краситель кармин"),
            reason("Яйцо", "mayContain", "следы молока и яйца"),
          ],
          hidden: [reason("Ароматизатор", "hidden", "ароматизатор", "Состав не раскрыт.")],
          unrecognized: ["глазирователь Е904", "патока"],
        },
      ),
    ],
    [
      "4600000000046",
      product("Соус «Домашний»", null, "unknown", {
        ingredientsRaw: "Вода, масло, специи по рецептуре производителя.",
        unrecognized: ["специи по рецептуре производителя"],
      }),
    ],
    ["46000019", product("Жевательная резинка", null, "clean", { source: "portal" })],
  ]);
}

/** The newest first. */
export function seedHistory(): ScanHistoryItem[] {
  // The id is made from the age, so two entries with the same `hoursAgo` would share an id.
  // Fractions work: 0.2 gives "scan-0.2", twelve minutes back.
  const item = (
    hoursAgo: number,
    productName: string | null,
    barcode: string | null,
    kind: ScanHistoryItem["kind"],
    verdict: ScanHistoryItem["verdict"],
  ): ScanHistoryItem => ({
    id: `scan-${hoursAgo}`,
    productName,
    barcode,
    createdAt: new Date(Date.now() - hoursAgo * HOUR_MS).toISOString(),
    kind,
    verdict,
  });
  // Nothing sorts this list, so a new entry has to be placed where its age fits. The last one lies
  // 400 days back. The code ending in 53 has no seeded product, hence its null name and "unknown"
  // verdict, just as the scan route would record it.
  return [
    item(0.2, "Хлеб ржаной «Сад и поле»", "4600000000015", "barcode", "clean"),
    item(5, "Сыр «Луговой» 45%", "4600000000022", "manual", "warning"),
    item(26, null, null, "photo", "forbidden"),
    item(
      70,
      "Мармелад «Казанский» со вкусом вишни, яблока и чёрной смородины, в сахарной обсыпке",
      "4600000000039",
      "barcode",
      "forbidden",
    ),
    item(300, null, "4600000000053", "barcode", "unknown"),
    item(24 * 400, "Соус «Домашний»", "4600000000046", "manual", "unknown"),
  ];
}

/**
 * `name` is the ingredient, while `matchedText` quotes the label: «Яйцо» is found through «следы
 * молока и яйца».
 */
export function reason(
  name: string,
  severity: ScanReason["severity"],
  matchedText: string,
  note: string | null = null,
): ScanReason {
  return { ingredient: { name, note }, severity, matchedText };
}

/**
 * Two of these fields, the composition and the source, end up outside the result; the others are
 * optional parts of it.
 */
type Judged = Partial<ScanResult["result"]> & { ingredientsRaw?: string; source?: string };

/**
 * Splits the last argument three ways: `source` goes into the product, `ingredientsRaw` beside it,
 * and what is left into the result.
 */
export function product(
  name: string,
  brand: string | null,
  verdict: ScanResult["result"]["verdict"],
  { ingredientsRaw, source = "openfoodfacts", ...judged }: Judged,
): Product {
  // `judged` is spread last so that given lists replace the empty ones. The chewing gum passes
  // only a source, so it gets a null composition and three empty lists.
  return {
    product: { name, brand, source },
    ingredientsRaw: ingredientsRaw ?? null,
    result: { verdict, reasons: [], hidden: [], unrecognized: [], ...judged },
  };
}
