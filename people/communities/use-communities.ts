import { useEffect } from "react";

import { createCommunitiesApi, type CommunityMembership, type MyCommunities } from "./communities-api";
import { sortMemberships } from "./community-memberships";
import { communitiesFounded } from "./use-new-community";

import { screenErrorText } from "@/shell/api/error-text";
import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";
import type { ListPage } from "@/shell/lists/paged-list";
import { usePagedList } from "@/shell/lists/use-paged-list";
import { useSession } from "@/shell/session/session-context";
import { useInView } from "@/shell/use-app-in-front";

type Page = ListPage<CommunityMembership, never> & Pick<MyCommunities, "pending">;

/** Where the member belongs and where they asked to join, asked for anew whenever the tab comes to the front. */
export function useCommunities() {
  const communities = createCommunitiesApi(useSession().api);
  const { items, firstPage, error, loading, refreshing, load, refresh } = usePagedList<
    CommunityMembership,
    never,
    Page
  >({
    keepFormerList: true,
    enabled: useInView(),
    fetchPage: async () => {
      const { memberships, pending } = await communities.mine();
      return { items: sortMemberships(memberships), next: null, pending: sortMemberships(pending) };
    },
    keyOf: ({ id }) => id,
    describeError: (failure) =>
      screenErrorText("app/(tabs)/communities", failure, "Не удалось загрузить общины"),
  });
  useReloadWhenOnline(error !== null, load);
  useEffect(() => communitiesFounded.subscribe(load), [load]);
  return { memberships: items, pending: firstPage?.pending ?? [], error, loading, refreshing, load, refresh };
}
