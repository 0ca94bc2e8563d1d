/*
 * Builds the short lines that stand around a post from its parts, separated by dots. Lines about
 * the post itself use its own author and dates, while the line about a source goes through the
 * content that a repost carries.
 */
import type { BlogContent, BlogPost } from "./blog-api";
import { blogEditedLabel, blogPostDate } from "./blog-dates";

import { withPlural } from "@/shell/text/plural";

/**
 * Drops null, false and empty strings, so a caller can pass a condition as a part and no separator
 * is left dangling.
 */
const joined = (parts: (string | null | false)[]) => parts.filter(Boolean).join(" · ");

/** A repost shows what its source says. */
export function shownContent(post: BlogPost): BlogContent {
  return post.repostOf ?? post;
}

export function blogDateLine(post: BlogPost, now = new Date()): string {
  return joined([
    blogPostDate(post.createdAt, now),
    blogEditedLabel(post.editedAt, post.createdAt),
    post.pinned && "закреплено",
    !post.inFeed && "вне ленты",
  ]);
}

/**
 * With no date and no marks the date line is empty and drops out, which leaves the name alone.
 */
export function blogMetaLine(post: BlogPost, now = new Date()): string {
  return joined([post.author.name, blogDateLine(post, now)]);
}

/** Whose post was reposted, and when it was written. */
export function blogSourceMetaLine(post: BlogPost, now = new Date()): string {
  const { author, createdAt } = shownContent(post);
  return joined([author.name, blogPostDate(createdAt, now)]);
}

export function blogRepostLabel(post: BlogPost): string | null {
  return post.repostOf ? `Репост · ${post.author.name}` : null;
}

/** Leads from the few posts shown to all of them. */
export function blogRestLabel(total: number, shown: number): string {
  // Can be zero or below when the total is behind what is shown; both give the label without a
  // number.
  const rest = total - shown;
  return rest > 0
    ? `Вся лента · ещё ${withPlural(rest, "пост", "поста", "постов")}`
    : "Вся лента и прошлые посты";
}

export function blogAuthorCount(total: number): string {
  return total > 0 ? withPlural(total, "пост", "поста", "постов") : "Постов пока нет";
}
