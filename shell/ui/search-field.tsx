import type { ComponentProps } from "react";
import { ActivityIndicator, StyleSheet, View } from "react-native";

import { ClearGlyph, SearchGlyph } from "./search-glyphs";
import { TextField } from "./text-field";
import { hitTarget } from "./theme";
import { Touchable } from "./touchable";
import { useTheme } from "./use-theme";

type Props = Omit<ComponentProps<typeof TextField>, "style" | "invalid" | "multiline"> & {
  /** There is something to search for, and to clear. */
  filled: boolean;
  onClear: () => void;
  /** The answer is on its way: a spinner stands in the clear button's place. */
  searching?: boolean;
};

export function SearchField({ filled, onClear, searching = false, ...field }: Props) {
  const { colors } = useTheme();
  return (
    <View style={styles.frame}>
      <TextField
        {...field}
        enterKeyHint="search"
        autoCorrect={false}
        style={[styles.input, filled && { borderColor: colors.magenta }]}
      />
      <View style={styles.glyph}>
        <SearchGlyph color={colors.text1} />
      </View>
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
  input: { paddingLeft: 42, paddingRight: hitTarget, fontSize: 15 },
  glyph: { position: "absolute", left: 14, pointerEvents: "none" },
  end: {
    position: "absolute",
    right: 0,
    width: hitTarget,
    height: hitTarget,
    alignItems: "center",
    justifyContent: "center",
  },
});
