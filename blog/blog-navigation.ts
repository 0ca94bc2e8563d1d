import { router } from "expo-router";

// Not by a push: a double press would open the screen twice.

export function openBlogPost(id: string): void {
  router.navigate({ pathname: "/blog/post/[id]", params: { id } });
}

export function openBlogAuthor(id: string): void {
  router.navigate({ pathname: "/blog/authors/[id]", params: { id } });
}

export function openBlogFeed(): void {
  router.navigate("/blog");
}

export function openBlogComposer(): void {
  router.navigate("/blog/new");
}
