import type { UserRef } from "@/chat/records";

import { landscape } from "../media/pictures";
import type { Portal } from "../portal";
import { PortalError } from "../server/portal-error";
import type { Chat } from "./chat/chat-actions";

type ChatStatus = {
  id: string;
  text: string | null;
  media: { kind: "photo" | "video"; url: string; durationSec: number | null } | null;
  createdAt: string;
  viewed: boolean;
  viewCount?: number;
};
type StatusAuthor = { user: UserRef; statuses: ChatStatus[]; unseen: number };
type StoredStatus = Pick<ChatStatus, "id" | "text" | "media" | "createdAt"> & {
  authorId: string;
  viewers: Set<string>;
};

const HOUR_MS = 60 * 60 * 1000;
const LIFE_MS = 24 * HOUR_MS;

/** Statuses as the chat screens ask for them: the rings around avatars and what they open. */
export function statusesArea(portal: Portal, { store }: Chat): void {
  const { routes, members } = portal;
  let statuses: StoredStatus[] = [];
  portal.onSeed(({ kind }) => {
    statuses = kind === "full" ? seedStatuses(portal) : [];
  });

  /** Null without live statuses. */
  const authorFor = (authorId: string, viewerId: string): StatusAuthor | null => {
    const oldest = Date.now() - LIFE_MS;
    const live = statuses
      .filter((status) => status.authorId === authorId && Date.parse(status.createdAt) > oldest)
      .map(({ id, text, media, createdAt, viewers }) => ({
        id,
        text,
        media,
        createdAt,
        ...(authorId === viewerId
          ? { viewed: true, viewCount: viewers.size }
          : { viewed: viewers.has(viewerId) }),
      }));
    if (live.length === 0) return null;
    return {
      user: members.ref(authorId),
      statuses: live,
      unseen: live.filter(({ viewed }) => !viewed).length,
    };
  };

  routes.member("GET /chat/statuses", (_exchange, { id }) => ({
    mine: authorFor(id, id),
    others: store
      .companionsOf(id)
      .flatMap((companionId) => authorFor(companionId, id) ?? [])
      .sort(
        (one, other) =>
          Number(other.unseen > 0) - Number(one.unseen > 0) || newest(other).localeCompare(newest(one)),
      ),
  }));

  routes.member("GET /chat/statuses/rings", ({ query }, { id }) => {
    const rings: Record<string, { total: number; unseen: number }> = {};
    for (const authorId of (query.get("ids") ?? "").split(",")) {
      const author = authorFor(authorId, id);
      if (author) rings[authorId] = { total: author.statuses.length, unseen: author.unseen };
    }
    return rings;
  });

  routes.member("GET /chat/statuses/users/{userId}", (exchange, { id }): StatusAuthor => {
    const authorId = exchange.param("userId");
    if (!members.find(authorId)) throw new PortalError(404, "Такого участника на портале нет");
    return authorFor(authorId, id) ?? { user: members.ref(authorId), statuses: [], unseen: 0 };
  });
}

function newest({ statuses }: StatusAuthor): string {
  return statuses.at(-1)?.createdAt ?? "";
}

/** Oldest first. */
function seedStatuses({ files }: Portal): StoredStatus[] {
  const status = (
    id: string,
    authorId: string,
    hoursAgo: number,
    text: string | null,
    viewers: string[] = [],
  ) => {
    const createdAt = new Date(Date.now() - hoursAgo * HOUR_MS).toISOString();
    return { id, authorId, text, media: null, createdAt, viewers: new Set(viewers) };
  };
  const key = files.seed("status-flowers.png", "image/png", () => landscape("flowers", 900, 1500));
  return [
    status("status-ivan", "ivan", 20, "Сегодня играем киртан у реки. Приходите послушать!", [
      "anna",
      "maria",
    ]),
    status("status-anna", "anna", 9, "Хлеб удался 🍞", ["ivan", "maria", "nadezhda"]),
    status("status-maria", "maria", 6, "Ищу рецепт халвы. Кто поделится?"),
    status("status-nadezhda-1", "nadezhda", 4, "С добрым утром всем, кто не спит"),
    {
      ...status("status-nadezhda-2", "nadezhda", 3, "Мой сад"),
      media: { kind: "photo", url: files.url(key), durationSec: null },
    },
  ];
}
