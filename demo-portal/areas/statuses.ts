import { randomUUID } from "node:crypto";
import { readFileSync } from "node:fs";
import { join } from "node:path";

import { landscape } from "../media/pictures";
import type { Portal } from "../portal";
import { findFile, type FormPart } from "../server/form";
import { readOptionalText } from "../server/input";
import { PortalError } from "../server/portal-error";
import type { Chat } from "./chat/chat-actions";

import {
  CHAT_STATUS_IMAGE_MAX_BYTES,
  CHAT_STATUS_IMAGE_MIME_TYPES,
  CHAT_STATUS_MAX_ACTIVE,
  CHAT_STATUS_TEXT_MAX,
  CHAT_STATUS_VIDEO_MAX_BYTES,
  CHAT_STATUS_VIDEO_MIME_TYPES,
} from "@/contracts/catalogue";
import type { ChatStatus, StatusAuthor } from "@/people/statuses/statuses-api";

type StoredStatus = Pick<ChatStatus, "id" | "text" | "media" | "createdAt"> & {
  authorId: string;
  viewers: Set<string>;
};

const HOUR_MS = 60 * 60 * 1000;
const LIFE_MS = 24 * HOUR_MS;

/** What members show each other for a day. */
export function statusesArea(portal: Portal, { store }: Chat): void {
  const { routes, members, files } = portal;
  let statuses: StoredStatus[] = [];
  portal.onSeed(({ kind }) => {
    statuses = kind === "full" ? seedStatuses(portal) : [];
  });

  const liveOf = (authorId: string): StoredStatus[] => {
    const oldest = Date.now() - LIFE_MS;
    return statuses.filter((status) => status.authorId === authorId && Date.parse(status.createdAt) > oldest);
  };

  /** Null without live statuses. */
  const authorFor = (authorId: string, viewerId: string): StatusAuthor | null => {
    const live = liveOf(authorId).map(({ id, text, media, createdAt, viewers }) => ({
      id,
      text,
      media,
      createdAt,
      ...(authorId === viewerId
        ? { viewed: true, viewCount: viewers.size }
        : { viewed: viewers.has(viewerId), viewCount: 0 }),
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

  routes.member("POST /chat/statuses", (exchange, { id }) => {
    const parts = exchange.form();
    const file = findFile(parts, "file");
    const words = parts
      .find(({ name }) => name === "text")
      ?.bytes.toString("utf8")
      .replaceAll("\r\n", "\n");
    const text = readOptionalText(words, "Текст", CHAT_STATUS_TEXT_MAX);
    if (text === null && !file) throw new PortalError(400, "Напишите что-нибудь или приложите фото");
    if (liveOf(id).length >= CHAT_STATUS_MAX_ACTIVE) {
      throw new PortalError(
        409,
        `Больше ${CHAT_STATUS_MAX_ACTIVE} статусов сразу не бывает. Удалите старый.`,
      );
    }
    const kind = file && kindOf(file);
    statuses.push({
      id: randomUUID(),
      authorId: id,
      text,
      media: file &&
        kind && { kind, url: files.url(files.keep(file.bytes, file.mimeType)), durationSec: null },
      createdAt: new Date().toISOString(),
      viewers: new Set(),
    });
  });

  const findStatus = (id: string): StoredStatus => {
    const status = statuses.find((candidate) => candidate.id === id);
    if (!status) throw new PortalError(404, "Этого статуса уже нет");
    return status;
  };

  routes.member("POST /chat/statuses/{id}/view", (exchange, { id }) => {
    const { authorId, viewers } = findStatus(exchange.param("id"));
    if (authorId !== id) viewers.add(id);
  });

  routes.member("DELETE /chat/statuses/{id}", (exchange, { id }) => {
    const status = findStatus(exchange.param("id"));
    if (status.authorId !== id) throw new PortalError(403, "Это чужой статус");
    statuses = statuses.filter((candidate) => candidate !== status);
  });
}

function kindOf({ bytes, mimeType }: FormPart): "photo" | "video" {
  const kinds = [
    { kind: "photo", types: CHAT_STATUS_IMAGE_MIME_TYPES, limit: CHAT_STATUS_IMAGE_MAX_BYTES },
    { kind: "video", types: CHAT_STATUS_VIDEO_MIME_TYPES, limit: CHAT_STATUS_VIDEO_MAX_BYTES },
  ] as const;
  const found = kinds.find(({ types }) => types.some((type) => type === mimeType));
  if (!found) throw new PortalError(400, "Подойдёт фото JPEG, PNG, WebP или видео MP4, WebM");
  if (bytes.length > found.limit) throw new PortalError(413, "Файл слишком большой");
  return found.kind;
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
  const clip = files.seed("status-sea.mp4", "video/mp4", () =>
    readFileSync(join(__dirname, "../media/filmed/sea.mp4")),
  );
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
    {
      ...status("status-nadezhda-3", "nadezhda", 2, "Вечер на море"),
      media: { kind: "video", url: files.url(clip), durationSec: 4 },
    },
    status(
      "status-member-4",
      "member-4",
      5,
      "Дошли до перевала. Здесь так тихо, что слышно, как падает снег. ".repeat(10).trim(),
    ),
  ];
}
