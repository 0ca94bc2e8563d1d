import { FlatList, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { Card } from "@/shell/ui/card";
import { LoadError } from "@/shell/ui/load-error";
import { RowBoundary } from "@/shell/ui/row-boundary";
import { TicketsSkeleton } from "@/shell/ui/skeletons";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { HISTORY_EMPTY } from "@/wellness/scan-history";
import { HistoryRow } from "@/wellness/ui/history-row";
import { SectionHead } from "@/wellness/ui/section-head";
import { useWellnessRecord } from "@/wellness/use-wellness-record";

export default function WellnessHistoryScreen() {
  const {
    data: items,
    error,
    loading,
    load,
  } = useWellnessRecord("app/wellness/history", (wellness) => wellness.history());
  const { colors } = useTheme();
  const { top, bottom } = useSafeAreaInsets();
  return (
    <FlatList
      data={items}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => (
        <RowBoundary of={item}>
          <HistoryRow item={item} />
        </RowBoundary>
      )}
      style={{ backgroundColor: colors.bg0 }}
      contentContainerStyle={[styles.page, { paddingTop: top + 20, paddingBottom: bottom + 24 }]}
      ListHeaderComponent={
        <View style={styles.head}>
          <SectionHead title="Последние проверки" />
          {error ? (
            <LoadError message={error.message} retrying={loading} onRetry={error.retryable ? load : null} />
          ) : null}
        </View>
      }
      ListEmptyComponent={
        items ? <NoChecks /> : error ? null : <TicketsSkeleton label="Загружаем проверки" />
      }
    />
  );
}

function NoChecks() {
  const { colors } = useTheme();
  return (
    <Card style={styles.empty}>
      <Text style={[styles.title, { color: colors.text0 }]}>{HISTORY_EMPTY.title}</Text>
      <Text style={[styles.text, { color: colors.text1 }]}>{HISTORY_EMPTY.body}</Text>
    </Card>
  );
}

const styles = StyleSheet.create({
  page: { gap: 12, paddingHorizontal: 16 },
  head: { gap: 16, paddingBottom: 4 },
  empty: { gap: 6 },
  title: { fontFamily: fonts.bodySemiBold, fontSize: 16, lineHeight: 22 },
  text: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
});
