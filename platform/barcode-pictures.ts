import {
  BarcodeDetector,
  type BarcodeFormat,
  prepareZXingModule,
  purgeZXingModule,
} from "barcode-detector/ponyfill";
import { Asset } from "expo-asset";
import readerFile from "zxing-wasm/reader/zxing_reader.wasm";

import type { BarcodeKind, BarcodeReading } from "./camera";

const KINDS: Partial<Record<string, BarcodeKind>> = {
  ean_13: "ean13",
  ean_8: "ean8",
  upc_a: "upc_a",
  upc_e: "upc_e",
  itf: "itf14",
  code_128: "code128",
} satisfies Partial<Record<BarcodeFormat, BarcodeKind>>;
const FORMATS: BarcodeFormat[] = ["ean_13", "ean_8", "upc_a", "upc_e", "itf", "code_128"];

let detector: BarcodeDetector | null = null;

/** Left alone, the reader would fetch its code from a stranger's server. */
function createDetector(): BarcodeDetector {
  const { uri } = Asset.fromModule(readerFile);
  prepareZXingModule({ overrides: { locateFile: () => uri } });
  return new BarcodeDetector({ formats: FORMATS });
}

/** The codes in a browser's picture, by the same reader in every browser. */
export async function readBarcodes(picture: HTMLVideoElement): Promise<BarcodeReading[]> {
  detector ??= createDetector();
  try {
    const found = await detector.detect(picture);
    return found.flatMap(({ format, rawValue }) => {
      const kind = KINDS[format];
      return kind ? [{ kind, text: rawValue }] : [];
    });
  } catch (error) {
    // Its code may not have arrived: the next picture asks for it again.
    detector = null;
    purgeZXingModule();
    throw error;
  }
}
