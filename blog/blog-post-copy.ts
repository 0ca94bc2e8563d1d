import type { BlogContent, BlogPost } from "./blog-api";

/** A post as text with its link, to be pasted elsewhere. */
export function buildBlogPostCopy(post: BlogPost, webOrigin: string): string {
  const { repostOf: source, author } = post;
  const blocks = source
    ? [block(source.author.name, source), block(`репост: ${author.name}`, post)]
    : [block(author.name, post)];
  return [...blocks, link(post.id, webOrigin.trim())].filter(Boolean).join("\n\n");
}

/** Empty when there are no words under the first line. */
function block(firstLine: string, { title, text }: BlogContent): string {
  const words = [title, text.trim()].filter(Boolean);
  return words.length > 0 ? [firstLine, ...words].join("\n") : "";
}

function link(postId: string, webOrigin: string): string {
  return webOrigin && `${webOrigin.replace(/\/$/, "")}/blog?post=${encodeURIComponent(postId)}`;
}
