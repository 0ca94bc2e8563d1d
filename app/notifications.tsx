import { Stack } from "expo-router";
import { SectionList, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { NotificationCard } from "@/account/notifications/ui/inbox-card";
import { EmptyInbox, InboxFooter, InboxHeading } from "@/account/notifications/ui/inbox-list-parts";
import { InboxSearch } from "@/account/notifications/ui/inbox-search-box";
import { useInbox } from "@/account/notifications/use-inbox";
import { PullToRefresh } from "@/platform/pull-to-refresh";
import { SupportLink } from "@/services/support/ui/support-link";
import { inboxDestination } from "@/shell/push/notification-target";
import { InlineError } from "@/shell/ui/inline-error";
import { ReloadError } from "@/shell/ui/load-error";
import { LoadFailure } from "@/shell/ui/load-failure";
import { RowBoundary } from "@/shell/ui/row-boundary";
import { ScreenBody } from "@/shell/ui/screen-body";
import { ChatListSkeleton } from "@/shell/ui/skeletons";
import { useTheme } from "@/shell/ui/use-theme";

export default function NotificationsScreen() {
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: "Уведомления" }} />
      <Notifications />
    </>
  );
}

function Notifications() {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const inbox = useInbox();
  const { sections, now, error, siteError, loading, load, query, foundFor, searchActive } = inbox;

  if (sections === null || now === null) {
    return error === null ? (
      <ChatListSkeleton label="Загружаем уведомления" />
    ) : (
      <LoadFailure message={error} retrying={loading} onRetry={load}>
        <SupportLink from="notifications" />
      </LoadFailure>
    );
  }
  return (
    <ScreenBody>
      <SectionList
        sections={sections}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <RowBoundary of={item}>
            <NotificationCard
              item={item}
              now={now}
              opensSite={inboxDestination(item.url).kind === "site"}
              onPress={inbox.open}
            />
          </RowBoundary>
        )}
        renderSectionHeader={({ section }) => (
          <InboxHeading
            section={section}
            unreadCount={inbox.unreadCount}
            onMarkAllRead={searchActive ? null : inbox.markAllRead}
          />
        )}
        stickySectionHeadersEnabled={false}
        keyboardShouldPersistTaps="handled"
        onEndReached={inbox.loadMore}
        onEndReachedThreshold={0.5}
        refreshControl={
          <PullToRefresh refreshing={inbox.refreshing} onRefresh={inbox.refresh} color={colors.magenta} />
        }
        contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}
        ListHeaderComponent={
          <View style={styles.top}>
            <InboxSearch
              text={inbox.searchText}
              query={query}
              onSearch={inbox.search}
              loading={loading && query.trim() !== foundFor.trim()}
            />
            {error === null ? null : <ReloadError message={error} retrying={loading} onRetry={load} />}
            {siteError === null ? null : <InlineError message={siteError} />}
          </View>
        }
        ListEmptyComponent={
          <EmptyInbox
            query={foundFor}
            searchActive={searchActive}
            onShowAll={() => inbox.searchText.set("")}
          />
        }
        ListFooterComponent={
          <InboxFooter
            hasMore={inbox.hasMore}
            loadingMore={inbox.loadingMore}
            moreError={inbox.moreError}
            waiting={loading}
            onMore={inbox.retryMore}
            onNews={inbox.openNews}
          />
        }
      />
    </ScreenBody>
  );
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: 16, paddingTop: 12, gap: 12 },
  top: { gap: 12 },
});
