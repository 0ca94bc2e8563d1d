/*
 * Gives `Touchable` one fixed round look, shared by the buttons that expand and collapse a card.
 */
import type { ComponentProps } from "react";
import { StyleSheet } from "react-native";

import { dark, hitTarget } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";

/**
 * `style` is left out so callers cannot change the shape. The label is required because an icon
 * has no text to read out.
 */
type Props = Omit<ComponentProps<typeof Touchable>, "style"> & { "aria-label": string };

/** A round button around an icon, laid over the photo. */
export function CardRoundButton(props: Props) {
  // `style` stands after the spread, so it wins over anything in `props`.
  return <Touchable {...props} style={styles.button} />;
}

const styles = StyleSheet.create({
  button: {
    width: hitTarget,
    height: hitTarget,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: hitTarget / 2,
    backgroundColor: dark.scrim,
    overflow: "hidden",
  },
});
