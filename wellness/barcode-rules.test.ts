import { barcodeFromScan, normalizeBarcode, readManualBarcode } from "./barcode-rules";

test.each([
  ["4600000000015", "4600000000015"],
  [" 4-600000 000015 ", "4600000000015"],
  ["4600000000016", null],
  ["036000291452", "0036000291452"],
  ["04600000000015", "4600000000015"],
  ["14600000000012", "14600000000012"],
  ["46000019", "46000019"],
  ["46000018", null],
  ["460000000001", null],
  ["٤٦٠٠٠٠١٩", null],
  ["", null],
])("%j is the product %j", (text, barcode) => {
  expect(normalizeBarcode(text)).toBe(barcode);
});

test.each([
  ["a box with the product's number first", "(01)14600000000012(17)270101(10)AB-7", "14600000000012"],
  ["the same without parentheses", "011460000000001217270101", "14600000000012"],
  ["a box that names its weight first", "(3103)000500(01)14600000000012", null],
  ["a wrong check digit", "(01)14600000000013", null],
  ["some other code", "PALLET-77", null],
])("the camera reads %s", (_, text, barcode) => {
  expect(barcodeFromScan(text, "code128")).toBe(barcode);
});

test.each([
  ["04252614", "0042100005264"],
  ["01234531", "0012300000451"],
  ["01234543", "0012340000053"],
  ["01234596", "0012345000096"],
  ["0042100005264", "0042100005264"],
  ["04252615", null],
])("a small package's short code %s stands for %s", (text, barcode) => {
  expect(barcodeFromScan(text, "upc_e")).toBe(barcode);
});

test("eight digits of the other kind stay as they are", () => {
  expect(barcodeFromScan("01234565", "ean8")).toBe("01234565");
  expect(barcodeFromScan("01234565", "upc_e")).toBe("0012345000065");
});

test.each([
  ["", { kind: "empty" }],
  [" - ", { kind: "empty" }],
  ["46O0", { kind: "invalid", hint: "В штрихкоде только цифры." }],
  ["4600", { kind: "typing", hint: "Набрано 4 из 8 цифр." }],
  ["460000000", { kind: "typing", hint: "Набрано 9 из 12 цифр." }],
  [
    "4600000000016",
    { kind: "invalid", hint: "Проверьте цифры: такой код не сходится с контрольной цифрой." },
  ],
  ["460000000001500", { kind: "invalid", hint: "В штрихкоде не больше 14 цифр." }],
  ["036000291452", { kind: "ready", barcode: "0036000291452" }],
])("typing %j", (text, state) => {
  expect(readManualBarcode(text)).toEqual(state);
});
