import type { ComponentProps } from "react";
import { ActivityIndicator, StyleSheet, Text, View } from "react-native";

import { ClearGlyph, SearchGlyph } from "./search-glyphs";
import { TextField } from "./text-field";
import { fonts, hitTarget } from "./theme";
import { Touchable } from "./touchable";
import { useTheme } from "./use-theme";

const STATUS_WIDTH = 44;

type Props = Omit<ComponentProps<typeof TextField>, "style" | "invalid" | "multiline"> & {
  /** There is something to search for, and to clear. */
  filled: boolean;
  onClear: () => void;
  /** The answer is on its way: a spinner stands in the clear button's place. */
  searching?: boolean;
  /** The same in words, beside the clear button. Their room stays free while there is something to search for. */
  status?: string;
};

export function SearchField({ filled, onClear, searching = false, status, ...field }: Props) {
  const { colors } = useTheme();
  return (
    <View style={styles.frame}>
      <TextField
        {...field}
        enterKeyHint="search"
        autoCorrect={false}
        style={[
          styles.input,
          (filled || searching) && styles.besideEnd,
          filled && status !== undefined && styles.besideStatus,
          filled && { borderColor: colors.magenta },
        ]}
      />
      <View style={styles.glyph}>
        <SearchGlyph color={colors.text1} />
      </View>
      {status === undefined ? null : (
        <View style={styles.status}>
          <Text
            accessibilityLiveRegion="polite"
            numberOfLines={1}
            adjustsFontSizeToFit
            style={[styles.statusText, { color: colors.text1 }]}
          >
            {status}
          </Text>
        </View>
      )}
      {searching ? (
        <View accessible role="progressbar" aria-label="Идёт поиск" style={styles.end}>
          <ActivityIndicator color={colors.text1} />
        </View>
      ) : filled ? (
        <Touchable aria-label="Очистить поиск" borderless onPress={onClear} style={styles.end}>
          <ClearGlyph color={colors.text1} />
        </Touchable>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { justifyContent: "center" },
  input: { paddingLeft: 42, fontSize: 15 },
  besideEnd: { paddingRight: hitTarget },
  besideStatus: { paddingRight: hitTarget + STATUS_WIDTH + 6 },
  glyph: { position: "absolute", left: 14, pointerEvents: "none" },
  status: { position: "absolute", right: hitTarget, width: STATUS_WIDTH, pointerEvents: "none" },
  statusText: { fontFamily: fonts.body, fontSize: 12, lineHeight: 16 },
  end: {
    position: "absolute",
    right: 0,
    width: hitTarget,
    height: hitTarget,
    alignItems: "center",
    justifyContent: "center",
  },
});
