import { StyleSheet, Text, View } from "react-native";

import type { Store } from "@/shell/store";
import { SearchField } from "@/shell/ui/search-field";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { useSearchPause } from "@/shell/use-search-pause";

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
  const value = useSearchPause({ text, query, onSearch, pauseMs: TYPING_PAUSE_MS });
  return <InboxSearchBox value={value} onChange={text.set} busy={loading || value.trim() !== query.trim()} />;
}

type Props = { value: string; onChange: (value: string) => void; busy: boolean };

export function InboxSearchBox({ value, onChange, busy }: Props) {
  const { colors } = useTheme();
  const filled = value !== "";
  return (
    <View style={styles.row}>
      <View style={styles.field}>
        <SearchField
          aria-label="Поиск по уведомлениям"
          placeholder="Поиск по уведомлениям"
          value={value}
          onChangeText={onChange}
          filled={filled}
          onClear={() => onChange("")}
        />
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
  field: { flex: 1 },
  // Kept free, so that the field stays as wide as it is when the search begins.
  status: { width: 44, marginLeft: 6, fontFamily: fonts.body, fontSize: 12, lineHeight: 16 },
});
