import { useEffect } from "react";
import { StyleSheet, Text, View } from "react-native";

import { ClearGlyph, SearchGlyph } from "@/components/services/search-glyphs";
import { useStore, type Store } from "@/shell/store";
import { TextField } from "@/shell/ui/text-field";
import { fonts, hitTarget } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

const TYPING_PAUSE_MS = 300;

type SearchProps = {
  text: Store<string>;
  /** The search in force; it follows the text after a pause in typing. */
  query: string;
  onSearch: (query: string) => void;
  /** The answer to the search in force is still to come. */
  loading: boolean;
};

export function InboxSearch({ text, query, onSearch, loading }: SearchProps) {
  const value = useStore(text);
  useEffect(() => {
    if (value === query) return;
    const timer = setTimeout(() => onSearch(value), TYPING_PAUSE_MS);
    return () => clearTimeout(timer);
  }, [value, query, onSearch]);
  return <InboxSearchBox value={value} onChange={text.set} busy={loading || value.trim() !== query.trim()} />;
}

type Props = { value: string; onChange: (value: string) => void; busy: boolean };

export function InboxSearchBox({ value, onChange, busy }: Props) {
  const { colors } = useTheme();
  const filled = value !== "";
  return (
    <View style={styles.row}>
      <View style={styles.field}>
        <TextField
          aria-label="Поиск по уведомлениям"
          placeholder="Поиск по уведомлениям"
          value={value}
          onChangeText={onChange}
          enterKeyHint="search"
          autoCorrect={false}
          style={[styles.input, filled && { borderColor: colors.magenta }]}
        />
        <View style={styles.glyph}>
          <SearchGlyph color={colors.text1} />
        </View>
        {filled ? (
          <Touchable aria-label="Очистить поиск" borderless onPress={() => onChange("")} style={styles.clear}>
            <ClearGlyph color={colors.text1} />
          </Touchable>
        ) : null}
      </View>
      <Text
        accessibilityLiveRegion="polite"
        numberOfLines={1}
        adjustsFontSizeToFit
        style={[styles.status, { color: colors.text1 }]}
      >
        {busy && filled ? "Ищем…" : ""}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center" },
  field: { flex: 1, justifyContent: "center" },
  input: { paddingLeft: 42, paddingRight: hitTarget, fontSize: 15 },
  glyph: { position: "absolute", left: 14, pointerEvents: "none" },
  clear: {
    position: "absolute",
    right: 0,
    width: hitTarget,
    height: hitTarget,
    alignItems: "center",
    justifyContent: "center",
  },
  // Kept free, so that the field stays as wide as it is when the search begins.
  status: { width: 44, marginLeft: 6, fontFamily: fonts.body, fontSize: 12, lineHeight: 16 },
});
