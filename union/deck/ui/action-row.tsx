/*
 * Lays the deck's controls in a row over its lower edge, with the compatibility ring between the
 * buttons. It keeps no state: decisions leave as the same directions a swipe yields, and undo and
 * the breakdown are driven through props.
 */
import { StyleSheet, View } from "react-native";

import { CloseIcon, FlameIcon, HeartIcon, UndoIcon } from "../../ui/icons";
import type { SwipeDirection } from "../deck-state";
import { CompatibilityRing } from "./compatibility-ring";
import { DeckButton } from "./deck-button";

import { dark } from "@/shell/ui/theme";

type Props = {
  /**
   * `DECISIONS` in the deck state maps the directions: "left" is a pass, "up" a superlike and
   * "right" a like.
   */
  onDecide: (direction: SwipeDirection) => void;
  /**
   * While `busy` is true the button is not marked disabled, even if `allowed` has turned false by
   * then; it is disabled only when both are false.
   */
  undo: { run: () => void; busy: boolean; allowed: boolean };
  /** How well the shown candidate suits the member, in per cent. */
  compatibility: number;
  /**
   * The parent holds this; the ring receives it as `expanded` and answers a press with
   * `onToggleBreakdown`.
   */
  breakdownOpen: boolean;
  onToggleBreakdown: () => void;
};

/** What can be done with the shown card, over its lower edge. */
export function ActionRow({ onDecide, undo, compatibility, breakdownOpen, onToggleBreakdown }: Props) {
  return (
    <View style={styles.row}>
      <DeckButton label="Пропустить" onPress={() => onDecide("left")}>
        <CloseIcon size={26} color={dark.text0} />
      </DeckButton>
      <DeckButton
        small
        label="Вернуть предыдущую анкету"
        disabled={!undo.allowed && !undo.busy}
        busy={undo.busy}
        onPress={undo.run}
      >
        <UndoIcon color={dark.text0} />
      </DeckButton>
      <CompatibilityRing total={compatibility} expanded={breakdownOpen} onPress={onToggleBreakdown} />
      <DeckButton label="Суперлайк" onPress={() => onDecide("up")}>
        <FlameIcon color={dark.gold} />
      </DeckButton>
      <DeckButton label="Познакомиться" onPress={() => onDecide("right")}>
        <HeartIcon color={dark.success} />
      </DeckButton>
    </View>
  );
}

/**
 * `box-none` lets touches between the buttons through to what lies beneath. The card's info block
 * and sheet keep their own space free for this row, so a taller row needs changes there too.
 */
const styles = StyleSheet.create({
  row: {
    position: "absolute",
    left: 0,
    right: 0,
    bottom: 20,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-evenly",
    pointerEvents: "box-none",
  },
});
