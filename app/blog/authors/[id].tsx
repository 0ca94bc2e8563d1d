import { Stack, useLocalSearchParams } from "expo-router";

import { createBlogApi } from "@/blog/blog-api";
import { BlogAuthorHead } from "@/blog/ui/blog-author-head";
import { BlogList } from "@/blog/ui/blog-list";
import { useBlogPages } from "@/blog/use-blog-pages";
import { useSession } from "@/shell/session/session-context";

export default function BlogAuthorScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <AuthorBlog key={id} id={id} />;
}

function AuthorBlog({ id }: { id: string }) {
  const blog = createBlogApi(useSession().api);
  const pages = useBlogPages((cursor) => blog.author(id, cursor), id);
  const { answer } = pages;
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: answer?.author.name ?? "Блог" }} />
      <BlogList
        pages={pages}
        head={answer && <BlogAuthorHead author={answer.author} total={answer.total} />}
        emptyText="У этого участника пока нет постов."
      />
    </>
  );
}
