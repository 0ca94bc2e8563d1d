import { LegendList } from "@legendapp/list/react-native";
import { router, useIsFocused } from "expo-router";
import { useState } from "react";
import { StyleSheet, View } from "react-native";

import type { ChatConversation } from "@/chat/records";
import { ChatsHeader } from "@/chat/ui/chats-header";
import { ConversationRowWithStatuses } from "@/chat/ui/conversation-row-with-statuses";
import { PendingList } from "@/chat/ui/pending-list";
import { useConversations } from "@/chat/use-conversations";
import { createChatsStatuses } from "@/people/statuses/chats-statuses";
import { ChatsStatusesProvider } from "@/people/statuses/ui/chats-statuses-provider";
import { PullToRefresh } from "@/platform/pull-to-refresh";
import { useSession } from "@/shell/session/session-context";
import { CentredText } from "@/shell/ui/centred-text";
import { RowBoundary } from "@/shell/ui/row-boundary";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** Not by a push: a double tap would open the room twice. */
const openConversation = (id: string) => router.navigate({ pathname: "/chat/[id]", params: { id } });

export default function ChatsScreen() {
  const { colors } = useTheme();
  const { api } = useSession();
  const { list: current, requestsCount, error, retrying, refreshing, reload, refresh } = useConversations();
  const list = useWhileFocused(current);
  const [statuses] = useState(() => createChatsStatuses(api));
  const pull = () => {
    refresh();
    statuses.reload();
  };
  return (
    <ChatsStatusesProvider statuses={statuses} conversations={current}>
      <LegendList
        style={[styles.screen, { backgroundColor: colors.bg0 }]}
        contentContainerStyle={styles.content}
        data={list ?? []}
        keyExtractor={({ id }) => id}
        renderItem={renderRow}
        estimatedItemSize={77}
        drawDistance={1000}
        refreshControl={<PullToRefresh refreshing={refreshing} onRefresh={pull} color={colors.magenta} />}
        ListHeaderComponent={
          <ChatsHeader
            requestsCount={requestsCount}
            error={list && error}
            retrying={retrying}
            onRetry={reload}
          />
        }
        ListEmptyComponent={
          list ? <NoConversations /> : <PendingList error={error} retrying={retrying} onRetry={reload} />
        }
      />
    </ChatsStatusesProvider>
  );
}

/** Beneath a room the list stays as it was: to arrange it anew for each message would slow the room down. */
function useWhileFocused<Value>(value: Value): Value {
  const focused = useIsFocused();
  const [shown, setShown] = useState(value);
  if (focused && shown !== value) setShown(value);
  return focused ? value : shown;
}

function renderRow({ item }: { item: ChatConversation }) {
  return (
    <RowBoundary of={item}>
      <ConversationRowWithStatuses conversation={item} onPress={openConversation} />
    </RowBoundary>
  );
}

function NoConversations() {
  const { colors } = useTheme();
  return (
    <View style={styles.empty}>
      <CentredText style={[styles.emptyText, { color: colors.text1 }]}>
        Бесед пока нет. Найти людей и общины можно на соседних вкладках.
      </CentredText>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  // A browser lays the list's content out as blocks, unless told otherwise.
  content: { display: "flex", flexDirection: "column", flexGrow: 1, paddingBottom: 24 },
  empty: { paddingHorizontal: 32, paddingVertical: 48 },
  emptyText: { fontFamily: fonts.body, fontSize: 15, lineHeight: 22 },
});
