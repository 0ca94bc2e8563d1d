/*
 * Serves the wellness routes: scans, label reading, new products, camera looks and scan history.
 * Their state lives in collections inside `wellnessArea`, which seeding replaces. A scan finds a
 * product by barcode or judges a composition, then goes to the front of the member's history. A
 * submitted product joins the shared `products` only after a delay, and scans can find it from
 * then on. Pictures are checked for format and size, but their content has no influence on the
 * answer.
 */
import { randomUUID } from "node:crypto";

import { WELLNESS_INGREDIENTS_RAW_MAX, WELLNESS_PRODUCT_NAME_MAX } from "@/contracts/catalogue";
import type { EyeLookAnswer, ScanHistoryItem, ScanRequest, ScanResult } from "@/wellness/wellness-api";

import type { Portal } from "../portal";
import { readOneOf, readText } from "../server/input";
import { PortalError } from "../server/portal-error";
import type { Notifications } from "./notifications";
import { product, reason, seedHistory, seedProducts } from "./wellness-seed";

const CHECKED_AFTER_MS = 4000;
/**
 * Both limits apply to the decoded bytes; the base64 text that arrives is about a third longer.
 */
const LABEL_MAX_BYTES = 4 * 1024 * 1024;
const LOOK_MAX_BYTES = 700 * 1024;

/**
 * Looked up before the products, so these codes fail whatever is stored under them, and the failed
 * scan leaves no trace in the history.
 */
const REFUSALS: ReadonlyMap<string, PortalError> = new Map([
  ["4600000000060", new PortalError(404, "Такого штрихкода нет")],
  ["4600000000077", new PortalError(400, "Это не штрихкод продукта. Проверьте цифры.")],
  ["4600000000084", new PortalError(429, "Слишком часто")],
  ["4600000000091", new PortalError(503, "База продуктов обновляется. Зайдите через несколько минут.")],
]);

/**
 * Contains «яичный порошок», which `judge` looks for, so sending this text back as a photo scan
 * ends in "forbidden".
 */
const LABEL_TEXT = "Сахар, мука пшеничная, масло подсолнечное, яичный порошок, соль.";

/**
 * Phrases are spoken in this order and then start over; one listed twice is heard on two
 * successive finds.
 */
const SEEN: Record<string, readonly string[]> = {
  transport: [
    "Автобус 45, до вокзала.",
    "Осторожно, машина справа.",
    "Осторожно, машина справа.",
    "Трамвай 6, двери открыты.",
  ],
  shop: [
    "Гречка, 800 граммов, 89 рублей.",
    "Гречка, 800 граммов, 89 рублей.",
    "Масло сливочное, 210 рублей.",
  ],
  scene: [
    "Перед вами скамейка и клумба, слева дорожка к дому.",
    "Вы в комнате. На столе чашка и раскрытая книга.",
  ],
};

