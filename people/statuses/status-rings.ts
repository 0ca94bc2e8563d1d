import { directCompanionKey } from "./status-rules";
import type { StatusApi, StatusRings } from "./statuses-api";

import type { ChatConversation } from "@/chat/records";
import { createStore, type ReadableStore } from "@/shell/store";

/** The ids travel in the address of the request, which servers take only up to some length. */
const IDS_A_REQUEST = 150;

export type CompanionRings = ReadableStore<StatusRings> & {
  /** Loads the rings once there is someone else among them. */
  follow: (conversations: readonly ChatConversation[]) => void;
  /** Loads them anew. What can't be had stays as it was. */
  load: () => Promise<void>;
};

/** The rings of the people the member writes to. */
export function createCompanionRings(statusApi: Pick<StatusApi, "rings">): CompanionRings {
  const rings = createStore<StatusRings>(new Map());
  let companions: Companions = { ids: new Set(), rows: 0 };
  let latestLoad = 0;

  async function load(): Promise<void> {
    latestLoad += 1;
    const thisLoad = latestLoad;
    const ids = [...companions.ids];
    for (let from = 0; from < ids.length; from += IDS_A_REQUEST) {
      const asked = ids.slice(from, from + IDS_A_REQUEST);
      const answer = await statusApi.rings(asked).catch(() => null);
      if (thisLoad !== latestLoad) return;
      if (answer) rings.set(withAnswer(rings.get(), asked, answer));
    }
  }

  return {
    get: rings.get,
    subscribe: rings.subscribe,
    load,
    follow(conversations) {
      if (hasOnly(companions, conversations)) return;
      const key = directCompanionKey(conversations);
      companions = {
        ids: new Set(key === "" ? [] : key.split(",")),
        rows: conversations.filter(isWithCompanion).length,
      };
      void load();
    },
  };
}

type Companions = { ids: ReadonlySet<string>; /** Conversations with them. */ rows: number };

const isWithCompanion = ({ kind, companion }: ChatConversation) =>
  kind === "direct" && Boolean(companion?.id);

/** Each message makes a new list, of the same people: to sort them each time would cost a long list dearly. */
function hasOnly({ ids, rows }: Companions, conversations: readonly ChatConversation[]): boolean {
  let found = 0;
  for (const conversation of conversations) {
    if (!isWithCompanion(conversation)) continue;
    if (!ids.has(conversation.companion?.id ?? "")) return false;
    found += 1;
  }
  return found === rows;
}

/** A ring that hasn't changed stays the same object, so that its row isn't drawn again. */
function withAnswer(known: StatusRings, asked: readonly string[], answer: StatusRings): StatusRings {
  const next = new Map(known);
  for (const id of asked) {
    const [before, now] = [known.get(id), answer.get(id)];
    if (!now) next.delete(id);
    else if (before?.total !== now.total || before.unseen !== now.unseen) next.set(id, now);
  }
  return next;
}
