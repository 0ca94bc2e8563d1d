import { useState } from "react";
import { StyleSheet, Text, useWindowDimensions, View } from "react-native";

import { fittingTextSize, LINE_HEIGHT } from "./fitting-text-size";

import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

const PADDING = 24;

export function StatusText({ text }: { text: string }) {
  const { colors } = useTheme();
  const { fontScale } = useWindowDimensions();
  const [room, setRoom] = useState<{ width: number; height: number } | null>(null);
  const size = room && fittingTextSize(text, room, fontScale);
  return (
    <View
      onLayout={({ nativeEvent: { layout } }) =>
        setRoom({ width: layout.width - 2 * PADDING, height: layout.height - 2 * PADDING })
      }
      style={styles.frame}
    >
      {size ? (
        <Text
          allowFontScaling={false}
          style={[styles.text, { color: colors.text0, fontSize: size, lineHeight: size * LINE_HEIGHT }]}
        >
          {text}
        </Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: {
    flex: 1,
    justifyContent: "center",
    padding: PADDING,
    overflow: "hidden",
    pointerEvents: "none",
  },
  text: { textAlign: "center", fontFamily: fonts.displayMedium },
});
