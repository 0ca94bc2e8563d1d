import type { UnionApi } from "./union-api";

import { createChangingState, type Change } from "@/shell/live/changing-state";
import type { ReadableStore } from "@/shell/store";

export type Favorites = ReadableStore<readonly string[] | null> & {
  /** A failed load leaves the stars as they are. */
  load: () => Promise<void>;
  /** Shows at once; when it fails, that member's star alone goes back to what the portal has. */
  toggle: (userId: string) => Promise<void>;
};

/** The ids of the members whom the viewer has starred. */
export function createFavorites(unionApi: Pick<UnionApi, "favorites" | "setFavorite">): Favorites {
  const starred = createChangingState<readonly string[]>();
  starred.begin().replace([]);
  const lastSent = new Map<string, Promise<void>>();
  let newestLoad = 0;

  return {
    get: starred.get,
    subscribe: starred.subscribe,
    async load() {
      const own = ++newestLoad;
      const request = starred.begin();
      try {
        const { userIds } = await unionApi.favorites();
        if (own === newestLoad) request.replace(userIds);
      } catch {
        // The members are worth showing without it.
      } finally {
        request.end();
      }
    },
    async toggle(userId) {
      const on = !starred.get()?.includes(userId);
      const change = starring(userId, on);
      const request = starred.begin(change);
      // Of two quick taps the second has to arrive last.
      const sent = (lastSent.get(userId) ?? Promise.resolve()).then(() => unionApi.setFavorite(userId, on));
      lastSent.set(
        userId,
        sent.catch(() => undefined),
      );
      try {
        await sent;
        request.amend(change);
      } finally {
        request.end();
      }
    },
  };
}

function starring(userId: string, on: boolean): Change<readonly string[]> {
  return (userIds) => {
    if (userIds.includes(userId) === on) return userIds;
    return on ? [...userIds, userId] : userIds.filter((other) => other !== userId);
  };
}
