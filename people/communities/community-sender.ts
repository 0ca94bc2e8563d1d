import type { CommunitiesApi, CommunityMembership, CreateCommunityRequest } from "./communities-api";

import { createOnceSender, idsBefore } from "@/shell/api/send-once";

export type SendCommunity = (request: CreateCommunityRequest) => Promise<{ name: string }>;

/** `former` are the member's own before it: another one may be called alike. Null when they aren't known. */
type Order = { request: CreateCommunityRequest; former: ReadonlySet<string> | null };

/** Proposes communities, none of them twice. */
export function createCommunitySender(communities: Pick<CommunitiesApi, "mine" | "create">): SendCommunity {
  const owned = async () => (await communities.mine()).memberships.filter(({ role }) => role === "owner");

  const sendOnce = createOnceSender<Order, { name: string }>({
    send: ({ request }) => communities.create(request),
    async look({ request, former }) {
      const isNew = ({ id, isVerified }: CommunityMembership) => (former ? !former.has(id) : !isVerified);
      return (await owned()).find((one) => one.name === request.name && isNew(one)) ?? null;
    },
    isSame: (one, other) => JSON.stringify(one.request) === JSON.stringify(other.request),
  });
  return async (request) => sendOnce({ request, former: await idsBefore(owned) });
}
