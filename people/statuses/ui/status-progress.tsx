import { StyleSheet, View } from "react-native";

import { progressFills } from "../status-rules";

import { useStore, type ReadableStore } from "@/shell/store";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { count: number; current: number; progress: ReadableStore<number> };

/** A bar for each status of one author. */
export function StatusProgress({ count, current, progress }: Props) {
  const { colors } = useTheme();
  const fills = progressFills(count, current, useStore(progress));
  return (
    <View accessible role="img" aria-label={`Статус ${current + 1} из ${count}`} style={styles.row}>
      {fills.map((fill, index) => (
        <View key={index} style={[styles.bar, { backgroundColor: colors.sheetBorder }]}>
          <View
            style={[styles.fill, { width: `${Math.round(fill * 100)}%`, backgroundColor: colors.text0 }]}
          />
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", gap: 4, paddingHorizontal: 12 },
  bar: { flex: 1, height: 3, borderRadius: 2, overflow: "hidden" },
  fill: { height: "100%" },
});
