/*
 * Gathers the limits, accepted types and categories for blog posts, feeds, albums and authors'
 * files, with the rules that check values against them. Types are derived from the constant lists
 * and tables, so an entry added there widens its type too. A file name goes through the shared
 * extension reader before it is looked up among the formats, and the kind found there is a key
 * into the size limits.
 */
import { fileExtensionOf } from "./file-extension";
import { isOneOf } from "./option-list";
import { GIB, MIB } from "./sizes";

// Posts

export const BLOG_POST_TITLE_MAX_LENGTH = 120;
export const BLOG_POST_TEXT_MAX_LENGTH = 20_000;
/** For the portal's own posts. */
export const BLOG_PORTAL_POST_TEXT_MAX_LENGTH = 200_000;
export const BLOG_MAX_POSTS_PER_DAY = 20;

/**
 * The label table below has to name each of these, or it no longer compiles.
 */
export const BLOG_POST_CATEGORIES = ["erudition", "knowledge", "devotee_life", "other"] as const;
export type BlogPostCategory = (typeof BLOG_POST_CATEGORIES)[number];
export const BLOG_POST_CATEGORY_LABELS = {
  erudition: "Эрудиция",
  knowledge: "Духовные знания",
  devotee_life: "Вайшнавское",
  other: "Другое",
} as const satisfies Record<BlogPostCategory, string>;

// Photos and video of a post

export const BLOG_POST_MAX_IMAGES = 10;
export const BLOG_IMAGE_MAX_BYTES = 10 * MIB;
export const BLOG_IMAGE_MIME_TYPES = ["image/jpeg", "image/png", "image/webp"] as const;
export const BLOG_POST_MAX_VIDEOS = 1;
export const BLOG_VIDEO_MAX_BYTES = 50 * MIB;
export const BLOG_VIDEO_MAX_SECONDS = 300;
export const BLOG_VIDEO_MIME_TYPES = ["video/mp4", "video/webm"] as const;
/**
 * Ten images of the largest size come to 100 MiB, so this total can be exceeded while each file
 * keeps its own limit.
 */
export const BLOG_UPLOAD_MAX_TOTAL_BYTES = 80 * MIB;

// Feed and home

export const BLOG_ABOUT_MAX_LENGTH = 2000;
export const BLOG_HOME_PREVIEW_SIZE = 4;
export const BLOG_HOME_CAROUSEL_SIZE = 10;
export const BLOG_FEED_PAGE_SIZE = 12;
export const BLOG_FEED_REVIEW_NOTE_MAX_LENGTH = 500;
/** Outside the range below, which is that of a chosen lifetime. */
export const BLOG_DEFAULT_FEED_LIFETIME_HOURS = 0;
export const BLOG_MIN_FEED_LIFETIME_HOURS = 1;
export const BLOG_MAX_FEED_LIFETIME_HOURS = 365 * 24;

// Delayed publication

/** 12 hours, 1 day, 5 days. */
export const BLOG_PUBLICATION_DEFAULT_DELAYS_MINUTES = [720, 1440, 7200] as const;
export const BLOG_PUBLICATION_MAX_DELAY_MINUTES = 365 * 24 * 60;

// Albums

export const BLOG_ALBUM_MAX_PHOTOS = 300;
export const BLOG_ALBUM_CAPTION_MAX_LENGTH = 300;

// An author's files

export const BLOG_AUTHOR_FILES_MAX = 50;
export const BLOG_AUTHOR_FILE_MAX_BYTES = {
  audio: 200 * MIB,
  video: 1 * GIB,
  document: 100 * MIB,
} as const;
export type BlogAuthorFileKind = keyof typeof BLOG_AUTHOR_FILE_MAX_BYTES;

/**
 * Keys are in small letters, as the extension reader returns them; "djv" needs no key since it
 * arrives as "djvu".
 */
export const BLOG_AUTHOR_FILE_FORMATS = {
  mp3: "audio",
  m4a: "audio",
  aac: "audio",
  ogg: "audio",
  oga: "audio",
  opus: "audio",
  wav: "audio",
  flac: "audio",
  mp4: "video",
  m4v: "video",
  webm: "video",
  mov: "video",
  pdf: "document",
  epub: "document",
  fb2: "document",
  djvu: "document",
  mobi: "document",
  doc: "document",
  docx: "document",
  odt: "document",
  rtf: "document",
  txt: "document",
  ppt: "document",
  pptx: "document",
  xls: "document",
  xlsx: "document",
} as const satisfies Record<string, BlogAuthorFileKind>;
export type BlogAuthorFileFormat = keyof typeof BLOG_AUTHOR_FILE_FORMATS;

// Rules

export function isBlogPostCategory(value: unknown): value is BlogPostCategory {
  return isOneOf(BLOG_POST_CATEGORIES, value);
}

/** Reads the former categories "news" and "calendar" as "other". */
export function normalizeBlogPostCategory(value: unknown): BlogPostCategory | null {
  // Tested first, since the current list holds neither name and the next line would give null for
  // them.
  if (value === "news" || value === "calendar") return "other";
  return isBlogPostCategory(value) ? value : null;
}

export function blogAuthorFileFormatOf(fileName: string): BlogAuthorFileFormat | null {
  const extension = fileExtensionOf(fileName);
  return isAuthorFileFormat(extension) ? extension : null;
}

function isAuthorFileFormat(extension: string | null): extension is BlogAuthorFileFormat {
  // Looks at own keys only, so that a name inherited from the object prototype can't pass as a
  // format.
  return extension !== null && Object.hasOwn(BLOG_AUTHOR_FILE_FORMATS, extension);
}
