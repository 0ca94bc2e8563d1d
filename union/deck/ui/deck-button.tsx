/*
 * Draws a round button about the icon it is given, in one of two sizes, and refuses presses while
 * it is disabled or busy.
 */
import type { ReactNode } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";

import { dark, touchStop } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";

type Props = {
  label: string;
  onPress: () => void;
  small?: boolean;
  disabled?: boolean;
  /** A spinner takes the icon's place. */
  busy?: boolean;
  /** The icon. */
  children: ReactNode;
};

/** A round button of the deck's lower row. */
export function DeckButton({
  label,
  onPress,
  small = false,
  disabled = false,
  busy = false,
  children,
}: Props) {
  // Both states block the press, but only `disabled` dims the button: a busy one keeps full
  // opacity, so its spinner stays easy to see.
  return (
    <View style={styles.place}>
      <Touchable
        aria-label={label}
        aria-busy={busy}
        disabled={disabled || busy}
        onPress={onPress}
        style={[styles.button, small && styles.small, disabled && styles.disabled]}
      >
        {busy ? <ActivityIndicator color={dark.text0} /> : children}
      </Touchable>
    </View>
  );
}

/**
 * The radius is half the side, 28 for 56 and 24 for 48. The small style comes later in the style
 * list, so its three values win over the usual ones.
 */
const SIZE = 56;
const SMALL = 48;

const styles = StyleSheet.create({
  place: { backgroundColor: touchStop },
  button: {
    width: SIZE,
    height: SIZE,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
    borderRadius: SIZE / 2,
    borderColor: dark.sheetBorder,
    backgroundColor: dark.scrim,
    overflow: "hidden",
  },
  small: { width: SMALL, height: SMALL, borderRadius: SMALL / 2 },
  disabled: { opacity: 0.4 },
});
