import type { BlogContent, BlogImage, BlogMediaItem, BlogPost } from "./blog-api";
import { shownContent } from "./blog-lines";
import { shortenedLine } from "./blog-preview";

/** What a tile of the chats tab shows of a post. */
export type BlogHomeTile = {
  /** The post's own one, for a repost too. */
  id: string;
  title: string | null;
  coverUrl: string | null;
  /** Stands where the cover would. */
  frameText: string;
  isVideo: boolean;
};

const TITLE_MAX = 80;
const FRAME_TEXT_MAX = 140;

export function blogPostMedia({ media, images }: BlogContent): BlogMediaItem[] {
  return (
    media ?? images.map((image) => ({ ...image, kind: "photo" as const, posterUrl: null, durationSec: null }))
  );
}

export function blogMediaPreviewUrl({ kind, url, posterUrl }: BlogMediaItem): string | null {
  return kind === "video" ? (posterUrl ?? null) : url;
}

export function blogHomeTile(post: BlogPost): BlogHomeTile {
  const content = shownContent(post);
  const { title, text, link } = content;
  const [first] = blogPostMedia(content);
  const coverUrl = first ? blogMediaPreviewUrl(first) : (link?.imageUrl ?? null);
  const tile = { id: post.id, coverUrl, isVideo: first?.kind === "video" };
  if (coverUrl) return { ...tile, title: title ?? (shortenedLine(text, TITLE_MAX) || null), frameText: "" };
  const frameText = shortenedLine(text, FRAME_TEXT_MAX);
  return frameText
    ? { ...tile, title: title || null, frameText }
    : { ...tile, title: null, frameText: title ?? "" };
}

export function blogHomeTileLabel(tile: BlogHomeTile, authorName: string): string {
  return `${spokenTile(tile)}. ${authorName}. Открыть пост`;
}

function spokenTile({ title, coverUrl, frameText, isVideo }: BlogHomeTile): string {
  if (title) return isVideo ? `${title}, ролик` : title;
  if (coverUrl) return isVideo ? "Пост с роликом" : "Пост с фотографией";
  return frameText || "Пост";
}

// The pager of a post's photos

export const BLOG_IMAGE_MIN_ASPECT = 0.8;
export const BLOG_IMAGE_MAX_ASPECT = 2;

/** Width over height of the frame in which all photos of a post stand. */
export function blogImageAspect(images: readonly Pick<BlogImage, "width" | "height">[]): number {
  const first = images[0];
  if (!first || !(first.width > 0) || !(first.height > 0)) return 1;
  return clamped(first.width / first.height, BLOG_IMAGE_MIN_ASPECT, BLOG_IMAGE_MAX_ASPECT);
}

export function blogImageCounter(index: number, count: number): string | null {
  return count > 1 ? `${clamped(index + 1, 1, count)} из ${count}` : null;
}

/** Which photo a scroll has come to rest at. */
export function blogImageIndex(offset: number, width: number, count: number): number {
  return width > 0 && count > 0 ? clamped(Math.round(offset / width), 0, count - 1) : 0;
}

function clamped(value: number, min: number, max: number): number {
  return Math.min(Math.max(value, min), max);
}
