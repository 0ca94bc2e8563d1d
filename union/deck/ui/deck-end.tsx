/*
 * Fills the deck when there is no card to show, with one of three views: a failed load, a load
 * under way, or the end of the round with its ways on. It decides from its props alone and leaves
 * each action to a callback.
 */
import { ScrollView, StyleSheet, Text } from "react-native";

import { UnionButton } from "../../ui/union-button";
import { UnionLoading } from "../../ui/union-states";

import { CentredText } from "@/shell/ui/centred-text";
import { LoadFailure } from "@/shell/ui/load-failure";
import { dark, fonts } from "@/shell/ui/theme";

type Props = {
  /** More cards are on their way, or to be asked for. */
  awaitsMore: boolean;
  /**
   * Null when the last load did not fail. An empty string would still count as a failure.
   */
  moreError: string | null;
  onRetryMore: () => void;
  newCycle: { run: () => void; busy: boolean };
  onShowEveryone: () => void;
  onExit: () => void;
};

/** Stands where the cards were. */
export function DeckEnd({ awaitsMore, moreError, onRetryMore, newCycle, onShowEveryone, onExit }: Props) {
  // The error has to be tested first. More cards may still be awaited after a failed load, and the
  // other order would then show the loading label with no way to retry.
  if (moreError !== null) return <LoadFailure message={moreError} retrying={false} onRetry={onRetryMore} />;
  // Keeps the text about a finished round from showing while there may be candidates left.
  if (awaitsMore) return <UnionLoading label="Загружаем ещё анкеты" />;
  return (
    <ScrollView contentContainerStyle={styles.panel}>
      <Text role="heading" style={styles.title}>
        Круг пройден
      </Text>
      <CentredText style={styles.text}>
        Вы посмотрели всех, кто подходит по текущим фильтрам. Можно начать круг заново — пропущенные вернутся,
        лайки и архив останутся как есть.
      </CentredText>
      <UnionButton label="Показать заново" busy={newCycle.busy} onPress={newCycle.run} />
      <UnionButton kind="secondary" label="Показать вообще всех" onPress={onShowEveryone} />
      <UnionButton kind="secondary" label="К списку" onPress={onExit} />
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  // Clear of the bar above and the error line below, also when large letters make it scroll.
  panel: { flexGrow: 1, justifyContent: "center", gap: 12, paddingHorizontal: 28, paddingVertical: 96 },
  title: {
    color: dark.text0,
    fontFamily: fonts.displayBold,
    fontSize: 22,
    lineHeight: 30,
    textAlign: "center",
  },
  text: { marginBottom: 12, color: dark.text1, fontFamily: fonts.body, fontSize: 15, lineHeight: 22 },
});
