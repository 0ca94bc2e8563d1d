import * as v from "valibot";

import { recommendationsPageSchema, type RecommendationItem } from "./records";

/** For tests: candidates of whom the portal tells little more than who they are. */
export function candidates(...ids: string[]): RecommendationItem[] {
  const items = ids.map((id) => ({ user: { id, name: id }, profile: {}, compatibility: {} }));
  return v.parse(recommendationsPageSchema, { items }).items;
}
