import type { BlogApi, BlogCreateResult, BlogPost } from "../blog-api";
import { blogPostMedia } from "../blog-media";
import { blogDraftFields, normalizeBlogText, type BlogDraft } from "./blog-draft";
import { blogPostBody } from "./blog-form";

import { FormerMemberError } from "@/shell/api/api-client";
import { isRefusal } from "@/shell/api/refusal";
import { createOnceSender, idsBefore } from "@/shell/api/send-once";
import { singleFlight } from "@/shell/single-flight";

export type BlogSender = {
  /** Learns what the member has written already: nothing that was sent can be told from that otherwise. */
  start: (authorId: string) => void;
  send: (draft: BlogDraft) => Promise<BlogCreateResult>;
};

/** Publishes posts, none of them twice. */
export function createBlogSender(
  blog: Pick<BlogApi, "create" | "author">,
  signInMark: () => unknown,
): BlogSender {
  const signIn = signInMark();
  let author: string | null = null;
  let former: ReadonlySet<string> | null = null;

  const learn = singleFlight(async () => {
    const authorId = author;
    if (authorId !== null) former ??= await idsBefore(() => newestPostsOf(blog, authorId));
  });

  async function findArrived(draft: BlogDraft): Promise<BlogCreateResult | null> {
    const known = former;
    if (author === null || known === null) return null;
    const post = (await newestPostsOf(blog, author)).find(
      (own) => !known.has(own.id) && isMadeOf(own, draft),
    );
    if (!post) return null;
    const missing = draft.photos.length - blogPostMedia(post).length;
    // The reasons were lost with the answer.
    return { post, failed: Array.from({ length: missing }, () => ({ reason: "" })) };
  }

  return {
    start(authorId) {
      author = authorId;
      learn().catch(() => undefined);
    },
    send: createOnceSender({
      async send(draft) {
        const body = await blogPostBody(draft);
        await learn();
        if (signInMark() !== signIn) throw new FormerMemberError();
        return blog.create(body);
      },
      look: findArrived,
      isSame: isWithin,
    }),
  };
}

export async function newestPostsOf(blog: Pick<BlogApi, "author">, authorId: string): Promise<BlogPost[]> {
  try {
    return (await blog.author(authorId, null)).posts;
  } catch (error) {
    // Who has written nothing yet may have no page.
    if (isRefusal(error)) return [];
    throw error;
  }
}

/** Whether it says the same with the same photos, or with fewer: some take photos away to get a post through. */
function isWithin(draft: BlogDraft, sent: BlogDraft): boolean {
  const now = blogDraftFields(draft);
  const then = blogDraftFields(sent);
  const sentPhotos = new Set(sent.photos.map(({ key }) => key));
  return (
    now.title === then.title && now.text === then.text && draft.photos.every(({ key }) => sentPhotos.has(key))
  );
}

function isMadeOf(post: BlogPost, draft: BlogDraft): boolean {
  const { title, text } = blogDraftFields(draft);
  return (
    post.repostOf === null &&
    post.title === title &&
    normalizeBlogText(post.text) === text &&
    blogPostMedia(post).length <= draft.photos.length
  );
}
