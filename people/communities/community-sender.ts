import type { CommunitiesApi, CreateCommunityRequest } from "./communities-api";

import { createOnceSender } from "@/shell/api/send-once";

export type SendCommunity = (request: CreateCommunityRequest) => Promise<{ name: string }>;

/** Proposes communities, none of them twice. */
export function createCommunitySender(communities: Pick<CommunitiesApi, "mine" | "create">): SendCommunity {
  return createOnceSender<CreateCommunityRequest, { name: string }>({
    send: communities.create,
    async look(request) {
      const { memberships } = await communities.mine();
      return (
        memberships.find(
          ({ name, role, isVerified }) => name === request.name && role === "owner" && !isVerified,
        ) ?? null
      );
    },
  });
}
