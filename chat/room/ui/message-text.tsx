import { StyleSheet, Text, useWindowDimensions } from "react-native";

import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  /** Empty when the message says nothing itself. */
  text: string;
  deleted: boolean;
  meta: string;
};

/**
 * The words of a message with its time at the end: on their last line where there is room, else below. The bubble
 * around them is what the time's place is counted from.
 */
export function MessageText({ text, deleted, meta }: Props) {
  const { colors } = useTheme();
  const { fontScale } = useWindowDimensions();
  // The last line of a text from right to left may end where the time stands.
  const sharesLine = text !== "" && !RIGHT_TO_LEFT.test(text) && widthOf(meta) * fontScale <= NARROW_BUBBLE;
  return (
    <>
      {text === "" ? null : (
        <Text
          style={[styles.text, deleted ? [styles.deleted, { color: colors.text1 }] : { color: colors.text0 }]}
        >
          {sharesLine ? text + roomFor(meta) : text}
        </Text>
      )}
      <Text style={[styles.meta, { color: colors.text1 }, sharesLine && styles.onLastLine]}>{meta}</Text>
    </>
  );
}

/** Between the bubble's frame and what stands in it. */
export const bubblePadding = { paddingHorizontal: 12, paddingTop: 8, paddingBottom: 6 };

const RIGHT_TO_LEFT = /[\u0590-\u08ff\ufb1d-\ufdff\ufe70-\ufefc]/;

const TEXT_SIZE = 16;
const META_SIZE = 12;
/** The room in the narrowest of the bubbles that are full: those on small phones. */
const NARROW_BUBBLE = 220;

/** The line and the gap before it: its characters are half its size wide on average. */
const widthOf = (meta: string) => (meta.length + 2) * (META_SIZE / 2);

/**
 * Blanks as wide as the line: they go below as a whole when the last line is too full. In the app's type a blank
 * that holds together is a fifth of the size wide.
 */
function roomFor(meta: string): string {
  return " " + "\u00a0".repeat(Math.ceil(widthOf(meta) / (TEXT_SIZE / 5)));
}

const styles = StyleSheet.create({
  text: { fontFamily: fonts.body, fontSize: TEXT_SIZE, lineHeight: 22 },
  deleted: { fontStyle: "italic" },
  meta: {
    alignSelf: "flex-end",
    textAlign: "right",
    fontFamily: fonts.body,
    fontSize: META_SIZE,
    lineHeight: 16,
    fontVariant: ["tabular-nums"],
  },
  onLastLine: {
    position: "absolute",
    end: bubblePadding.paddingHorizontal,
    bottom: bubblePadding.paddingBottom,
    pointerEvents: "none",
  },
});
