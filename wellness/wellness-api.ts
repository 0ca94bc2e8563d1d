import * as v from "valibot";

import type { ApiClient } from "@/shell/api/api-client";
import { id, maybe, rows, shownRows, text } from "@/shell/api/schema";

const SCAN_KINDS = ["barcode", "manual", "photo"] as const;
/** One that this version doesn't know must not pass for clean. */
const verdict = v.fallback(v.picklist(["clean", "warning", "forbidden", "unknown"]), "unknown");

const reasonSchema = v.object({
  ingredient: v.object({ name: id, note: maybe(id) }),
  severity: v.fallback(v.picklist(["contains", "mayContain", "hidden"]), "hidden"),
  /** The piece of the composition that gave it away. */
  matchedText: text,
});
const reasons = v.fallback(rows(reasonSchema), []);

const scanResultSchema = v.object({
  /** Null for one that the portal doesn't know. */
  product: maybe(v.object({ name: id, brand: maybe(id), source: text })),
  /** The whole composition that was judged. */
  ingredientsRaw: maybe(id),
  result: v.object({
    verdict,
    reasons,
    /** Lines behind which anything may be. */
    hidden: reasons,
    /** Words that the portal's reference book lacks. */
    unrecognized: v.fallback(rows(id), []),
  }),
});

const historyItemSchema = v.object({
  id,
  productName: maybe(id),
  barcode: maybe(id),
  createdAt: text,
  kind: v.fallback(v.picklist(SCAN_KINDS), "barcode"),
  verdict,
});

const lookAnswerSchema = v.union([
  v.object({ nothing: v.literal(true), speech: text }),
  v.object({ nothing: v.literal(false), speech: v.string() }),
]);

export type ScanResult = v.InferOutput<typeof scanResultSchema>;
export type ScanProduct = NonNullable<ScanResult["product"]>;
export type ScanVerdict = ScanResult["result"];
export type Verdict = ScanVerdict["verdict"];
export type ScanReason = v.InferOutput<typeof reasonSchema>;
export type ScanHistoryItem = v.InferOutput<typeof historyItemSchema>;
export type EyeLookAnswer = v.InferOutput<typeof lookAnswerSchema>;

export type ScanRequest =
  | {
      /** How the code was read: by the camera, or typed in, or taken from a list. */
      kind: "barcode" | "manual";
      barcode: string;
    }
  | { kind: "photo"; ingredientsRaw: string };

export type LabelProductDraft = {
  barcode: string;
  name: string;
  ingredientsRaw: string;
  labelImageDataUrl: string;
};

export type EyeLookRequest = { mode: "transport" | "shop" | "scene"; imageDataUrl: string };

export type WellnessApi = {
  scan(body: ScanRequest): Promise<ScanResult>;
  /** Reads the ingredients from the photo of a label. */
  recognize(imageDataUrl: string): Promise<{ ingredientsRaw: string }>;
  /** Proposes a product to the portal's base. */
  createProduct(body: LabelProductDraft): Promise<void>;
  /** What a camera picture shows, in words to be spoken. */
  look(body: EyeLookRequest, signal: AbortSignal): Promise<EyeLookAnswer>;
  history(): Promise<ScanHistoryItem[]>;
};

export function createWellnessApi(api: ApiClient): WellnessApi {
  return {
    scan: (body) => api.request("/wellness/scan", { method: "POST", body, reply: scanResultSchema }),
    recognize: (imageDataUrl) =>
      api.request("/wellness/recognize", {
        method: "POST",
        body: { imageDataUrl },
        reply: v.object({ ingredientsRaw: id }),
      }),
    async createProduct(body) {
      await api.request("/wellness/products", { method: "POST", body });
    },
    look: (body, signal) =>
      api.request("/wellness/eye/look", { method: "POST", body, signal, reply: lookAnswerSchema }),
    history: () => api.request("/wellness/history", { reply: shownRows(historyItemSchema) }),
  };
}

export function barcodeScanRequest(barcode: string, kind: "barcode" | "manual"): ScanRequest {
  return { kind, barcode };
}
