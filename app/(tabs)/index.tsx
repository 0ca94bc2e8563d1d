import { router } from "expo-router";
import { FlatList, StyleSheet, Text, View } from "react-native";

import { useConversations } from "@/chat/use-conversations";
import { ChatsHeader } from "@/components/chat/chats-header";
import { ConversationRow } from "@/components/chat/conversation-row";
import { PendingList } from "@/components/chat/pending-list";
import { PullToRefresh } from "@/platform/pull-to-refresh";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** Not by a push: a double tap would open the room twice. */
const openConversation = (id: string) => router.navigate({ pathname: "/chat/[id]", params: { id } });

export default function ChatsScreen() {
  const { colors } = useTheme();
  const { list, requestsCount, error, loading, refreshing, reload, refresh } = useConversations();
  return (
    <FlatList
      style={[styles.screen, { backgroundColor: colors.bg0 }]}
      contentContainerStyle={styles.content}
      data={list}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => <ConversationRow conversation={item} onPress={openConversation} />}
      initialNumToRender={12}
      windowSize={7}
      refreshControl={<PullToRefresh refreshing={refreshing} onRefresh={refresh} color={colors.magenta} />}
      ListHeaderComponent={
        <ChatsHeader
          requestsCount={requestsCount}
          error={list && error}
          retrying={loading}
          onRetry={reload}
        />
      }
      ListEmptyComponent={
        list ? <NoConversations /> : <PendingList error={error} retrying={loading} onRetry={reload} />
      }
    />
  );
}

function NoConversations() {
  const { colors } = useTheme();
  return (
    <View style={styles.empty}>
      <Text style={[styles.emptyText, { color: colors.text1 }]}>
        Бесед пока нет. Найти людей и общины можно на соседних вкладках.
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  content: { flexGrow: 1, paddingBottom: 24 },
  empty: { paddingHorizontal: 32, paddingVertical: 48 },
  emptyText: { fontFamily: fonts.body, fontSize: 15, lineHeight: 22, textAlign: "center" },
});
