/*
 * Keeps the blog's posts in memory and serves the home preview, the feed, author pages, and the
 * writing, reposting and deleting of posts. Reads go through a filtered and sorted list, then a
 * page of it, and at last a view made for the one who asks. Writes check the input first and then
 * go through one function that enforces the daily limit and adds the post. The list is replaced on
 * every change, never altered in place, and a new seed starts it over.
 */
import { randomUUID } from "node:crypto";

import type {
  BlogAuthorPage,
  BlogContent,
  BlogCreateResult,
  BlogFeedPage,
  BlogHomeAnswer,
  BlogImage,
  BlogPost,
} from "@/blog/blog-api";
import {
  BLOG_FEED_PAGE_SIZE,
  BLOG_HOME_PREVIEW_SIZE,
  BLOG_IMAGE_MAX_BYTES,
  BLOG_IMAGE_MIME_TYPES,
  BLOG_MAX_POSTS_PER_DAY,
  BLOG_POST_MAX_IMAGES,
  BLOG_POST_TEXT_MAX_LENGTH,
  BLOG_POST_TITLE_MAX_LENGTH,
} from "@/contracts/catalogue";

import { DAY_MS, type StoredMember } from "../members";
import type { Portal } from "../portal";
import type { Exchange } from "../server/exchange";
import type { Files } from "../server/files";
import type { FormPart } from "../server/form";
import { pictureSize } from "../server/picture-size";
import { PortalError } from "../server/portal-error";
import { EMPTY_POST, seedPosts, type StoredPost } from "./blog-seed";

/** A post is fresh for a week. */
const FRESH_MS = 7 * DAY_MS;

/** Refusals carry a code, which the app words. */
export function blogArea(portal: Portal): void {
  const { routes, members, files } = portal;
  let posts: StoredPost[] = [];
  portal.onSeed(({ kind, posts: more }) => {
    posts = kind === "full" ? seedPosts(files, more) : [];
  });

  // An unknown post and one whose author is apart from the viewer give the same 404, so the answer
  // doesn't tell which it was.
  const find = (id: string | null, viewerId: string): StoredPost => {
    const post = posts.find((candidate) => candidate.id === id);
    if (!post || members.areApart(viewerId, post.authorId)) throw new PortalError(404, "post_not_found");
    return post;
  };

  // Takes the two stored ids out of the answer and puts in what depends on the viewer. Reposts are
  // counted over the whole list at each call, so no counter has to be kept in step when posts come
  // and go.
  const content = (stored: StoredPost, viewerId: string): BlogContent => {
    const { authorId, sourceId: _sourceId, ...post } = stored;
    return {
      ...post,
      author: members.ref(authorId),
      canManage: authorId === viewerId,
      repostCount: posts.filter(({ sourceId }) => sourceId === post.id).length,
    };
  };

  // One level is enough, since a repost points at the first post and not at another repost. For an
  // ordinary post the null source id matches nothing, and repostOf stays null.
  const view = (post: StoredPost, viewerId: string): BlogPost => {
    const source = posts.find(({ id }) => id === post.sourceId);
    return { ...content(post, viewerId), repostOf: source ? content(source, viewerId) : null };
  };

  /** Pinned posts first, then the newest. */
  const listFor = (viewerId: string, authorId: string | null): StoredPost[] =>
    posts
      .filter((post) => (authorId === null ? post.inFeed : post.authorId === authorId))
      .filter((post) => !members.areApart(viewerId, post.authorId))
      .sort(
        (one, other) =>
          Number(other.pinned) - Number(one.pinned) || other.createdAt.localeCompare(one.createdAt),
      );

  // The cursor is an index into the list; a missing, negative or unreadable one means the start.
  // With a page size of 10 and 25 posts, the pages would start at 0, 9 and 18, and the last has no
  // next cursor. The size must stay above 1, or the next cursor would equal the current one.
  const pageOf = (list: StoredPost[], { query }: Exchange, viewerId: string): BlogFeedPage => {
    const start = Math.max(0, Number(query.get("cursor") ?? 0) || 0);
    const end = start + BLOG_FEED_PAGE_SIZE;
    return {
      posts: list.slice(start, end).map((post) => view(post, viewerId)),
      // A post written meanwhile moves the others on: each page repeats the last one of the page before.
      nextCursor: end < list.length ? String(end - 1) : null,
    };
  };

  const add = (post: Omit<StoredPost, "id" | "createdAt">): StoredPost => {
    const today = Date.now() - DAY_MS;
    // The limit covers the last 24 hours, not the calendar day. Reposts and seeded posts count as
    // well, and a deleted post no longer does.
    const recent = posts.filter(
      ({ authorId, createdAt }) => authorId === post.authorId && Date.parse(createdAt) > today,
    );
    if (recent.length >= BLOG_MAX_POSTS_PER_DAY) throw new PortalError(400, "daily_limit_reached");
    const added = { ...post, id: randomUUID(), createdAt: new Date().toISOString() };
    // New posts go in front, so two made in the same millisecond still come out newest first:
    // their times compare as equal, and the sort keeps the list's order.
    posts = [added, ...posts];
    return added;
  };

  routes.member("GET /blog/home", (_exchange, { id }): BlogHomeAnswer => {
    // Pinned posts stay on the home page at any age. The total below counts all of these posts,
    // not just the few in the preview.
    const fresh = listFor(id, null).filter(
      ({ createdAt, pinned }) => pinned || Date.parse(createdAt) > Date.now() - FRESH_MS,
    );
    return {
      posts: fresh.slice(0, BLOG_HOME_PREVIEW_SIZE).map((post) => view(post, id)),
      total: fresh.length,
    };
  });

  routes.member("GET /blog/feed", (exchange, { id }) => pageOf(listFor(id, null), exchange, id));

  routes.member("GET /blog/authors/{id}", (exchange, { id }): BlogAuthorPage => {
    const authorId = exchange.param("id");
    if (!members.find(authorId) || members.areApart(id, authorId)) {
      throw new PortalError(404, "author_not_found");
    }
    // With an author given, posts kept out of the feed are listed too, such as the seeded one
    // titled "Для своих".
    const list = listFor(id, authorId);
    return { author: members.ref(authorId), total: list.length, ...pageOf(list, exchange, id) };
  });

  routes.member("GET /blog/posts/{id}", (exchange, { id }) => view(find(exchange.param("id"), id), id));

  routes.member("POST /blog/posts", (exchange, { id }): BlogCreateResult => {
    const { title, text, photos } = readPost(exchange);
    const kept = photos.map((photo) => keepPhoto(photo, files));
    // A kept photo is an object and a refused one is a reason code. If the second of three has an
    // unsupported type, the post gets two images and the answer lists one failure.
    const images = kept.flatMap((image) => (typeof image === "string" ? [] : [image]));
    if (title === null && text === "" && photos.length === 0) throw new PortalError(400, "post_empty");
    const post = add({ ...EMPTY_POST, authorId: id, title, text, images });
    return {
      post: view(post, id),
      failed: kept.flatMap((image) => (typeof image === "string" ? [{ reason: image }] : [])),
    };
  });

  routes.member("POST /blog/posts/{id}/repost", (exchange, { id }) => {
    const post = find(exchange.param("id"), id);
    const { text } = exchange.json();
    // A repost of a repost goes back to the first post: reposting walk-repost stores walk as the
    // source.
    const sourceId = post.sourceId ?? post.id;
    return view(
      add({ ...EMPTY_POST, authorId: id, text: typeof text === "string" ? text : "", sourceId }),
      id,
    );
  });

  routes.member("DELETE /blog/posts/{id}", (exchange, { id }: StoredMember) => {
    const post = find(exchange.param("id"), id);
    if (post.authorId !== id) throw new PortalError(403, "not_your_post");
    // Takes the reposts away with the original, whoever made them. Deleting a repost removes just
    // that one, because no post has a repost as its source.
    posts = posts.filter((candidate) => candidate !== post && candidate.sourceId !== post.id);
  });
}

