import type { BlogHomeAnswer } from "./blog-api";
import { applyBlogChange, type BlogChange } from "./blog-changes";

import { BLOG_HOME_PREVIEW_SIZE } from "@/contracts/blog";

/** The fresh posts of the chats tab after what the member has done to one. */
export function blogHomeAfter({ posts, total }: BlogHomeAnswer, change: BlogChange): BlogHomeAnswer {
  return {
    posts: applyBlogChange(posts, change).slice(0, BLOG_HOME_PREVIEW_SIZE),
    total: change.kind === "removed" ? Math.max(0, total - 1) : total + 1,
  };
}

/** For an answer that was on its way during the change: it may or may not know of it. */
export function replayOnBlogHome(answer: BlogHomeAnswer, change: BlogChange): BlogHomeAnswer {
  const isRemoval = change.kind === "removed";
  const id = isRemoval ? change.id : change.post.id;
  return answer.posts.some((post) => post.id === id) === isRemoval ? blogHomeAfter(answer, change) : answer;
}
