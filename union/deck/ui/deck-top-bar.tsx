/*
 * Lays a bar over the top of the deck: the close button on the left, the counter in the middle,
 * and on the right whatever the caller passes as children. Without a current card the counter is
 * left out, while both sides stay, so the deck can still be closed at its end.
 */
import { StyleSheet, Text, View } from "react-native";

import { CloseIcon } from "../../ui/icons";
import type { DeckView } from "../deck-state";
import { CardRoundButton } from "./card-round-button";

import { dark, fonts } from "@/shell/ui/theme";

type Props = {
  view: DeckView;
  onClose: () => void;
  /** What stands at the end. */
  children: React.ReactNode;
};

export function DeckTopBar({ view: { current, position, visible }, onClose, children }: Props) {
  // The third of twelve cards reads "3 из 12". The spoken label puts a word before the same text.
  const place = `${position} из ${visible.length}`;
  return (
    <View style={styles.bar}>
      <View style={styles.side}>
        <CardRoundButton aria-label="Закрыть колоду" onPress={onClose}>
          <CloseIcon color={dark.text0} />
        </CardRoundButton>
      </View>
      {current ? (
        <Text aria-label={`Анкета ${place}`} style={styles.place}>
          {place}
        </Text>
      ) : null}
      <View style={[styles.side, styles.end]}>{children}</View>
    </View>
  );
}

/**
 * With `box-none` the bar and its sides let touches through to the card, and only what stands in
 * them can be pressed.
 */
const styles = StyleSheet.create({
  bar: {
    position: "absolute",
    top: 20,
    left: 12,
    right: 12,
    flexDirection: "row",
    alignItems: "center",
    pointerEvents: "box-none",
  },
  // Equal sides keep the counter in the middle, whatever the boost has to tell.
  side: { flex: 1, flexDirection: "row", pointerEvents: "box-none" },
  end: { justifyContent: "flex-end" },
  place: {
    paddingHorizontal: 12,
    paddingVertical: 4,
    borderRadius: 14,
    backgroundColor: dark.scrim,
    color: dark.text0,
    fontFamily: fonts.bodySemiBold,
    fontSize: 14,
    lineHeight: 20,
    overflow: "hidden",
  },
});
