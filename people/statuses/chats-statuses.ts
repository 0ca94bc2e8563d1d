import { createContext, use } from "react";

import { createCompanionRings, type CompanionRings } from "./status-rings";
import { createStatusApi, type StatusApi } from "./statuses-api";

import type { ApiClient } from "@/shell/api/api-client";
import { createStore, type ReadableStore } from "@/shell/store";

/** The statuses around the conversations. */
export type ChatsStatuses = {
  statusApi: StatusApi;
  rings: CompanionRings;
  /** Grows whenever statuses are to be loaded again. */
  reloadKey: ReadableStore<number>;
  reload: () => void;
};

export function createChatsStatuses(api: ApiClient): ChatsStatuses {
  const statusApi = createStatusApi(api);
  const rings = createCompanionRings(statusApi);
  const reloadKey = createStore(0);
  return {
    statusApi,
    rings,
    reloadKey,
    reload() {
      reloadKey.set(reloadKey.get() + 1);
      void rings.load();
    },
  };
}

export type SharedChatsStatuses = ChatsStatuses & { openUser: (userId: string) => void };

/** For the rows and the strip of the chats tab. It stays the same, so that none of them is drawn again for it. */
export const ChatsStatusesContext = createContext<SharedChatsStatuses | null>(null);

export function useChatsStatuses(): SharedChatsStatuses | null {
  return use(ChatsStatusesContext);
}
