import { Stack, useLocalSearchParams } from "expo-router";
import { FlatList, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { communityContext } from "@/people/communities/community-labels";
import { DiscoverItemRow } from "@/people/communities/ui/discover-item-row";
import { useCommunityConversations } from "@/people/communities/use-community-conversations";
import { PullToRefresh } from "@/platform/pull-to-refresh";
import { Card } from "@/shell/ui/card";
import { ReloadError } from "@/shell/ui/load-error";
import { LoadFailure } from "@/shell/ui/load-failure";
import { RowBoundary } from "@/shell/ui/row-boundary";
import { DiscoverListSkeleton } from "@/shell/ui/skeletons";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Params = { id: string; name?: string; kind?: string; city?: string };

export default function CommunityDiscoverScreen() {
  const { id, name, kind, city } = useLocalSearchParams<Params>();
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: name || "Община" }} />
      <CommunityConversations key={id} id={id} context={communityContext({ kind, city })} />
    </>
  );
}

function CommunityConversations({ id, context }: { id: string; context: string }) {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const { items, error, loading, refreshing, load, refresh, open, join, joining, joinError } =
    useCommunityConversations(id);
  const failure = error === null ? null : { message: error, retrying: loading, onRetry: load };

  if (items === null) {
    return failure ? (
      <LoadFailure {...failure} />
    ) : (
      <View style={styles.content}>
        <Context text={context} />
        <DiscoverListSkeleton />
      </View>
    );
  }
  return (
    <FlatList
      data={items}
      keyExtractor={({ conversation }) => conversation.id}
      renderItem={({ item }) => {
        const { id: conversationId } = item.conversation;
        return (
          <RowBoundary of={item}>
            <DiscoverItemRow
              item={item}
              busy={joining === conversationId}
              disabled={joining !== null && joining !== conversationId}
              error={joinError?.conversationId === conversationId ? joinError.message : null}
              onOpen={open}
              onJoin={join}
            />
          </RowBoundary>
        );
      }}
      refreshControl={<PullToRefresh refreshing={refreshing} onRefresh={refresh} color={colors.magenta} />}
      contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}
      ListHeaderComponent={
        <View style={styles.top}>
          <Context text={context} />
          {failure ? <ReloadError {...failure} /> : null}
        </View>
      }
      ListEmptyComponent={
        <Card>
          <Text style={[styles.text, { color: colors.text1 }]}>
            Открытых бесед пока нет. Общины откроют свои чаты и каналы — они появятся здесь.
          </Text>
        </Card>
      }
    />
  );
}

function Context({ text }: { text: string }) {
  const { colors } = useTheme();
  return text ? <Text style={[styles.text, { color: colors.text1 }]}>{text}</Text> : null;
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: 16, paddingTop: 4, gap: 8 },
  top: { gap: 12 },
  text: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
});