/** Judges products, reads labels, and says what a camera sees. */
export function wellnessArea(portal: Portal, notifications: Notifications): void {
  const { routes } = portal;
  let products = new Map<string, ScanResult>();
  let histories = new Map<string, ScanHistoryItem[]>();
  let readers = new Set<string>();
  let looks = new Map<string, number>();
  // The routes read these variables when they are called, so assigning new collections resets all
  // of them at once. Only the full kind gives "anna" a history.
  portal.onSeed(({ kind }) => {
    products = seedProducts();
    histories = kind === "full" ? new Map([["anna", seedHistory()]]) : new Map();
    readers = new Set();
    looks = new Map();
  });

  const remember = (
    userId: string,
    kind: ScanRequest["kind"],
    barcode: string | null,
    scanned: ScanResult,
  ) => {
    const item: ScanHistoryItem = {
      id: randomUUID(),
      productName: scanned.product?.name ?? null,
      barcode,
      createdAt: new Date().toISOString(),
      kind,
      verdict: scanned.result.verdict,
    };
    // Puts the new scan in front, which keeps the newest first; the history route returns the list
    // without sorting it.
    histories.set(userId, [item, ...(histories.get(userId) ?? [])]);
  };

  routes.member("POST /wellness/scan", (exchange, { id }): ScanResult => {
    const { kind, barcode, ingredientsRaw } = exchange.json();
    const way = readOneOf(kind, "Способ", ["barcode", "manual", "photo"]);
    // A photo scan carries the composition as text, not a picture. It is judged without a lookup,
    // so its history entry has neither a barcode nor a product name.
    if (way === "photo") {
      const judged = judge(readText(ingredientsRaw, "Состав", WELLNESS_INGREDIENTS_RAW_MAX));
      remember(id, way, null, judged);
      return judged;
    }
    const code = readText(barcode, "Штрихкод", 200);
    const refusal = REFUSALS.get(code);
    if (refusal) throw refusal;
    // An unlisted barcode is a normal answer, not an error: the product is null, the verdict is
    // "unknown", and the scan is remembered as well.
    const known = products.get(code) ?? {
      product: null,
      ingredientsRaw: null,
      result: { verdict: "unknown", reasons: [], hidden: [], unrecognized: [] },
    };
    remember(id, way, code, known);
    return known;
  });

  routes.member("POST /wellness/recognize", (exchange, { id }) => {
    readPicture(exchange.json().imageDataUrl, LABEL_MAX_BYTES);
    // After a seeding, a member's first readable picture is turned down and later ones are
    // answered. A picture that `readPicture` refuses does not count as the first.
    if (!readers.has(id)) {
      readers.add(id);
      throw new PortalError(422, "Не вижу на снимке состава. Подойдите ближе к мелкому тексту.");
    }
    return { ingredientsRaw: LABEL_TEXT };
  });

  routes.member("POST /wellness/products", (exchange, { id }) => {
    const { barcode, name, ingredientsRaw, labelImageDataUrl } = exchange.json();
    const code = readText(barcode, "Штрихкод", 14);
    const title = readText(name, "Название", WELLNESS_PRODUCT_NAME_MAX);
    const composition = readText(ingredientsRaw, "Состав", WELLNESS_INGREDIENTS_RAW_MAX);
    readPicture(labelImageDataUrl, LABEL_MAX_BYTES);
    // All input is checked before this point, so mistakes reach the sender at once. `judge`
    // returns no product, so the title is filled in here, and an entry already stored under the
    // code is replaced.
    portal.later(CHECKED_AFTER_MS, () => {
      const judged = judge(composition);
      products.set(code, { ...judged, product: { name: title, brand: null, source: "portal" } });
      notifications.notify(id, {
        title: "Продукт добавлен в базу",
        body: `«${title}» теперь найдётся по штрихкоду. Спасибо!`,
        category: "wellness",
        url: `/wellness/products/${code}`,
      });
    });
  });

  routes.member("POST /wellness/eye/look", (exchange, { id }): EyeLookAnswer => {
    const { mode, imageDataUrl } = exchange.json();
    const seen = SEEN[readOneOf(mode, "Режим", ["transport", "shop", "scene"])] ?? [];
    // Checked before the counter moves, so a refused picture does not use up a turn.
    readPicture(imageDataUrl, LOOK_MAX_BYTES);
    // Counts from zero, and even numbers speak. In "shop", looks 0, 2 and 4 give the three phrases
    // and look 6 starts over. The modes share one counter: after two looks in "shop", the first in
    // "scene" gives its second phrase.
    const number = looks.get(id) ?? 0;
    looks.set(id, number + 1);
    // Every second look finds something.
    const speech = number % 2 === 0 ? seen[(number / 2) % seen.length] : undefined;
    return speech === undefined ? { nothing: true, speech: "" } : { nothing: false, speech };
  });

  routes.member("GET /wellness/history", (_exchange, { id }) => histories.get(id) ?? []);
}

/**
 * Egg is the only thing looked for, so a composition without it is "clean". The matched words are
 * quoted in the reason: «Мука, яичный порошок, соль» gives «яичный порошок» and "forbidden".
 */
function judge(ingredientsRaw: string): ScanResult {
  const egg = /яичн\S* порошок|яйц\S+/i.exec(ingredientsRaw)?.[0];
  // Called only for the result with its empty lists; the blank name and brand are thrown away.
  const { result } = product("", null, egg ? "forbidden" : "clean", {
    reasons: egg ? [reason("Яйцо", "contains", egg)] : [],
  });
  return { product: null, ingredientsRaw, result };
}

/**
 * Accepts only a JPEG data URL in base64. Other types of value and other media types leave
 * `base64` empty and end in the same 400.
 */
function readPicture(value: unknown, largest: number): void {
  const base64 = typeof value === "string" ? /^data:image\/jpeg;base64,([\w+/]+=*)$/.exec(value)?.[1] : null;
  if (!base64) throw new PortalError(400, "Снимок не прочитан: нужен JPEG");
  const bytes = Buffer.from(base64, "base64");
  if (bytes.length > largest) throw new PortalError(413, "Снимок слишком большой");
  // A JPEG begins with the bytes FF D8, so another format that merely claims to be image/jpeg is
  // refused here.
  if (bytes.readUInt16BE(0) !== 0xffd8) throw new PortalError(400, "Снимок не прочитан: это не JPEG");
}
