import type { ApiClient } from "@/shell/api/api-client";
import { withQuery } from "@/shell/url";

export type CommunitiesApi = {
  search(
    query: { q?: string; pageSize?: number },
    signal?: AbortSignal,
  ): Promise<{ items: { name: string }[] }>;
};

export function createCommunitiesApi(api: ApiClient): CommunitiesApi {
  return { search: (query, signal) => api.request(withQuery("/communities", query), { signal }) };
}
