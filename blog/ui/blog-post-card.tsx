/*
 * Draws one post, either as a card in a list or in full on a screen. The content comes from
 * `shownContent`, while the actions and the card's state go by the post's own id. That state lives
 * in a store from `cards`, not in the component: `PostActionRow` writes to the same store, and the
 * card redraws with the unfolded text or the error. This lets a recycled list row take another
 * post without carrying over what the last one had open.
 */
import { StyleSheet, Text } from "react-native";

import type { BlogPost } from "../blog-api";
import { blogMetaLine, blogRepostLabel, blogSourceMetaLine, shownContent } from "../blog-lines";
import { buildBlogTextPreview } from "../blog-preview";
import type { PostCardStates } from "../post-card-states";
import { BlogImages } from "./blog-images";
import { PostActionRow } from "./post-action-row";
import { PostAuthorRow } from "./post-author-row";

import { useStore } from "@/shell/store";
import { Card } from "@/shell/ui/card";
import { InlineError } from "@/shell/ui/inline-error";
import { fonts, hitTarget } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

/** In a list, or alone on a screen. */
export type BlogPostCardVariant = "feed" | "full";

type Props = {
  post: BlogPost;
  /** The moment that its dates are told from. */
  now: Date;
  variant: BlogPostCardVariant;
  /** Those of the screen's `useBlogPostActions`. */
  cards: PostCardStates;
  onOpenPost?: (postId: string) => void;
  /**
   * Reaches the author row alone, so it has no effect in the "feed" variant.
   */
  onOpenAuthor?: (authorId: string) => void;
  onRepost: (post: BlogPost) => Promise<void>;
  onCopy: (post: BlogPost) => Promise<void>;
  onDelete: (post: BlogPost) => void;
};

/** A repost shows what its source says; who reposted it, its count and the right to delete it are its own. */
export function BlogPostCard({
  post,
  now,
  variant,
  cards,
  onOpenPost,
  onOpenAuthor,
  onRepost,
  onCopy,
  onDelete,
}: Props) {
  const { colors } = useTheme();
  // Keyed by the post itself and not by its source: a repost and the post it repeats can be
  // unfolded or show an error independently.
  const card = cards.of(post.id);
  const { expanded, error } = useStore(card);
  const { title, text, images } = shownContent(post);
  // The full card adds the author row, makes the text selectable and drops the links and the meta
  // line, whose place the author row takes with its date.
  const isFull = variant === "full";
  const isRepost = post.repostOf !== null;
  const preview = buildBlogTextPreview(text);
  // In a list the text starts as the preview and becomes whole once the toggle in `PostActionRow`
  // sets `expanded`. On its own screen it is whole from the start, whatever the store says.
  const shownText = isFull || expanded ? text : preview.text;
  // What the reposter added, shown below the source's text. Trimmed, so that mere spaces don't
  // draw an empty block with a line above it.
  const ownWords = isRepost ? post.text.trim() : "";
  // Undefined means that nothing on the card is a link. A repost opens under its own id, not that
  // of its source.
  const open = isFull || !onOpenPost ? undefined : () => onOpenPost(post.id);
  // The key makes a recycled row start its photos afresh. Without it the next post would inherit
  // the page number and the count of loaded photos from the last one.
  const photos = <BlogImages key={post.id} images={images} label={title ?? "Пост"} />;
  const openLabel = `Открыть пост: ${title ?? "Пост"}`;
  const words = (
    <Text selectable={isFull} style={[styles.text, { color: colors.text0 }]}>
      {shownText}
    </Text>
  );

  return (
    <Card style={styles.card}>
      {isFull && <PostAuthorRow post={post} now={now} onOpenAuthor={onOpenAuthor} />}
      {isRepost && (
        <Text numberOfLines={1} style={[styles.small, { color: colors.text1 }]}>
          {isFull ? "Репост" : blogRepostLabel(post)}
        </Text>
      )}
      {images.length > 0 &&
        (open ? (
          <Touchable role="link" aria-label={openLabel} onPress={open}>
            {photos}
          </Touchable>
        ) : (
          photos
        ))}
      {title &&
        (open ? (
          <Touchable role="link" aria-label={openLabel} onPress={open} style={styles.link}>
            <Text numberOfLines={2} style={[styles.title, { color: colors.text0 }]}>
              {title}
            </Text>
          </Touchable>
        ) : (
          <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
            {title}
          </Text>
        ))}
      {!isFull && (
        <Text numberOfLines={1} style={[styles.small, { color: colors.text1 }]}>
          {isRepost ? blogSourceMetaLine(post, now) : blogMetaLine(post, now)}
        </Text>
      )}
      {text.trim() !== "" &&
        // A post of nothing but words has no other way in.
        (open && !title && images.length === 0 ? (
          <Touchable role="link" aria-label={`Открыть пост: ${shownText}`} onPress={open} style={styles.link}>
            {words}
          </Touchable>
        ) : (
          words
        ))}
      {ownWords !== "" && (
        <Text
          selectable={isFull}
          style={[styles.text, styles.ownWords, { color: colors.text0, borderColor: colors.glassBorder }]}
        >
          {ownWords}
        </Text>
      )}
      <PostActionRow
        post={post}
        card={card}
        canExpand={!isFull && preview.truncated}
        onRepost={onRepost}
        onCopy={onCopy}
        onDelete={onDelete}
      />
      {error !== null && <InlineError message={error} />}
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: 12 },
  small: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
  // Easy to hit without pushing its neighbours away.
  link: { minHeight: hitTarget, paddingVertical: 10, marginVertical: -10 },
  title: { fontFamily: fonts.bodyBold, fontSize: 17, lineHeight: 24 },
  text: { fontFamily: fonts.body, fontSize: 15, lineHeight: 22 },
  ownWords: { paddingTop: 12, borderTopWidth: 1 },
});
