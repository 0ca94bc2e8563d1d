import type { UnionPersonSummary } from "../records";
import type { UnionApi } from "../union-api";
import { useIncomingPending } from "../use-incoming-pending";
import { useUnionApi } from "../use-union-api";
import { useUnionList } from "./use-union-list";

import { ensureDone } from "@/shell/api/send-once";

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

async function loadHidden(unionApi: UnionApi): Promise<HiddenLists> {
  const [{ items }, { blocked }] = await Promise.all([unionApi.archiveList(), unionApi.blocks()]);
  return {
    archive: items.map(({ user }) => ({ id: user.id, name: user.name, profile: user })),
    blocked: blocked.map(({ userId, name }) => ({ id: userId, name, profile: null })),
  };
}

const without = (lists: HiddenLists, tab: HiddenTab, userId: string): HiddenLists => ({
  ...lists,
  [tab]: lists[tab].filter(({ id }) => id !== userId),
});

/** Whom the member has put away, and how they come back. */
export function useHidden() {
  const unionApi = useUnionApi();
  const list = useUnionList<HiddenLists, string>(
    () => loadHidden(unionApi),
    "Не удалось загрузить скрытых.",
    (lists, { kind, userId }) => (kind === "blocked" ? without(lists, "archive", userId) : lists),
  );

  const takeOut = (tab: HiddenTab, userId: string) =>
    list.change({
      userId,
      running: userId,
      send: () =>
        ensureDone(unionApi[RETURNS[tab].send](userId), async () =>
          (await loadHidden(unionApi))[tab].every(({ id }) => id !== userId),
        ),
      failure: RETURNS[tab].failure,
      outcome: (lists) => without(lists, tab, userId),
    });

  return {
    list,
    incomingPending: useIncomingPending(unionApi),
    bringBack: (userId: string) => takeOut("archive", userId),
    unblock: (userId: string) => takeOut("blocked", userId),
  };
}
