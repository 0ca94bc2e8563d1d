import type { ApiClient } from "@/shell/api/api-client";

export type CommunitiesApi = {
  search(
    query: { q?: string; pageSize?: number },
    signal?: AbortSignal,
  ): Promise<{ items: { name: string }[] }>;
};

export function createCommunitiesApi(api: ApiClient): CommunitiesApi {
  return {
    search({ q, pageSize }, signal) {
      const query = new URLSearchParams();
      if (q) query.set("q", q);
      if (pageSize) query.set("pageSize", String(pageSize));
      const text = query.toString();
      return api.request(`/communities${text && `?${text}`}`, { signal });
    },
  };
}
