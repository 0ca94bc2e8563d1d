import * as v from "valibot";

import type { ApiClient } from "@/shell/api/api-client";
import { id, rows } from "@/shell/api/schema";
import { withQuery } from "@/shell/url";

const communitiesReplySchema = v.object({ items: rows(v.object({ name: id })) });

export type CommunitiesApi = {
  search(
    query: { q?: string; pageSize?: number },
    signal?: AbortSignal,
  ): Promise<v.InferOutput<typeof communitiesReplySchema>>;
};

export function createCommunitiesApi(api: ApiClient): CommunitiesApi {
  return {
    search: (query, signal) =>
      api.request(withQuery("/communities", query), { signal, reply: communitiesReplySchema }),
  };
}
