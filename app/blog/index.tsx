import { Stack } from "expo-router";

import { createBlogApi } from "@/blog/blog-api";
import { useBlogPages } from "@/blog/use-blog-pages";
import { useHomeSections } from "@/chat/home-sections";
import { BlogFeedHead } from "@/components/blog/blog-feed-head";
import { BlogList } from "@/components/blog/blog-list";
import { useSession } from "@/shell/session/session-context";
import { PressGuard } from "@/shell/ui/press-guard";

export default function BlogFeedScreen() {
  const blog = createBlogApi(useSession().api);
  const { blog: isInChats } = useHomeSections();
  const pages = useBlogPages((cursor) => blog.feed("all", cursor));
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: "Блог-лента" }} />
      <BlogList
        pages={pages}
        head={<BlogFeedHead />}
        emptyText="Здесь пока пусто. Напишите первый пост — его увидят все."
      />
      {/* The posts move up into the place of the offer that was taken. */}
      <PressGuard onTop={isInChats ? "posts" : "offer"} />
    </>
  );
}
