import { Stack } from "expo-router";
import { FlatList, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { PendingList } from "@/chat/ui/pending-list";
import { RequestCard } from "@/chat/ui/request-card";
import { useChatRequests } from "@/chat/use-chat-requests";
import { PullToRefresh } from "@/platform/pull-to-refresh";
import { ActionFailure } from "@/shell/ui/action-failure";
import { CentredText } from "@/shell/ui/centred-text";
import { ReloadError } from "@/shell/ui/load-error";
import { PressGuard } from "@/shell/ui/press-guard";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

export default function ChatRequestsScreen() {
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: "Запросы на переписку" }} />
      <ChatRequests />
    </>
  );
}

function ChatRequests() {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const { requests, loadError, actionError, loading, refreshing, load, refresh, running, accept, decline } =
    useChatRequests();

  if (requests === null) {
    return <PendingList error={loadError} retrying={loading} onRetry={load} />;
  }
  return (
    <View style={styles.fill}>
      <ActionFailure message={actionError} />
      <FlatList
        data={requests}
        keyExtractor={({ conversation }) => conversation.id}
        renderItem={({ item }) => (
          <RequestCard
            request={item}
            busyAction={running.get(item.conversation.id) ?? null}
            onAccept={accept}
            onDecline={decline}
          />
        )}
        refreshControl={<PullToRefresh refreshing={refreshing} onRefresh={refresh} color={colors.mint} />}
        contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}
        ListHeaderComponent={
          loadError || requests.length > 0 ? (
            <View style={styles.header}>
              {loadError ? <ReloadError message={loadError} retrying={loading} onRetry={load} /> : null}
              {requests.length > 0 ? (
                <Text style={[styles.text, { color: colors.text1 }]}>
                  Пока вы не ответили, человек может отправить только одно сообщение и не видит, прочитано ли
                  оно.
                </Text>
              ) : null}
            </View>
          ) : null
        }
        ListEmptyComponent={
          <CentredText style={[styles.text, styles.empty, { color: colors.text1 }]}>
            Запросов нет. Здесь появляется первое сообщение от незнакомых людей.
          </CentredText>
        }
      />
      {/* One that comes or goes moves the others: a press meant for one person must not answer another. */}
      <PressGuard onTop={requests.map(({ conversation }) => conversation.id).join()} />
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  content: { flexGrow: 1, paddingHorizontal: 16, paddingTop: 12, gap: 12 },
  header: { gap: 12 },
  text: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
  empty: { paddingVertical: 48 },
});
