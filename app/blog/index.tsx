import { Stack } from "expo-router";

import { createBlogApi } from "@/blog/blog-api";
import { BlogFeedHead } from "@/blog/ui/blog-feed-head";
import { BlogList } from "@/blog/ui/blog-list";
import { useBlogPages } from "@/blog/use-blog-pages";
import { useSession } from "@/shell/session/session-context";

export default function BlogFeedScreen() {
  const blog = createBlogApi(useSession().api);
  const pages = useBlogPages((cursor) => blog.feed("all", cursor));
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: "Блог-лента" }} />
      <BlogList
        pages={pages}
        head={<BlogFeedHead />}
        emptyText="Здесь пока пусто. Напишите первый пост — его увидят все."
      />
    </>
  );
}
