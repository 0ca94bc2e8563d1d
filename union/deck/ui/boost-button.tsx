/*
 * Shows a bolt button that turns gold and carries the time left while a boost runs, and renders
 * the boost sheet next to it. One `useBoost` call feeds both, so button and sheet work from the
 * same status.
 */
import { StyleSheet, Text } from "react-native";

import { BoltIcon } from "../../ui/icons";
import type { UnionApi } from "../../union-api";
import { formatBoostLeft } from "../boost";
import { useBoost } from "../use-boost";
import { BoostSheet } from "./boost-sheet";

import { dark, fonts, hitTarget } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";

type Props = {
  unionApi: UnionApi;
  /** Whether its sheet is. */
  open: boolean;
  /**
   * The parent owns the open state: a press asks for true, the sheet's `onClose` for false.
   */
  onOpenChange: (open: boolean) => void;
};

/** Tells whether the member's profile is shown before the others, and leads to switching that on. */
export function BoostButton({ unionApi, open, onOpenChange }: Props) {
  const boost = useBoost(unionApi);
  // Null covers a missing status as well as an inactive one, and the label, colours and text below
  // all depend on it. With 90 seconds left this is "1:30".
  const left = boost.status?.active ? formatBoostLeft(boost.status.secondsLeft) : null;
  // The sheet is rendered even when closed and learns of it through `visible`. The spread passes
  // on the whole result of the hook.
  return (
    <>
      <Touchable
        aria-label={left === null ? "Включить «Внимание»" : `«Внимание» включено, осталось ${left}`}
        onPress={() => onOpenChange(true)}
        rippleColor={left === null ? dark.glassBorder : dark.onAccent}
        style={[styles.button, left !== null && styles.active]}
      >
        <BoltIcon color={left === null ? dark.gold : dark.onAccent} />
        {left === null ? null : <Text style={styles.left}>{left}</Text>}
      </Touchable>
      <BoostSheet {...boost} visible={open} onClose={() => onOpenChange(false)} />
    </>
  );
}

/**
 * `minWidth` lets the button grow from a circle with the icon alone to a pill once the time stands
 * beside it. `active` comes later in the style list, so its gold replaces the scrim.
 */
const styles = StyleSheet.create({
  button: {
    minWidth: hitTarget,
    height: hitTarget,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "center",
    gap: 4,
    borderRadius: hitTarget / 2,
    backgroundColor: dark.scrim,
    overflow: "hidden",
  },
  active: { paddingLeft: 8, paddingRight: 12, backgroundColor: dark.gold },
  left: { fontFamily: fonts.monoSemiBold, fontSize: 14, lineHeight: 20, color: dark.onAccent },
});
