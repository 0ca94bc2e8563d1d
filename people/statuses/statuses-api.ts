import * as v from "valibot";

import { userRefSchema } from "@/chat/records";
import type { ApiClient } from "@/shell/api/api-client";
import { amount, count, flag, id, maybe, orNull, read, rows, time } from "@/shell/api/schema";
import { pathSegment } from "@/shell/path-segment";
import type { StatusRingCounts } from "@/shell/ui/ring-arcs";
import { withQuery } from "@/shell/url";

const statusSchema = v.pipe(
  v.object({
    id,
    /** What a text status says, or the caption of a photo or a clip. */
    text: maybe(v.string()),
    media: orNull(v.object({ kind: v.picklist(["photo", "video"]), url: id, durationSec: maybe(amount) })),
    createdAt: time,
    viewed: flag,
    /** Told of one's own statuses. */
    viewCount: count,
  }),
  v.check(({ text: words, media }) => Boolean(words || media)),
);

const statusAuthorSchema = v.object({
  user: userRefSchema,
  /** In playing order. */
  statuses: rows(statusSchema),
  unseen: count,
});

/** Whose statuses are all of a kind that came up after this version of the app has nothing to show. */
const shownAuthorSchema = v.pipe(
  statusAuthorSchema,
  v.check(({ statuses }) => statuses.length > 0),
);

const statusFeedSchema = v.object({
  mine: orNull(shownAuthorSchema),
  others: v.fallback(rows(shownAuthorSchema), []),
});

const ringSchema = v.object({ total: count, unseen: count });
const ringsSchema = v.pipe(
  v.record(v.string(), v.unknown()),
  v.transform(
    (rings): StatusRings =>
      new Map(
        Object.entries(rings).flatMap(([userId, value]) => {
          const ring = read(ringSchema, value);
          return ring ? [[userId, ring] as const] : [];
        }),
      ),
  ),
);

export type ChatStatus = v.InferOutput<typeof statusSchema>;
export type StatusMedia = NonNullable<ChatStatus["media"]>;
export type StatusAuthor = v.InferOutput<typeof statusAuthorSchema>;
export type StatusFeed = v.InferOutput<typeof statusFeedSchema>;
/** By member; whoever isn't there has no ring. */
export type StatusRings = ReadonlyMap<string, StatusRingCounts>;

export type StatusApi = {
  feed(): Promise<StatusFeed>;
  rings(userIds: readonly string[]): Promise<StatusRings>;
  /** Null or without statuses: there is nothing to see. */
  ofUser(userId: string): Promise<StatusAuthor | null>;
  /** The parts "text" and "file", one of them at least. */
  create(formData: FormData): Promise<void>;
  view(statusId: string): Promise<void>;
  remove(statusId: string): Promise<void>;
};

export function createStatusApi(api: ApiClient): StatusApi {
  return {
    feed: () => api.request("/chat/statuses", { reply: statusFeedSchema }),
    rings: (userIds) =>
      api.request(withQuery("/chat/statuses/rings", { ids: userIds.join(",") }), { reply: ringsSchema }),
    ofUser: (userId) =>
      api.request(`/chat/statuses/users/${pathSegment(userId)}`, { reply: v.nullable(statusAuthorSchema) }),
    async create(formData) {
      await api.request("/chat/statuses", { method: "POST", body: formData });
    },
    async view(statusId) {
      await api.request(`/chat/statuses/${pathSegment(statusId)}/view`, { method: "POST" });
    },
    async remove(statusId) {
      await api.request(`/chat/statuses/${pathSegment(statusId)}`, { method: "DELETE" });
    },
  };
}
