/*
 * Closes a paged list with one of four outcomes: an error with a retry, a spinner while there is
 * more, nothing, or a note that the list is complete.
 */
import { ActivityIndicator, StyleSheet, View } from "react-native";

import { CentredText } from "@/shell/ui/centred-text";
import { LoadError } from "@/shell/ui/load-error";
import { fonts, hitTarget } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  hasMore: boolean;
  moreError: string | null;
  onRetry: () => void;
  /** So many are shown. */
  count: number;
};

export function MediaListFooter({ hasMore, moreError, onRetry, count }: Props) {
  const { colors } = useTheme();
  // Tested before hasMore, since a failed page can leave more to fetch, and the spinner would then
  // hide the retry.
  if (moreError !== null) {
    return (
      <View style={styles.error}>
        <LoadError message={moreError} retrying={false} onRetry={onRetry} />
      </View>
    );
  }
  if (hasMore) {
    return (
      <ActivityIndicator
        // The phone's own view knows the label by this name only.
        accessibilityLabel="Загружаем ещё записи"
        color={colors.magenta}
        style={styles.spinner}
      />
    );
  }
  // With no rows at all, saying that these are all of them would make no sense.
  if (count === 0) return null;
  return <CentredText style={[styles.end, { color: colors.text1 }]}>Это все записи.</CentredText>;
}

const styles = StyleSheet.create({
  error: { padding: 16 },
  spinner: { height: hitTarget, marginVertical: 8 },
  end: { paddingVertical: 20, fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
});
