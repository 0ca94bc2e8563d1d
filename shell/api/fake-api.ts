import { createApiClient, type ApiClient } from "./api-client";

/** For tests: the real client of a server that answers this to everything. */
export function apiAnswering(body: unknown): ApiClient {
  return createApiClient({
    baseUrl: "https://portal.test",
    session: { getAccessToken: async () => "token", refresh: async () => ({ kind: "unavailable" }) },
    fetchImpl: async () => ({ status: 200, text: async () => JSON.stringify(body) }),
  });
}
