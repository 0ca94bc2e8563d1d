import {
  BarcodeDetector,
  type BarcodeFormat,
  prepareZXingModule,
  purgeZXingModule,
} from "barcode-detector/ponyfill";
import { Asset } from "expo-asset";
import readerFile from "zxing-wasm/reader/zxing_reader.wasm";

import type { BarcodeKind, BarcodeReading } from "./camera";

/** What the camera tells of, by the names that the reader has for it. */
const FORMATS: Record<BarcodeKind, BarcodeFormat> = {
  ean13: "ean_13",
  ean8: "ean_8",
  upc_a: "upc_a",
  upc_e: "upc_e",
  itf14: "itf",
  code128: "code_128",
};
const isKind = (name: string): name is BarcodeKind => name in FORMATS;
const KINDS = Object.keys(FORMATS).filter(isKind);

let detector: BarcodeDetector | null = null;

/** Left alone, the reader would fetch its code from a stranger's server. */
function createDetector(): BarcodeDetector {
  const { uri } = Asset.fromModule(readerFile);
  prepareZXingModule({ overrides: { locateFile: () => uri } });
  return new BarcodeDetector({ formats: Object.values(FORMATS) });
}

/** The codes in a browser's picture, by the same reader in every browser. */
export async function readBarcodes(picture: HTMLVideoElement): Promise<BarcodeReading[]> {
  detector ??= createDetector();
  try {
    const found = await detector.detect(picture);
    return found.flatMap(({ format, rawValue }) => {
      const kind = KINDS.find((known) => FORMATS[known] === format);
      return kind ? [{ kind, text: rawValue }] : [];
    });
  } catch (error) {
    // Its code may not have arrived: the next picture asks for it again.
    detector = null;
    purgeZXingModule();
    throw error;
  }
}
