import { router, Stack } from "expo-router";
import { FlatList, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { PullToRefresh } from "@/platform/pull-to-refresh";
import { SUPPORT_EMPTY } from "@/services/support/support-tickets";
import { TicketRow } from "@/services/support/ui/ticket-row";
import { useSupportTickets } from "@/services/support/use-support";
import { Card } from "@/shell/ui/card";
import { LoadError, ReloadError } from "@/shell/ui/load-error";
import { PrimaryButton } from "@/shell/ui/primary-button";
import { RowBoundary } from "@/shell/ui/row-boundary";
import { TicketsSkeleton } from "@/shell/ui/skeletons";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

export default function SupportScreen() {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const { data: tickets, error, loading, refreshing, load, refresh } = useSupportTickets();
  const openCount = tickets?.openCount ?? 0;
  const Failure = tickets ? ReloadError : LoadError;
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: "Поддержка" }} />
      <FlatList
        data={tickets?.items}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <RowBoundary of={item}>
            <TicketRow ticket={item} />
          </RowBoundary>
        )}
        refreshControl={<PullToRefresh refreshing={refreshing} onRefresh={refresh} color={colors.magenta} />}
        contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}
        ListHeaderComponent={
          <View style={styles.top}>
            <Text style={[styles.text, { color: colors.text1 }]}>
              Те же обращения, что на сайте: ответ поддержки придёт сюда и уведомлением.
            </Text>
            <PrimaryButton label="Написать в поддержку" onPress={() => router.navigate("/support/new")} />
            {error ? (
              <Failure message={error.message} retrying={loading} onRetry={error.retryable ? load : null} />
            ) : null}
            {tickets || !error ? (
              <Text role="heading" style={[styles.heading, { color: colors.text1 }]}>
                {openCount > 0 ? `Мои обращения · в работе: ${openCount}` : "Мои обращения"}
              </Text>
            ) : null}
          </View>
        }
        ListEmptyComponent={tickets ? <NoTickets /> : error ? null : <TicketsSkeleton />}
      />
    </>
  );
}

function NoTickets() {
  const { colors } = useTheme();
  return (
    <Card style={styles.empty}>
      <Text style={[styles.emptyTitle, { color: colors.text0 }]}>{SUPPORT_EMPTY.title}</Text>
      <Text style={[styles.text, { color: colors.text1 }]}>{SUPPORT_EMPTY.body}</Text>
    </Card>
  );
}

const styles = StyleSheet.create({
  content: { gap: 12, paddingHorizontal: 16, paddingTop: 12 },
  top: { gap: 16 },
  text: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
  heading: {
    paddingTop: 8,
    fontFamily: fonts.bodyBold,
    fontSize: 13,
    lineHeight: 18,
    letterSpacing: 0.6,
    textTransform: "uppercase",
  },
  empty: { gap: 6 },
  emptyTitle: { fontFamily: fonts.bodySemiBold, fontSize: 16, lineHeight: 22 },
});
