import { router } from "expo-router";
import { StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { CommunitySection, MyCommunities } from "@/people/communities/ui/my-communities";
import { useCommunities } from "@/people/communities/use-communities";
import { PullToRefresh } from "@/platform/pull-to-refresh";
import { Button } from "@/shell/ui/button";
import { ReloadError } from "@/shell/ui/load-error";
import { LoadFailure } from "@/shell/ui/load-failure";
import { useScreenTopInset } from "@/shell/ui/screen-top-inset";
import { ScrollingPage } from "@/shell/ui/scrolling-page";
import { CommunityListSkeleton } from "@/shell/ui/skeletons";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { WebPortalButton } from "@/shell/ui/web-portal-button";

export default function CommunitiesScreen() {
  const { colors } = useTheme();
  const top = useScreenTopInset();
  const { bottom } = useSafeAreaInsets();
  const { memberships, pending, error, loading, refreshing, load, refresh } = useCommunities();
  const failure = error === null ? null : { message: error, retrying: loading, onRetry: load };
  return (
    <ScrollingPage
      contentContainerStyle={[styles.page, { paddingTop: top + 16, paddingBottom: bottom + 24 }]}
      refreshControl={
        <PullToRefresh
          refreshing={refreshing}
          onRefresh={refresh}
          progressViewOffset={top}
          color={colors.magenta}
        />
      }
    >
      <Header />
      {memberships ? (
        <>
          {failure ? <ReloadError {...failure} /> : null}
          <MyCommunities memberships={memberships} pending={pending} />
        </>
      ) : failure ? (
        <View style={styles.failure}>
          <LoadFailure {...failure} />
        </View>
      ) : (
        <CommunitySection title="Мои общины">
          <CommunityListSkeleton />
        </CommunitySection>
      )}
    </ScrollingPage>
  );
}

function Header() {
  const { colors } = useTheme();
  return (
    <View style={styles.header}>
      <View style={styles.titleRow}>
        <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
          Общины
        </Text>
        <WebPortalButton variant="emblem" />
      </View>
      <Button
        label="Завести"
        spokenLabel="Завести общину"
        hint="Открывает форму новой общины"
        onPress={() => router.navigate("/communities/new")}
        style={styles.found}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, gap: 16, paddingHorizontal: 16 },
  // It brings margins of its own.
  failure: { flexGrow: 1, marginHorizontal: -16 },
  header: { gap: 12 },
  titleRow: { flexDirection: "row", alignItems: "center", gap: 12 },
  title: { flex: 1, fontFamily: fonts.displayBold, fontSize: 24, lineHeight: 32 },
  found: { alignSelf: "flex-end", paddingHorizontal: 20 },
});
