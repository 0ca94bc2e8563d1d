import * as v from "valibot";

import { userRefSchema } from "@/chat/records";
import type { ApiClient } from "@/shell/api/api-client";
import { amount, count, flag, id, maybe, rows, shownRows, text } from "@/shell/api/schema";
import { pathSegment } from "@/shell/path-segment";
import { withQuery } from "@/shell/url";

/** In pixels; 0 when it isn't told. */
const side = count;

const mediaSchema = v.object({
  kind: v.picklist(["photo", "video"]),
  url: id,
  /** The still picture of a video. */
  posterUrl: maybe(id),
  durationSec: maybe(amount),
  width: side,
  height: side,
});

const contentSchema = v.object({
  id,
  /** Of a repost: who reposted. */
  author: userRefSchema,
  title: maybe(id),
  text,
  createdAt: text,
  editedAt: maybe(id),
  pinned: flag,
  /** False for a post that stands on its author's page only. */
  inFeed: v.fallback(v.boolean(), true),
  /** The member may delete it. */
  canManage: flag,
  repostCount: count,
  images: v.fallback(rows(v.object({ id, url: id, width: side, height: side })), []),
  /** Photos and a video. Without this list the images say what there is. */
  media: maybe(rows(mediaSchema)),
  link: maybe(v.object({ imageUrl: maybe(id) })),
});

const postSchema = v.object({
  ...contentSchema.entries,
  /** The first post, whatever was reposted. */
  repostOf: v.nullish(contentSchema, null),
});

const nextCursor = maybe(id);

const homeSchema = v.object({ posts: shownRows(postSchema), total: count });
const feedPageSchema = v.object({ posts: shownRows(postSchema), nextCursor });
const authorPageSchema = v.object({
  author: userRefSchema,
  total: count,
  posts: shownRows(postSchema),
  nextCursor,
});
const createdSchema = v.object({
  post: postSchema,
  /** The photos that were left out, each with its reason as a code. */
  failed: v.fallback(rows(v.object({ reason: text })), []),
});

export type BlogPost = v.InferOutput<typeof postSchema>;
/** A post, or what a repost shows. */
export type BlogContent = v.InferOutput<typeof contentSchema>;
export type BlogAuthor = BlogPost["author"];
export type BlogImage = BlogPost["images"][number];
export type BlogMediaItem = v.InferOutput<typeof mediaSchema>;
export type BlogHomeAnswer = v.InferOutput<typeof homeSchema>;
export type BlogFeedPage = v.InferOutput<typeof feedPageSchema>;
export type BlogAuthorPage = v.InferOutput<typeof authorPageSchema>;
export type BlogCreateResult = v.InferOutput<typeof createdSchema>;
export type BlogPhotoFailure = BlogCreateResult["failed"][number];

export type BlogApi = {
  /** The latest posts, and how many fresh ones there are. */
  home(): Promise<BlogHomeAnswer>;
  feed(scope: "all", cursor: string | null): Promise<BlogFeedPage>;
  author(authorId: string, cursor: string | null): Promise<BlogAuthorPage>;
  post(postId: string): Promise<BlogPost>;
  /** With photos a form: "title" if there is one, "text", and each photo as "files". */
  create(body: FormData | { title: string | null; text: string }): Promise<BlogCreateResult>;
  /** The new repost. */
  repost(postId: string): Promise<BlogPost>;
  remove(postId: string): Promise<void>;
};

export function createBlogApi(api: ApiClient): BlogApi {
  const post = (postId: string) => `/blog/posts/${pathSegment(postId)}`;
  return {
    home: () => api.request("/blog/home", { reply: homeSchema }),
    feed: (scope, cursor) =>
      api.request(withQuery("/blog/feed", { scope, cursor }), { reply: feedPageSchema }),
    author: (authorId, cursor) =>
      api.request(withQuery(`/blog/authors/${pathSegment(authorId)}`, { cursor }), {
        reply: authorPageSchema,
      }),
    post: (postId) => api.request(post(postId), { reply: postSchema }),
    create: (body) => api.request("/blog/posts", { method: "POST", body, reply: createdSchema }),
    repost: (postId) =>
      api.request(`${post(postId)}/repost`, { method: "POST", body: { text: "" }, reply: postSchema }),
    async remove(postId) {
      await api.request(post(postId), { method: "DELETE" });
    },
  };
}
