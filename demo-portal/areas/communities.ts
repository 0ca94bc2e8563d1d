import type { Portal } from "../portal";

const PAGE = 5;

export function communitiesArea({ routes, communities }: Portal): void {
  routes.member("GET /communities", ({ query }) => {
    const words = (query.get("q") ?? "").trim().toLowerCase();
    return {
      items: communities
        .confirmed()
        .filter(({ name }) => name.toLowerCase().includes(words))
        .slice(0, Number(query.get("pageSize")) || PAGE)
        .map(({ id, name, kind, city, isVerified, members }) => ({
          id,
          name,
          kind,
          city,
          isVerified,
          membersCount: members.size,
        })),
    };
  });
}
