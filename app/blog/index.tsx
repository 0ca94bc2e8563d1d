import { Stack } from "expo-router";

import { createBlogApi } from "@/blog/blog-api";
import { useBlogPages } from "@/blog/use-blog-pages";
import { BlogFeedHead } from "@/components/blog/blog-feed-head";
import { BlogList } from "@/components/blog/blog-list";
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
