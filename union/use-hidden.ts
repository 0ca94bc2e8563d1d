import type { UnionPersonSummary } from "./records";
import { useIncomingPending } from "./use-incoming-pending";
import { useUnionApi } from "./use-union-api";
import { useUnionList } from "./use-union-list";

export type HiddenTab = "archive" | "blocked";
export type HiddenPerson = {
  id: string;
  name: string;
  /** Of whoever is blocked nothing more is told. */
  profile: UnionPersonSummary | null;
};
type HiddenLists = Readonly<Record<HiddenTab, readonly HiddenPerson[]>>;

const RETURNS = {
  archive: { send: "unarchive", failure: "Не удалось вернуть анкету." },
  blocked: { send: "unblock", failure: "Не удалось разблокировать." },
} as const;

/** Whom the member has put away, and how they come back. */
export function useHidden() {
  const unionApi = useUnionApi();
  const list = useUnionList<HiddenLists, string>(
    async () => {
      const [{ items }, { blocked }] = await Promise.all([unionApi.archiveList(), unionApi.blocks()]);
      return {
        archive: items.map(({ user }) => ({ id: user.id, name: user.name, profile: user })),
        blocked: blocked.map(({ userId, name }) => ({ id: userId, name, profile: null })),
      };
    },
    "Не удалось загрузить скрытых.",
    (lists, userId) => ({
      ...lists,
      archive: lists.archive.filter(({ id }) => id !== userId),
    }),
  );

  const takeOut = (tab: HiddenTab, userId: string) =>
    list.change({
      running: userId,
      send: () => unionApi[RETURNS[tab].send](userId),
      failure: RETURNS[tab].failure,
      outcome: (lists) => ({ ...lists, [tab]: lists[tab].filter(({ id }) => id !== userId) }),
    });

  return {
    list,
    incomingPending: useIncomingPending(unionApi),
    bringBack: (userId: string) => takeOut("archive", userId),
    unblock: (userId: string) => takeOut("blocked", userId),
  };
}
