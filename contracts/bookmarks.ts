/**
 * Holds the limits for bookmarks and the name of their event.
 */
export const BOOKMARKS_LIMIT = 200;
export const BOOKMARK_TITLE_MAX = 120;
export const BOOKMARK_PATH_MAX = 512;
export const PAGE_BOOKMARK_EVENT = "page.bookmark.toggled";
