import type { BlogApi, BlogPost } from "./blog-api";
import { announceBlogChange, type BlogChange } from "./blog-changes";
import { describeBlogError, isBlogPostGone } from "./blog-errors";

import { createLoadedRecord, type LoadedRecord } from "@/shell/loaded-record";

export type BlogPostRecord = LoadedRecord<BlogPost | "gone"> & {
  /** Keeps it in step with what the member does on any screen. */
  follow: (change: BlogChange) => void;
};

/** One post on a screen of its own. */
export function createBlogPostRecord(blog: Pick<BlogApi, "post">, postId: string): BlogPostRecord {
  const record = createLoadedRecord<BlogPost | "gone">(
    () =>
      blog.post(postId).catch((error: unknown) => {
        if (!isBlogPostGone(error)) throw error;
        announceBlogChange({ kind: "removed", id: postId });
        return "gone";
      }),
    (error) => describeBlogError(error, "Не удалось загрузить пост."),
  );
  return {
    ...record,
    follow(change) {
      if (change.kind === "removed" && change.id === postId) record.take("gone");
      if (change.kind !== "reposted" || change.sourceId !== postId) return;
      const { data, loading } = record.get();
      if (data !== null && data !== "gone") record.take({ ...data, repostCount: data.repostCount + 1 });
      // What is on its way may not count this repost.
      if (loading) void record.load();
    },
  };
}
