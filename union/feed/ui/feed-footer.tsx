/*
 * Closes the list with an error and a retry, a button for more, or nothing at all.
 */
import { StyleSheet, View } from "react-native";

import { UnionButton } from "../../ui/union-button";

import { InlineError } from "@/shell/ui/inline-error";

type Props = {
  hasMore: boolean;
  loadingMore: boolean;
  moreError: string | null;
  onLoadMore: () => void;
  onRetry: () => void;
};

/** The list asks for more by itself; after a failure only the member does. */
export function FeedFooter({ hasMore, loadingMore, moreError, onLoadMore, onRetry }: Props) {
  // Comes before the check for more, so that a failure stays visible with its retry whatever
  // `hasMore` says.
  if (moreError !== null) {
    return (
      <View style={styles.footer}>
        <InlineError message={moreError} />
        <UnionButton kind="secondary" label="Повторить" onPress={onRetry} />
      </View>
    );
  }
  // While more is loading the button stays and shows itself busy, which keeps the footer's place.
  if (!hasMore) return null;
  return (
    <View style={styles.footer}>
      <UnionButton kind="secondary" label="Показать ещё" busy={loadingMore} onPress={onLoadMore} />
    </View>
  );
}

const styles = StyleSheet.create({ footer: { gap: 12, paddingTop: 8, paddingHorizontal: 16 } });
