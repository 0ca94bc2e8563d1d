import type { CommunitiesApi, CreateCommunityRequest } from "./communities-api";

import { isRefusal } from "@/shell/api/refusal";

export type SendCommunity = (request: CreateCommunityRequest) => Promise<{ name: string }>;

/** Proposes communities. One whose answer was lost is looked for before it goes out again. */
export function createCommunitySender(communities: Pick<CommunitiesApi, "mine" | "create">): SendCommunity {
  let doubtful: string | null = null;

  return async (request) => {
    const key = JSON.stringify(request);
    if (key === doubtful) {
      const { memberships } = await communities.mine();
      const arrived = memberships.find(
        ({ name, role, isVerified }) => name === request.name && role === "owner" && !isVerified,
      );
      if (arrived) return arrived;
    }
    try {
      return await communities.create(request);
    } catch (error) {
      doubtful = isRefusal(error) ? null : key;
      throw error;
    }
  };
}
