import type { BlogPhoto } from "./blog-photos";

import {
  BLOG_POST_MAX_IMAGES,
  BLOG_POST_TEXT_MAX_LENGTH,
  BLOG_POST_TITLE_MAX_LENGTH,
} from "@/contracts/blog";
import { plural, withPlural } from "@/shell/text/plural";

/** A post as the member writes it. */
export type BlogDraft = {
  title: string;
  text: string;
  /** In the order in which they were added. */
  photos: readonly BlogPhoto[];
};

export const EMPTY_BLOG_DRAFT: BlogDraft = { title: "", text: "", photos: [] };

/** From so few characters left on, the count warns. */
const BLOG_TEXT_WARN_AT = 1000;

export function normalizeBlogTitle(title: string): string | null {
  return title.trim() || null;
}

/** Without blank lines at its ends, and with one at most between two others. */
export function normalizeBlogText(text: string): string {
  return text
    .replace(/\r\n?/g, "\n")
    .replace(/^[^\S\n]+$/gm, "")
    .replace(/\n{3,}/g, "\n\n")
    .trim();
}

/** What is counted and sent. */
export function blogDraftFields({ title, text }: Pick<BlogDraft, "title" | "text">) {
  return { title: normalizeBlogTitle(title), text: normalizeBlogText(text) };
}

export function isBlogTitleTooLong(title: string): boolean {
  return title.trim().length > BLOG_POST_TITLE_MAX_LENGTH;
}

export type BlogDraftMistake = "post_empty" | "title_too_long" | "text_too_long" | "too_many_images";

/** The first thing that is wrong, as the portal would call it. */
export function validateBlogDraft(draft: BlogDraft): BlogDraftMistake | null {
  const { title, text } = blogDraftFields(draft);
  if (title === null && text === "" && draft.photos.length === 0) return "post_empty";
  if (isBlogTitleTooLong(draft.title)) return "title_too_long";
  if (text.length > BLOG_POST_TEXT_MAX_LENGTH) return "text_too_long";
  return draft.photos.length > BLOG_POST_MAX_IMAGES ? "too_many_images" : null;
}

export function remainingPhotoSlots({ photos }: BlogDraft): number {
  return Math.max(0, BLOG_POST_MAX_IMAGES - photos.length);
}

/** As many of them as fit; `dropped` is how many don't. */
export function addBlogPhotos(
  draft: BlogDraft,
  photos: readonly BlogPhoto[],
): { draft: BlogDraft; dropped: number } {
  const fitting = photos.slice(0, remainingPhotoSlots(draft));
  return {
    draft: { ...draft, photos: [...draft.photos, ...fitting] },
    dropped: photos.length - fitting.length,
  };
}

export function removeBlogPhoto(draft: BlogDraft, key: string): BlogDraft {
  return { ...draft, photos: draft.photos.filter((photo) => photo.key !== key) };
}

export type BlogTextCounter = { label: string; tone: "quiet" | "warn" | "over" };

export function blogTextCounter(text: string, max = BLOG_POST_TEXT_MAX_LENGTH): BlogTextCounter {
  const { length } = normalizeBlogText(text);
  const left = max - length;
  if (left < 0) {
    const surplus = withPlural(-left, "знак", "знака", "знаков");
    return {
      label: `${plural(-left, "Лишний", "Лишних", "Лишних")} ${surplus} — столько нужно убрать.`,
      tone: "over",
    };
  }
  if (left <= BLOG_TEXT_WARN_AT) {
    return { label: `Осталось ${withPlural(left, "знак", "знака", "знаков")}.`, tone: "warn" };
  }
  return { label: `${length} из ${max}`, tone: "quiet" };
}