function readPost(exchange: Exchange): { title: string | null; text: string; photos: FormPart[] } {
  // Only the beginning is compared, because a multipart header goes on with its boundary.
  const isForm = exchange.headers["content-type"]?.startsWith("multipart/") ?? false;
  const parts = isForm ? exchange.form() : [];
  // Bytes of photos aren't decoded as text; they are picked out of the parts below. JSON bodies
  // have no parts and so bring no photos.
  const fields = isForm
    ? Object.fromEntries(
        parts.map(({ name, bytes }) => [name, name === "files" ? "" : bytes.toString("utf8")]),
      )
    : exchange.json();
  const [title, text] = [fields.title, fields.text].map((value) =>
    typeof value === "string" ? value.trim() : "",
  );
  const photos = parts.filter(({ name }) => name === "files");
  // Lengths are measured after trimming, so spaces around a text don't count towards its limit.
  if ((title ?? "").length > BLOG_POST_TITLE_MAX_LENGTH) throw new PortalError(400, "title_too_long");
  if ((text ?? "").length > BLOG_POST_TEXT_MAX_LENGTH) throw new PortalError(400, "text_too_long");
  if (photos.length > BLOG_POST_MAX_IMAGES) throw new PortalError(400, "too_many_images");
  return { title: title || null, text: text ?? "", photos };
}

/** A code for a photo that is left out. */
function keepPhoto({ bytes, mimeType }: FormPart, files: Files): BlogImage | string {
  if (!BLOG_IMAGE_MIME_TYPES.some((type) => type === mimeType)) return "unsupported_type";
  if (bytes.length > BLOG_IMAGE_MAX_BYTES) return "file_too_large";
  // The bytes themselves have to yield a size, whatever type the part declares. Nothing is stored
  // until all three checks have passed.
  const size = pictureSize(bytes);
  if (!size) return "processing_failed";
  const key = files.keep(bytes, mimeType);
  return { id: key, url: files.url(key), ...size };
}
