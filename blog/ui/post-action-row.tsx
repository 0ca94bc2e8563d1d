/*
 * Draws the buttons under a post: unfold, copy, repost and, for those who may manage it, delete.
 * Copy and repost go through `runCardAction`, with the card's store and a way to turn an error
 * into text. The row reads `running` and `finished` back from that store to choose labels and
 * spinners, while the card around it shows the error. Deleting bypasses the store and just calls
 * `onDelete`.
 */
import { StyleSheet, Text, View } from "react-native";

import type { BlogPost } from "../blog-api";
import { runCardAction, type PostCardAction, type PostCardState } from "../post-card-states";

import { screenErrorText } from "@/shell/api/error-text";
import { useStore, type Store } from "@/shell/store";
import { Button, type ButtonProps } from "@/shell/ui/button";
import { fonts, hitTarget } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  post: BlogPost;
  /**
   * The same store that `BlogPostCard` reads, which is how the toggle here unfolds the text there.
   */
  card: Store<PostCardState>;
  /** The list shows the beginning of its text only. */
  canExpand: boolean;
  onRepost: (post: BlogPost) => Promise<void>;
  onCopy: (post: BlogPost) => Promise<void>;
  onDelete: (post: BlogPost) => void;
};

export function PostActionRow({ post, card, canExpand, onRepost, onCopy, onDelete }: Props) {
  const { colors } = useTheme();
  // The toggle spreads `card.get()` and not these values, so that an action which has moved on
  // since this render isn't set back.
  const { expanded, running, finished } = useStore(card);
  // Ties an action's name to its work, since the buttons compare that name with `running` and
  // `finished`. The promise is dropped on purpose: the outcome is read from the store.
  const run = (action: PostCardAction, act: (post: BlogPost) => Promise<void>) =>
    void runCardAction(
      card,
      action,
      () => act(post),
      (error) =>
        screenErrorText("components/blog/blog-post-card", error, "Не получилось. Попробуйте ещё раз."),
    );
  // One running action makes all the buttons busy, though the spinner shows just on the one
  // pressed.
  const busy = running !== null;
  return (
    <View style={styles.row}>
      {canExpand && (
        <Touchable
          aria-label={expanded ? "Свернуть текст" : "Далее — показать текст целиком"}
          aria-expanded={expanded}
          onPress={() => card.set({ ...card.get(), expanded: !expanded })}
          style={styles.toggle}
        >
          <Text style={[styles.toggleText, { color: colors.magenta }]}>
            {expanded ? "Свернуть" : "Далее"}
          </Text>
        </Touchable>
      )}
      <ActionButton
        label={finished === "copy" ? "Скопировано" : "Копировать"}
        busy={busy}
        spins={running === "copy"}
        onPress={() => run("copy", onCopy)}
      />
      <ActionButton
        label={finished === "repost" ? "Репост готов" : repostLabel(post)}
        busy={busy}
        spins={running === "repost"}
        disabled={finished === "repost"}
        onPress={() => run("repost", onRepost)}
      />
      {post.canManage && (
        <ActionButton label="Удалить" busy={busy} spins={false} onPress={() => onDelete(post)} />
      )}
    </View>
  );
}

/** A repost's count is that of its source, and would look like its own. */
function repostLabel({ repostOf, repostCount }: BlogPost): string {
  // A post reposted 3 times reads "Репост · 3". With a count of 0, or on a repost, the word stands
  // alone.
  return repostOf === null && repostCount > 0 ? `Репост · ${repostCount}` : "Репост";
}

function ActionButton(props: ButtonProps) {
  // `fontSize` and `style` come after the spread, so values passed in for them would be
  // overridden.
  return <Button {...props} fontSize={13} style={styles.button} />;
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
  /** On a line of its own, right under the text that it unfolds. */
  toggle: { width: "100%", minHeight: hitTarget, marginVertical: -12, justifyContent: "center" },
  toggleText: { fontFamily: fonts.bodySemiBold, fontSize: 14, lineHeight: 20 },
  button: { minWidth: hitTarget, paddingHorizontal: 10 },
});
