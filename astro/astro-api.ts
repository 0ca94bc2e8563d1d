import * as v from "valibot";

import { GRAHA_IDS } from "@/contracts/astro/astro";
import { type ApiClient, ApiError } from "@/shell/api/api-client";
import { orNull, text } from "@/shell/api/schema";

const numberUpTo = (last: number) =>
  v.fallback(v.nullish(v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(last)), null), null);
const period = v.fallback(v.nullish(v.object({ lord: orNull(v.picklist(GRAHA_IDS)) }), null), null);

/** What the portal has worked out for today. A number outside its circle counts as missing. */
const todaySchema = v.object({
  /** Where the Moon stands: its sign, its nakshatra, and its house from the member's own lagna. */
  moonRashi: numberUpTo(12),
  moonNakshatra: numberUpTo(27),
  moonBhava: numberUpTo(12),
  currentMahadasha: period,
  currentAntardasha: period,
  interpretation: v.fallback(v.nullish(v.object({ stage: text }), null), null),
  /** The recommendation. */
  text,
});

export type AstroToday = v.InferOutput<typeof todaySchema>;

export type AstroApi = {
  /** Null for a member whose birth data are missing. */
  today(): Promise<AstroToday | null>;
};

export function createAstroApi(api: ApiClient): AstroApi {
  return {
    async today() {
      try {
        return await api.request("/astro/today", { reply: v.nullish(todaySchema, null) });
      } catch (error) {
        if (error instanceof ApiError && error.status === 404) return null;
        throw error;
      }
    },
  };
}
