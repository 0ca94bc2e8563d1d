/*
 * Builds a complete post without text or pictures; `fields` is spread last, so a test names just
 * what matters to it.
 */
import type { BlogPost } from "./blog-api";

/** For tests. */
export function fakePost(fields: Partial<BlogPost> = {}): BlogPost {
  return {
    id: "post",
    author: { id: "maria", name: "Мария", avatarUrl: null },
    title: null,
    text: "",
    createdAt: "2026-03-05T09:07:00",
    editedAt: null,
    pinned: false,
    inFeed: true,
    canManage: false,
    repostCount: 0,
    images: [],
    media: null,
    link: null,
    repostOf: null,
    ...fields,
  };
}
