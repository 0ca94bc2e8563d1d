/*
 * Places the archive button and the two browsing arrows over the card. The arrows depend on the
 * deck's view, and one that leads nowhere is left out altogether. The archive button stays in
 * place, but is dimmed and refuses presses while its request runs.
 */
import { StyleSheet, View } from "react-native";

import { ArchiveIcon, ChevronIcon } from "../../ui/icons";
import type { DeckView } from "../deck-state";
import { CardRoundButton } from "./card-round-button";

import { useRoomForCall } from "@/shell/ui/room-for-call";
import { dark, touchStop } from "@/shell/ui/theme";

type Props = {
  view: DeckView;
  archive: { run: () => void; busy: boolean };
  /**
   * Gets -1 for the candidate before and 1 for the one after.
   */
  onBrowse: (delta: -1 | 1) => void;
};

/** Puts the shown candidate away, and turns to those before and after without deciding. */
export function DeckSideButtons({ view: { canBrowseBack, canBrowseForward }, archive, onBrowse }: Props) {
  // Moves the archive button down by the room a call takes: 40 would put it at 76 + 40 = 116. The
  // arrows hang at 42% of the height and do not shift.
  const room = useRoomForCall();
  return (
    <>
      <View style={[styles.archive, { top: ARCHIVE_TOP + room }, archive.busy && styles.busy]}>
        <CardRoundButton
          aria-label="Убрать в архив"
          accessibilityHint="Анкета больше не появится. Вернуть можно в разделе «Скрытые»"
          aria-busy={archive.busy}
          disabled={archive.busy}
          onPress={archive.run}
        >
          <ArchiveIcon color={dark.text0} />
        </CardRoundButton>
      </View>
      {canBrowseBack ? (
        <View style={[styles.turn, styles.back]}>
          <CardRoundButton aria-label="Предыдущая анкета" onPress={() => onBrowse(-1)}>
            <ChevronIcon direction="left" color={dark.text0} />
          </CardRoundButton>
        </View>
      ) : null}
      {canBrowseForward ? (
        <View style={[styles.turn, styles.forward]}>
          <CardRoundButton aria-label="Следующая анкета" onPress={() => onBrowse(1)}>
            <ChevronIcon direction="right" color={dark.text0} />
          </CardRoundButton>
        </View>
      ) : null}
    </>
  );
}

/**
 * Stands below the component that uses it, which works because it is read only on render, after
 * the module has loaded.
 */
const ARCHIVE_TOP = 76;

const styles = StyleSheet.create({
  archive: { position: "absolute", left: 12, backgroundColor: touchStop },
  busy: { opacity: 0.4 },
  turn: { position: "absolute", top: "42%" },
  back: { left: 12 },
  forward: { right: 12 },
});
