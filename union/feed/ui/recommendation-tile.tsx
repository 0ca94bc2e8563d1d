/*
 * Draws one candidate as a square photo with the name, the match in percent and a mark for a
 * decision already made. The whole square is a single button that reports a tap through `onOpen`.
 * Its frame follows the theme, while whatever lies on the photo takes the dark palette in either
 * theme, since the shade beneath it doesn't change with the theme.
 */
import { StyleSheet, Text, View } from "react-native";

import { smallPhotoOf } from "../../cover-photo";
import { tileAccessibilityLabel, wrappingNameWithAge } from "../../person-text";
import type { RecommendationItem } from "../../records";
import { CheckIcon } from "../../ui/icons";
import { PhotoShade } from "../../ui/photo-shade";
import { UnionPhoto } from "../../ui/photo-view";

import { dark, fonts, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useNameLines } from "@/shell/ui/use-name-lines";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  item: RecommendationItem;
  /** The side of the square. */
  size: number;
  onOpen: () => void;
};

/**
 * `myDecision` is null until the member has decided. Any decision gets the same check mark, so
 * which one it was reaches only the spoken label.
 */
export function RecommendationTile({ item: { user, compatibility, myDecision }, size, onOpen }: Props) {
  const { colors } = useTheme();
  const nameLines = useNameLines();
  // The spoken label is built from the person, the percentage and the decision, because the button
  // is read as one element. The photo's `initialSize` is a quarter of the side: 40 on a tile of
  // 160.
  return (
    <Touchable
      aria-label={tileAccessibilityLabel(user, compatibility.total, myDecision)}
      accessibilityHint="Открывает колоду с этой анкеты"
      onPress={onOpen}
      rippleColor={dark.glassBorder}
      style={[
        styles.tile,
        { width: size, height: size, borderColor: colors.glassBorder, backgroundColor: colors.bg2 },
      ]}
    >
      <UnionPhoto uri={smallPhotoOf(user)} name={user.name} initialSize={size / 4} />
      <PhotoShade height="45%" />
      <View style={[styles.mark, styles.match]}>
        <Text maxFontSizeMultiplier={1.3} style={styles.percent}>{`${compatibility.total}%`}</Text>
      </View>
      {myDecision === null ? null : (
        <View style={[styles.mark, styles.decided]}>
          <CheckIcon size={12} color={dark.text0} />
        </View>
      )}
      <Text numberOfLines={nameLines} maxFontSizeMultiplier={1.5} style={styles.name}>
        {wrappingNameWithAge(user)}
      </Text>
    </Touchable>
  );
}

/**
 * Both marks share one height and sit in opposite corners. The check's width equals that height,
 * which with a radius of 10 makes a circle, while the percentage widens with its text. Its line
 * height of 15, enlarged at most 1.3 times, comes to 19.5 and still fits into 20.
 */
const styles = StyleSheet.create({
  tile: { borderWidth: 1, borderRadius: radius.md, overflow: "hidden" },
  mark: {
    position: "absolute",
    top: 6,
    height: 20,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 10,
    backgroundColor: dark.scrim,
  },
  match: { right: 6, paddingHorizontal: 7 },
  decided: { left: 6, width: 20 },
  percent: { color: dark.text0, fontFamily: fonts.bodyBold, fontSize: 11, lineHeight: 15 },
  name: {
    position: "absolute",
    left: 8,
    right: 8,
    bottom: 8,
    color: dark.text0,
    fontFamily: fonts.bodySemiBold,
    fontSize: 14,
    lineHeight: 18,
  },
});
