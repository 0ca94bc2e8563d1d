import type { BlogPost } from "./blog-api";

type Posts = readonly BlogPost[];

/** Behind the leading pinned posts, unless it is pinned itself. A post that is there already moves. */
export function prependBlogPost(posts: Posts, post: BlogPost): BlogPost[] {
  const others = removeBlogPost(posts, post.id);
  const firstLoose = others.findIndex(({ pinned }) => !pinned);
  const place = post.pinned ? 0 : firstLoose === -1 ? others.length : firstLoose;
  return [...others.slice(0, place), post, ...others.slice(place)];
}

export function removeBlogPost(posts: Posts, id: string): BlogPost[] {
  return posts.filter((post) => post.id !== id);
}

export function countRepost(posts: Posts, id: string): BlogPost[] {
  return posts.map((post) => (post.id === id ? { ...post, repostCount: post.repostCount + 1 } : post));
}
