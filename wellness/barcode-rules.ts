import type { BarcodeKind } from "@/platform/camera";

/** EAN-8, UPC-A, EAN-13 and the long code on boxes. */
const LENGTHS = [8, 12, 13, 14];
const LONGEST = 14;

export type ManualBarcodeState =
  | { kind: "empty" }
  | { kind: "invalid"; hint: string }
  | { kind: "typing"; hint: string }
  | { kind: "ready"; barcode: string };

export function cleanBarcode(text: string): string {
  return text.replace(/[\s-]/g, "");
}

/** Of all digits that stand before it. */
export function barcodeCheckDigit(digits: string): number {
  const sum = [...digits]
    .reverse()
    .reduce((total, digit, at) => total + Number(digit) * (at % 2 === 0 ? 3 : 1), 0);
  return (10 - (sum % 10)) % 10;
}

export function isValidBarcode(text: string): boolean {
  const code = cleanBarcode(text);
  if (!LENGTHS.includes(code.length) || !/^[0-9]+$/.test(code)) return false;
  return Number(code.slice(-1)) === barcodeCheckDigit(code.slice(0, -1));
}

/** The one form under which the portal knows the product, however its code was written. */
export function normalizeBarcode(text: string): string | null {
  const code = cleanBarcode(text);
  if (!isValidBarcode(code)) return null;
  if (code.length === 12) return `0${code}`;
  return code.length === 14 && code.startsWith("0") ? code.slice(1) : code;
}

/** What the camera read, if it is a product's code. */
export function barcodeFromScan(text: string, kind?: BarcodeKind): string | null {
  const barcode = normalizeBarcode(kind === "upc_e" ? expandShortCode(text) : text);
  if (barcode) return barcode;
  // Boxes write the number of the product in front of weight, date and batch.
  const [, numbered] = /^01([0-9]{14})/.exec(text.replace(/[()\s-]/g, "")) ?? [];
  return numbered ? normalizeBarcode(numbered) : null;
}

/**
 * Small packages leave the zeros of their 12 digits out; the last digit before the check digit tells where they
 * stood. Eight digits of this kind would otherwise pass for another product's code.
 */
function expandShortCode(text: string): string {
  const [, system, maker, last, check] = /^([01])([0-9]{5})([0-9])([0-9])$/.exec(cleanBarcode(text)) ?? [];
  if (!system || !maker || !last || !check) return text;
  const zerosAt = Number(last);
  if (zerosAt <= 2) return `${system}${maker.slice(0, 2)}${last}0000${maker.slice(2)}${check}`;
  if (zerosAt === 3) return `${system}${maker.slice(0, 3)}00000${maker.slice(3)}${check}`;
  if (zerosAt === 4) return `${system}${maker.slice(0, 4)}00000${maker.slice(4)}${check}`;
  return `${system}${maker}0000${last}${check}`;
}

export function readManualBarcode(text: string): ManualBarcodeState {
  const code = cleanBarcode(text);
  if (code === "") return { kind: "empty" };
  if (!/^[0-9]+$/.test(code)) return { kind: "invalid", hint: "В штрихкоде только цифры." };
  const barcode = normalizeBarcode(code);
  if (barcode) return { kind: "ready", barcode };
  if (LENGTHS.includes(code.length)) {
    return { kind: "invalid", hint: "Проверьте цифры: такой код не сходится с контрольной цифрой." };
  }
  const next = LENGTHS.find((length) => length > code.length);
  if (next === undefined) return { kind: "invalid", hint: `В штрихкоде не больше ${LONGEST} цифр.` };
  return { kind: "typing", hint: `Набрано ${code.length} из ${next} цифр.` };
}
